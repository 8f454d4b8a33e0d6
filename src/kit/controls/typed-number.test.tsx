import { useState } from "react";
import { fireEvent, render } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { notifyUser } from "@/kit/feedback/notify-user";
import { AntInputNumber } from "./AntInputNumber";
import { NumberInput } from "./NumberInput";
import { plainNumber } from "./typed-number";

vi.mock(import("@/kit/feedback/notify-user"), { spy: true });
beforeEach(() => void vi.clearAllMocks());

test.each([
  ["12,5", 12.5],
  ["45.9", 45.9],
  [",5", 0.5],
  ["-0,125", -0.125],
  ["12,", 12],
  ["1e3", 1000],
  ["1,200", 1200],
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

const onChange = vi.fn<(value: unknown) => void>();

function Texts({ first }: { first: string }) {
  const [value, setValue] = useState(first);
  onChange(value);
  return <NumberInput value={value} onChange={setValue} />;
}

function Numbers({ first }: { first: string }) {
  const [value, setValue] = useState<number | null>(Number(first));
  onChange(value);
  return <AntInputNumber value={value} onChange={setValue} />;
}

test.each([
  ["text", Texts],
  ["number", Numbers],
])("a field that keeps a %s shows what it gives once it is left", (_kept, Field) => {
  render(<Field first="7" />);
  const field = document.querySelector("input")!;
  const type = (text: string) => {
    fireEvent.focus(field);
    for (let end = 1; end <= text.length; end++) {
      fireEvent.keyDown(field, { key: text[end - 1] });
      fireEvent.change(field, { target: { value: text.slice(0, end) } });
    }
  };
  const leave = () => {
    fireEvent.blur(field);
    return [field.value, String(onChange.mock.lastCall![0])];
  };
  type("12,5");
  expect([field.value, String(onChange.mock.lastCall![0])]).toEqual(["12,5", "12.5"]);
  expect(leave()).toEqual(["12.5", "12.5"]);
  type("1,200");
  expect(leave()).toEqual(["1200", "1200"]);
  // Nothing of it is sent, neither 1.2 nor 123.
  type("1,2,3");
  expect(leave()).toEqual(["1200", "1200"]);
  expect(notifyUser).toHaveBeenLastCalledWith("error", "Enter Valid Data!");
});
