import { useState } from "react";
import { Input, type InputProps } from "antd";
import { phone } from "@/phone";
import { mayBecomeNumber, plainNumber, useNumbersOnly } from "./typed-number";

interface NumberInputProps extends Omit<InputProps, "value" | "defaultValue" | "onChange" | "type"> {
  /** A number, or the text of one. */
  value?: unknown;
  /** Gets the text of the number, with a point; while it isn't one yet, what was typed. */
  onChange?: (text: string) => void;
}

const textOf = (value: unknown) =>
  typeof value === "number" || typeof value === "string" ? String(value) : "";

const given = (typed: string) => plainNumber(typed) ?? typed;

/** A number that its page keeps as text, just as it was stored or typed. `AntInputNumber` gives numbers. */
export function NumberInput({ value, onChange, onFocus, onBlur, ...input }: NumberInputProps) {
  const held = textOf(value);
  const [typed, setTyped] = useState<string>();
  const numbersOnly = useNumbersOnly(held, onChange);
  return (
    <Input
      autoComplete="off"
      // The number pad of iOS has no minus.
      inputMode={phone.platform === "ios" ? undefined : "decimal"}
      {...input}
      // The page may have taken something else.
      value={typed !== undefined && given(typed) === held ? typed : held}
      onChange={({ target }) => {
        if (!mayBecomeNumber(target.value)) return;
        setTyped(target.value);
        onChange?.(given(target.value));
      }}
      onFocus={(event) => {
        numbersOnly.onFocus(event);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        numbersOnly.onBlur(event);
        setTyped(undefined);
        onBlur?.(event);
      }}
    />
  );
}
