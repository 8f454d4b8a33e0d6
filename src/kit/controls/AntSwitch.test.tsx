import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { AntSwitch } from "./AntSwitch";

test("a switch that saves keeps the focus, and takes no second press", () => {
  const onChange = vi.fn();
  const { rerender } = render(<AntSwitch checked onChange={onChange} />);
  const control = screen.getByRole("switch");
  control.focus();
  rerender(<AntSwitch checked loading disabled onChange={onChange} />);
  fireEvent.click(control);
  expect(control).toBe(document.activeElement);
  expect(control.matches(":disabled")).toBe(false);
  expect(onChange).not.toHaveBeenCalled();
});
