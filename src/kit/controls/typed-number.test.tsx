import { useState } from "react";
import { fireEvent, render } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AntInputNumber } from "./AntInputNumber";
import { CoordinateInput } from "./CoordinateInput";
import { NumberInput } from "./NumberInput";
import { plainNumber } from "./typed-number";

// The phone writes decimals with a point, whatever this machine does.
vi.hoisted(() => vi.spyOn(Number.prototype, "toLocaleString").mockReturnValue("0.5"));
vi.mock(import("@/kit/feedback/notify-user"), { spy: true });
beforeEach(() => void vi.clearAllMocks());

test.each([
  ["12,5", 12.5],
  ["45.9", 45.9],
  [",5", 0.5],
  ["-0,125", -0.125],
  ["12,", 12],
  ["1e3", 1000],
  ["1,200", undefined],
  ["0,412", 0.412],
  ["1.200", 1.2],
  ["1.200,5", 1200.5],
  ["1,200.50", 1200.5],
  ["1.200.000", 1_200_000],
  ["12,34,567", 1_234_567],
  ["1 200,5", 1200.5],
  ["1,2,3", undefined],
  ["1,200,0", undefined],
  ["1.2.3", undefined],
  ["12 5", undefined],
  ["1,200,", undefined],
  ["12,5 L", undefined],
  ["-", undefined],
  ["", undefined],
])("%s is read as %s", (typed, number) => {
  const plain = plainNumber(typed);
  expect(plain === undefined ? plain : Number(plain)).toBe(number);
});

test.each([
  ["1,200", "thousands", "1200"],
  ["18,520", "decimal", "18.520"],
  ["1,200.5", "decimal", "1200.5"],
  [" +.5 ", "decimal", "0.5"],
  ["-5.", undefined, "-5"],
] as const)("%s is read as it is meant in a field with %s behind a comma", (typed, comma, plain) => {
  expect(plainNumber(typed, { comma })).toBe(plain);
});

const onChange = vi.fn<(value: unknown) => void>();

interface Held {
  value: string;
  onChange(text: string): void;
}

const ofNumbers = ({ value, onChange }: Held) => ({
  value: value ? Number(value) : null,
  onChange: (number: number | null) => onChange(String(number ?? "")),
});

const fields = {
  amount: (held: Held) => <NumberInput comma="thousands" {...held} />,
  price: (held: Held) => <AntInputNumber {...ofNumbers(held)} />,
  stock: (held: Held) => <AntInputNumber min={0} precision={0} {...ofNumbers(held)} />,
  discount: (held: Held) => <AntInputNumber min={0} max={100} {...ofNumbers(held)} />,
  factor: (held: Held) => <NumberInput {...held} />,
  count: (held: Held) => <NumberInput min={0} {...held} />,
  latitude: (held: Held) => <CoordinateInput axis="latitude" {...held} />,
  longitude: (held: Held) => <CoordinateInput axis="longitude" {...held} />,
};

function Page({ field }: { field: keyof typeof fields }) {
  const [value, setValue] = useState("7");
  onChange(value);
  return fields[field]({ value, onChange: setValue });
}

const shownAndHeld = () => [document.querySelector("input")!.value, onChange.mock.lastCall![0]];

function type(text: string) {
  const field = document.querySelector("input")!;
  fireEvent.focus(field);
  for (let end = 1; end <= text.length; end++) {
    fireEvent.keyDown(field, { key: text[end - 1] });
    fireEvent.change(field, { target: { value: text.slice(0, end) } });
  }
}

function leave() {
  fireEvent.blur(document.querySelector("input")!);
  return shownAndHeld();
}

test.each(["amount", "price"] as const)("what a field for its %s gives is shown once it is left", (field) => {
  render(<Page field={field} />);
  type("12,5");
  expect(shownAndHeld()).toEqual(["12,5", "12.5"]);
  expect(leave()).toEqual(["12.5", "12.5"]);
  type("1,200");
  expect(leave()).toEqual(["1200", "1200"]);
  // Nothing of it is sent, neither 1.2 nor 123.
  type("1,2,3");
  expect(leave()).toEqual(["1200", "1200"]);
  expect(notifyUser).toHaveBeenLastCalledWith("error", "Enter Valid Data!");
});

test("Enter sends no form without the number that can't be read", () => {
  render(<Page field="price" />);
  const field = document.querySelector("input")!;
  field.focus();
  type("1,2,3");
  expect(fireEvent.keyDown(field, { key: "Enter" })).toBe(false);
  expect(shownAndHeld()).toEqual(["7", "7"]);
  expect(notifyUser).toHaveBeenCalledTimes(1);
  type("12");
  expect(fireEvent.keyDown(field, { key: "Enter" })).toBe(true);
});

test.each([
  ["stock", "1,200", "1200"],
  ["stock", "12,5", undefined],
  ["stock", "1.200", undefined],
  ["stock", "-3", undefined],
  ["discount", "100", "100"],
  ["discount", "100.5", undefined],
  ["count", "0", "0"],
  ["count", "-1", undefined],
  ["factor", "1,0250", "1.0250"],
  ["factor", "۱٫۰۲۵", "1.025"],
  ["factor", "1,025", undefined],
  ["latitude", "18,520", "18.520"],
  ["latitude", "95", undefined],
  ["longitude", "103.82", "103.82"],
  ["longitude", "-181", undefined],
] as const)("a field for a %s takes %s as %s", (field, text, taken) => {
  render(<Page field={field} />);
  type(text);
  expect(leave()).toEqual(taken ? [taken, taken] : ["7", "7"]);
  expect(notifyUser).toHaveBeenCalledTimes(taken ? 0 : 1);
});

test("a stored text that is no number can be corrected letter by letter", () => {
  const onText = vi.fn<(text: string) => void>();
  render(<NumberInput value="25 kVA" onChange={onText} />);
  fireEvent.change(document.querySelector("input")!, { target: { value: "25 kV" } });
  expect(onText).toHaveBeenCalledWith("25 kV");
});
