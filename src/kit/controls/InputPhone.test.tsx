import { useState } from "react";
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { InputPhone } from "./InputPhone";

test.each([
  ["typed digits", "", "98765 4321", "91987654321"],
  ["a pasted number of another country", "919876543210", "+1 (868) 555-0100", "18685550100"],
  ["an emptied field", "919876543210", "", ""],
])("%s", (_name, value, typed, reported) => {
  const onChange = vi.fn((_value: string) => {});
  render(<InputPhone country="in" value={value} onChange={onChange} keyName="mobile" keyIndex={2} />);
  fireEvent.change(screen.getByRole("textbox"), { target: { value: typed } });
  expect(onChange).toHaveBeenLastCalledWith(reported, "mobile", 2, undefined);
});

function Kept() {
  const [value, setValue] = useState("");
  return <InputPhone value={value} onChange={(number) => setValue(number)} />;
}

test("digits typed one by one stay in their order while the groups change", () => {
  render(<Kept />);
  const field = screen.getByRole<HTMLInputElement>("textbox");
  for (const digit of "9876543210") {
    const at = field.selectionStart ?? 0;
    const value = field.value.slice(0, at) + digit + field.value.slice(at);
    fireEvent.change(field, { target: { value, selectionStart: at + 1, selectionEnd: at + 1 } });
  }
  expect(field.value).toBe("98765 43210");
});
