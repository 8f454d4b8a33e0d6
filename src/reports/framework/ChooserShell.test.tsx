import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { ChooserShell } from "./ChooserShell";

test("on a phone a touch on the grab line loses nothing that was chosen", () => {
  vi.stubGlobal("innerWidth", 390);
  const onCancel = vi.fn(() => {});
  render(
    <ChooserShell
      isOpen
      value={{ days: 7 }}
      onApply={() => {}}
      onCancel={onCancel}
      renderFields={(_, change) => <button onClick={() => change({ days: 30 })}>30 days</button>}
    />,
  );
  const grabLine = screen.getByRole("button", { name: "Close" });
  fireEvent.click(grabLine);
  expect(onCancel).toHaveBeenCalledTimes(1);
  fireEvent.click(screen.getByText("30 days"));
  fireEvent.click(grabLine);
  expect(onCancel).toHaveBeenCalledTimes(1);
});
