import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AddPopover } from "./AddPopover";
import { CustomUiButton } from "./CustomUiButton";

test("a way to add something closes the list before it acts", () => {
  const called: string[] = [];
  const page = { toggleAdd: () => called.push("close"), quick2Click: () => called.push("scan") };
  const { rerender } = render(<AddPopover visible {...page} />);
  expect(screen.queryByText("Scan")).toBeNull();
  rerender(<AddPopover visible {...page} quick2Text="Scan" />);
  fireEvent.click(screen.getByText("Scan"));
  expect(called).toEqual(["close", "scan"]);
  fireEvent.click(screen.getByLabelText("Close"));
  expect(called).toEqual(["close", "scan", "close"]);
});

test.each([
  ["one action", {}, "act"],
  ["several actions", { isMultiple: true }, "open"],
  ["none that is allowed", { is_disabled: true }, "nothing"],
  ["several that are not allowed", { isMultiple: true, is_disabled: true }, "nothing"],
])("a press on %s", (_, props, outcome) => {
  const onClick = vi.fn(() => {});
  render(
    <CustomUiButton {...props} button_text="New" overlay={<p>Menu</p>} onCustomUiButtonClick={onClick} />,
  );
  vi.useFakeTimers();
  fireEvent.click(screen.getByLabelText("New"));
  act(() => vi.runAllTimers());
  vi.useRealTimers();
  expect(onClick).toHaveBeenCalledTimes(outcome === "act" ? 1 : 0);
  expect(Boolean(screen.queryByText("Menu"))).toBe(outcome === "open");
});
