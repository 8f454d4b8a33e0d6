import { useState } from "react";
import { act, fireEvent, render, screen } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { choose, press, textsOf } from "@/kit/fake-user";
import { InputPhone } from "./InputPhone";
import { readPhone } from "./read-phone";
import { refuseEntry } from "./refuse-entry";

vi.mock("./refuse-entry", () => ({ refuseEntry: vi.fn() }));
beforeEach(() => vi.mocked(refuseEntry).mockClear());

test.each([
  ["typed digits", "", "98765 4321", "91987654321"],
  ["a pasted number of another country", "919876543210", "+1 (868) 555-0100", "18685550100"],
  ["one that is dialled with 00", "919876543210", "0049 1512 3456789", "4915123456789"],
  ["a number of the islands with its area", "12425550100", "242 555 1234", "12425551234"],
  ["a number behind its own country's code", "447700900000", "44 7911 123456", "447911123456"],
  ["an emptied field", "919876543210", "", ""],
])("%s", (_name, value, typed, reported) => {
  const onChange = vi.fn((_value: string) => {});
  render(<InputPhone country="in" value={value} onChange={onChange} keyName="mobile" keyIndex={2} />);
  fireEvent.change(screen.getByRole("textbox"), { target: { value: typed } });
  expect(onChange).toHaveBeenLastCalledWith(reported, "mobile", 2, undefined);
});

test.each([
  ["+44 7911 123456", "in", "gb", "7911123456"],
  ["+1 868 555 0100", "us", "tt", "5550100"],
  ["+1 212 555 0100", "in", "us", "2125550100"],
  // Of the countries that share a code the chosen one stays.
  ["+1 416 555 0100", "ca", "ca", "4165550100"],
  ["+7 701 555 0100", "kz", "kz", "7015550100"],
])("%s, typed while the country is %s, is a number of %s", (text, likely, country, national) => {
  expect(readPhone(text, likely)).toEqual({ country, national });
});

test.each([
  ["919876543210", "+91", "9876543210"],
  ["+971501234567", "+971", "501234567"],
  ["18685550100", "+1868", "5550100"],
  ["", "+44", ""],
])("of a stored number %j the country is %s, and %j stands in the field", (value, code, number) => {
  render(<InputPhone country="gb" value={value} />);
  expect(textsOf(".ant-select")).toEqual([code]);
  expect(screen.getByRole<HTMLInputElement>("textbox").value.replaceAll(" ", "")).toBe(number);
});

function Kept({ first = "" }) {
  const [value, setValue] = useState(first);
  return (
    <>
      <InputPhone value={value} onChange={(number) => setValue(number)} />
      <output>{value}</output>
    </>
  );
}

const type = (field: HTMLInputElement, text: string) => {
  for (const letter of text) {
    const at = field.selectionStart ?? 0;
    const value = field.value.slice(0, at) + letter + field.value.slice(at);
    fireEvent.change(field, { target: { value, selectionStart: at + 1, selectionEnd: at + 1 } });
    fireEvent.keyUp(field);
  }
};

test.each([
  ["9876543210", "98765 43210", "919876543210"],
  ["+919876543210", "98765 43210", "919876543210"],
  ["(+91) 98765-43210", "98765 43210", "919876543210"],
  ["00919876543210", "98765 43210", "919876543210"],
  ["919876543210", "98765 43210", "919876543210"],
  ["09876543210", "98765 43210", "919876543210"],
  ["9123456789", "91234 56789", "919123456789"],
  ["+971501234567", "50123 4567", "971501234567"],
  ["+390612345678", "06123 45678", "390612345678"],
  // Neither the one nor the other is a number: what stood there comes back.
  ["98765", "90000 00001", "919000000001"],
  ["+", "90000 00001", "919000000001"],
])("%s, typed key by key, is %s", (typed, shown, given) => {
  render(<Kept first="919000000001" />);
  const field = screen.getByRole<HTMLInputElement>("textbox");
  field.focus();
  fireEvent.change(field, { target: { value: "" } });
  type(field, typed);
  act(() => field.blur());
  expect([field.value, screen.getByRole("status").textContent]).toEqual([shown, given]);
  expect(refuseEntry).toHaveBeenCalledTimes(given === "919000000001" ? 1 : 0);
});

test("digits that are missing in the middle are typed there", () => {
  render(<Kept first="9198765" />);
  const field = screen.getByRole<HTMLInputElement>("textbox");
  field.focus();
  field.setSelectionRange(1, 1);
  type(field, "12");
  expect(screen.getByRole("status").textContent).toBe("919128765");
});

test("half a number stays while its user looks at another window", () => {
  render(<Kept />);
  const field = screen.getByRole<HTMLInputElement>("textbox");
  field.focus();
  type(field, "98765");
  // The whole window loses the focus: to the page, the field still has it.
  fireEvent.blur(field);
  fireEvent.focus(field);
  expect(field.value).toBe("987 65");
  act(() => field.blur());
  expect(field.value).toBe("");
});

test("the open list of countries says what can be searched", () => {
  render(<InputPhone searchPlaceholder="Country" />);
  expect(screen.queryByText("Country")).toBeNull();
  fireEvent.mouseDown(screen.getByRole("combobox"));
  expect(screen.queryByText("Country")).not.toBeNull();
});

test("a number that is typed after its country was chosen has that country's code", async () => {
  render(<Kept />);
  await choose("Country code", "Algeria +213");
  const field = screen.getByRole<HTMLInputElement>("textbox");
  field.focus();
  type(field, "551234567");
  act(() => field.blur());
  expect(screen.getByRole("status").textContent).toBe("213551234567");
});

test("a country that is chosen after the number keeps its digits", async () => {
  render(<Kept first="919876543210" />);
  await choose("Country code", "Algeria +213");
  expect(screen.getByRole("textbox")).toHaveProperty("value", "98765 43210");
  expect(screen.getByRole("status").textContent).toBe("2139876543210");
});

test.each([
  ["a number", undefined],
  ["one among known numbers", [{ value: "919876543210", label: "Asha" }]],
])("%s that may not be changed can get neither other digits nor another country", (_name, known) => {
  render(<InputPhone disabled known={known} value="919876543210" />);
  const inputs = [...document.querySelectorAll("input")];
  expect(inputs.map(({ disabled }) => disabled)).toEqual([true, true]);
});

test("a number that is known already is offered from its third digit on, and taken whole", async () => {
  const known = [
    { value: "919876543210", label: "Asha, 98765 43210" },
    { value: "919811122233", label: "Ravi, 98111 22233" },
  ];
  const onChange = vi.fn((_value: string) => {});
  const field = (value: string) => <InputPhone known={known} value={value} onChange={onChange} />;
  const { rerender } = render(field("9198"));
  const open = () =>
    act(async () => void fireEvent.mouseDown(screen.getByRole("combobox", { name: /^Phone/ })));
  await open();
  expect(screen.queryByText(/^Asha/)).toBeNull();
  rerender(field("91987"));
  await open();
  expect(screen.queryByText(/^Ravi/)).toBeNull();
  await press(/^Asha/);
  expect(onChange.mock.lastCall).toEqual(["919876543210"]);
});
