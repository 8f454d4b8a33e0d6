import { type DOMAttributes, type FocusEvent, type KeyboardEvent, useRef } from "react";
import { readsAsNumber } from "@/data/lenient";
import { plainDigits } from "@/data/plain-digits";
import { isOfWindow } from "./own-focus";
import { INVALID_DATA, refuseEntry } from "./refuse-entry";

/** "1,200", "1.200.000", "1'200.50" and, as it is written in India, "12,34,567". */
const inGroups = /^[+-]?[1-9]\d{0,2}([.,'’\s])(?:(?:\d{3}\1)*|(?:\d\d\1)*)\d{3}(?:(?!\1)[.,]\d*)?$/;

/** "1,200" litres are many, but a latitude of "18,520" is a small one. */
const withOneComma = /^[+-]?[1-9]\d{0,2},\d{3}$/;

export interface Reading {
  /**
   * What one comma before exactly three digits does here. Without it nobody knows, and such a text is no
   * number, unless the phone itself writes decimals with a comma: its keyboard may have no other mark.
   */
  comma?: "thousands" | "decimal";
  /** Whether the field takes the number. */
  takes?(plain: string): boolean;
}

const ownComma = (0.5).toLocaleString().includes(",") ? "decimal" : undefined;

/** Without a needless sign or point, as other programs write it. */
const tidy = (number: string) => number.replace(/^\+|\.$/g, "").replace(/^-?(?=\.)/, "$&0");

/**
 * What somebody typed as the plain text of a number, or nothing where it can't be read for certain.
 * Some keyboards only have a comma for the decimal mark, some only a point: both are one.
 */
export function plainNumber(typed: string, { comma = ownComma, takes }: Reading = {}): string | undefined {
  // "٫" is the decimal mark of Arabic and Persian number pads.
  const text = plainDigits(typed).replace("٫", ".").trim();
  const hasOneComma = withOneComma.test(text);
  if (hasOneComma && !comma) return undefined;
  const isDecimal = readsAsNumber(text) || (hasOneComma && comma === "decimal");
  const [, mark] = (!isDecimal && inGroups.exec(text)) || [];
  const plain = (mark ? text.replaceAll(mark, "") : text).replace(",", ".");
  return readsAsNumber(plain) && (!takes || takes(plain)) ? tidy(plain) : undefined;
}

/** Any other keystroke isn't taken. Marks always are: without them, the digits around would close up. */
export const mayBecomeNumber = (text: string) =>
  readsAsNumber(text) || /^\s*[+-]?[\p{Nd}.,٫'’\s]*(?:e[+-]?\d*)?$/iu.test(text);

/** What the field holds, and whom it tells. */
interface Held<Value> extends Pick<DOMAttributes<HTMLInputElement>, "onFocus" | "onBlur" | "onKeyDown"> {
  value: Value;
  onChange?(value: Value): void;
}

/** What can't be read when its field is left gives way to what stood there before, and the user is told. */
export function useNumbersOnly<Value>({ value, onChange, ...field }: Held<Value>, reading: Reading) {
  const before = useRef({ value, text: "" });
  const isUnread = ({ value: typed }: HTMLInputElement) =>
    typed !== before.current.text && Boolean(typed.trim()) && plainNumber(typed, reading) === undefined;
  const giveWay = (text: string) => {
    onChange?.(before.current.value);
    const typed = text.trim();
    const isUnclear = !reading.comma && withOneComma.test(typed);
    const meanings = `"${typed}" may be ${typed.replace(",", ".")} or ${typed.replace(",", "")}.`;
    refuseEntry(isUnclear ? `${INVALID_DATA} ${meanings}` : undefined);
  };
  return {
    onFocus: (event: FocusEvent<HTMLInputElement>) => {
      if (isOfWindow(event)) return;
      before.current = { value, text: event.target.value };
      field.onFocus?.(event);
    },
    onBlur: (event: FocusEvent<HTMLInputElement>) => {
      if (isOfWindow(event)) return;
      if (isUnread(event.target)) giveWay(event.target.value);
      field.onBlur?.(event);
    },
    onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => {
      const input = event.currentTarget;
      // Enter would send a form without leaving the field.
      if (event.key === "Enter" && isUnread(input)) {
        event.preventDefault();
        event.stopPropagation();
        input.blur();
        setTimeout(() => input.focus());
      }
      field.onKeyDown?.(event);
    },
  };
}
