import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { ChooserShell } from "./ChooserShell";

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
