import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { ChooserShell } from "./ChooserShell";

test.each(["modal", "drawer"] as const)(
  "what was cancelled in a %s is forgotten when it is opened again",
  (look) => {
    const onApply = vi.fn<(draft: { days: number }) => void>();
    const chooser = (isOpen: boolean) => (
      <ChooserShell
        isOpen={isOpen}
        look={look}
        value={{ days: 7 }}
        onApply={onApply}
        onCancel={() => {}}
        renderFields={({ days }, change) => <button onClick={() => change({ days: 30 })}>{days} days</button>}
      />
    );
    const { rerender } = render(chooser(true));
    fireEvent.click(screen.getByText("7 days"));
    screen.getByText("30 days");
    for (const isOpen of [false, true]) rerender(chooser(isOpen));
    fireEvent.click(screen.getByText("Apply"));
    expect(onApply.mock.calls).toEqual([[{ days: 7 }]]);
  },
);

test("on a phone neither a touch on the grab line nor a turn loses what was chosen", () => {
  vi.stubGlobal("innerWidth", 390);
  const onCancel = vi.fn(() => {});
  const onApply = vi.fn(() => {});
  const chooser = () => (
    <ChooserShell
      isOpen
      value={{ days: 7 }}
      onApply={onApply}
      onCancel={onCancel}
      renderFields={(_, change) => <button onClick={() => change({ days: 30 })}>30 days</button>}
    />
  );
  const { rerender } = render(chooser());
  const grabLine = screen.getByRole("button", { name: "Close" });
  fireEvent.click(grabLine);
  expect(onCancel).toHaveBeenCalledTimes(1);
  fireEvent.click(screen.getByText("30 days"));
  fireEvent.click(grabLine);
  expect(onCancel).toHaveBeenCalledTimes(1);

  vi.stubGlobal("innerWidth", 844);
  rerender(chooser());
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply).toHaveBeenCalledWith({ days: 30 });
});

test("each opening begins with what the page shows, not with what was changed and cancelled before", () => {
  const onApply = vi.fn(() => {});
  const chooser = (isOpen: boolean, days: number) => (
    <ChooserShell
      look="drawer"
      isOpen={isOpen}
      value={{ days }}
      onApply={onApply}
      onCancel={() => {}}
      renderFields={(draft, change) => (
        <button onClick={() => change({ days: 30 })}>{`${draft.days} days`}</button>
      )}
    />
  );
  const { rerender } = render(chooser(true, 7));
  fireEvent.click(screen.getByText("7 days"));
  screen.getByText("30 days");
  rerender(chooser(false, 7));
  rerender(chooser(true, 14));
  screen.getByText("14 days");
  fireEvent.click(screen.getByText("Apply"));
  expect(onApply.mock.calls).toEqual([[{ days: 14 }]]);
});
