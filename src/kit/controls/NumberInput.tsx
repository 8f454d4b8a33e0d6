import { type FocusEvent, useState } from "react";
import { Input, type InputProps } from "antd";
import { mayBecomeNumber, plainNumber, type Reading, useNumbersOnly } from "./typed-number";

interface NumberInputProps extends Omit<InputProps, "value" | "defaultValue" | "onChange" | "type">, Reading {
  /** A number, or the text of one. */
  value?: unknown;
  /** Gets the text of the number, with a point; while it isn't one yet, what was typed. */
  onChange?: (text: string) => void;
}

const textOf = (value: unknown) =>
  typeof value === "number" || typeof value === "string" ? String(value) : "";

/** The number pad of iOS has no minus, neither in an app nor in a browser. iPads call themselves Macs. */
const hasMinusOnPad = !/iPhone|iPad|iPod|Macintosh/.test(navigator.userAgent);

/** A number that its page keeps as text, just as it was stored or typed. `AntInputNumber` gives numbers. */
export function NumberInput(props: NumberInputProps) {
  const { value, comma, min, onChange, onFocus, onBlur, onKeyDown, ...rest } = props;
  const { takes = (plain: string) => min === undefined || Number(plain) >= Number(min), ...input } = rest;
  const held = textOf(value);
  const [typed, setTyped] = useState<string>();
  const reading = { comma, takes };
  const given = (text: string) => plainNumber(text, reading) ?? text;
  const leave = (event: FocusEvent<HTMLInputElement>) => {
    setTyped(undefined);
    onBlur?.(event);
  };
  const numbersOnly = useNumbersOnly({ value: held, onChange, onFocus, onBlur: leave, onKeyDown }, reading);
  // The page may have taken something else.
  const shown = typed !== undefined && given(typed) === held ? typed : held;
  return (
    <Input
      autoComplete="off"
      inputMode={hasMinusOnPad ? "decimal" : undefined}
      {...input}
      {...numbersOnly}
      value={shown}
      onChange={({ target }) => {
        // A stored "25 kVA" is corrected letter by letter.
        if (!mayBecomeNumber(target.value) && mayBecomeNumber(shown)) return;
        setTyped(target.value);
        onChange?.(given(target.value));
      }}
    />
  );
}
