import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { CustomUiButton } from "./CustomUiButton";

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
