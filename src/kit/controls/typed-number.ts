import { type FocusEvent, useRef } from "react";
import { readsAsNumber } from "@/data/lenient";
import { notifyUser } from "@/kit/feedback/notify-user";

/** "1,200", "1.200.000", "1'200.50" and, as it is written in India, "12,34,567". */
const inGroups = /^[+-]?[1-9]\d{0,2}([.,'’\s])(?:(?:\d{3}\1)*|(?:\d\d\1)*)\d{3}(?:(?!\1)[.,]\d*)?$/;

/**
 * What somebody typed as the plain text of a number, or nothing where it can't be read for certain.
 * Some keyboards only have a comma for the decimal mark, some only a point: both are one. A comma
 * before exactly three digits parts thousands.
 */
export function plainNumber(typed: string): string | undefined {
  if (readsAsNumber(typed)) return typed;
  const text = typed.trim();
  const [, mark] = inGroups.exec(text) ?? [];
  const plain = (mark ? text.replaceAll(mark, "") : text).replace(",", ".");
  return readsAsNumber(plain) ? plain : undefined;
}

/** Any other keystroke isn't taken. Marks always are: without them, the digits around would close up. */
export const mayBecomeNumber = (text: string) =>
  plainNumber(text) !== undefined || /^\s*[+-]?[\d.,'’\s]*(?:e[+-]?\d*)?$/i.test(text);

export const INVALID_DATA = "Enter Valid Data!";

/** What can't be read when its field is left gives way to what stood there before, and the user is told. */
export function useNumbersOnly<Value>(value: Value, onChange?: (value: Value) => void) {
  const before = useRef({ value, text: "" });
  return {
    onFocus: ({ target }: FocusEvent<HTMLInputElement>) => {
      before.current = { value, text: target.value };
    },
    onBlur: ({ target }: FocusEvent<HTMLInputElement>) => {
      const { value, text } = before.current;
      if (target.value === text || !target.value.trim() || plainNumber(target.value) !== undefined) return;
      onChange?.(value);
      notifyUser("error", INVALID_DATA);
    },
  };
}
