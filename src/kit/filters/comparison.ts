import { numberOf } from "@/data/lenient";
import type { FilterOption } from "./items";

/** An operator with what it compares with: "contains_pump", "between_5-10", or "empty" alone. */
export interface Comparison {
  beforeValue: string;
  inputValue: string;
  /** The second value of "between". */
  afterValue: string;
}

const alone = ["empty", "notEmpty"];
const operators = ["=", "<=", ">=", "<", ">", ...alone, "between", "contains", "notContain", "is", "isNot"];

export const standsAlone = (operator: string) => alone.includes(operator);

export function parseNumberString(value: unknown): Comparison {
  const text = String(value ?? "");
  const end = text.indexOf("_");
  if (end < 0) {
    return {
      beforeValue: operators.includes(text) ? text : "",
      inputValue: Number.isNaN(numberOf(text)) ? "" : text,
      afterValue: "",
    };
  }
  const [beforeValue, rest] = [text.slice(0, end), text.slice(end + 1)];
  if (!beforeValue.includes("between")) return { beforeValue, inputValue: rest, afterValue: "" };
  // Either number may be below zero.
  const [, inputValue = rest, afterValue = ""] = /^((?:-?[^-]+)?)-(.*)$/.exec(rest) ?? [];
  return { beforeValue, inputValue, afterValue };
}

export function comparisonText({ beforeValue, inputValue, afterValue }: Comparison): string {
  if (standsAlone(beforeValue)) return beforeValue;
  return `${beforeValue}_${inputValue}${beforeValue === "between" ? `-${afterValue}` : ""}`;
}

const itself = (value: string) => ({ value, title: value });
const emptiness: FilterOption[] = [
  { value: "empty", title: "is empty" },
  { value: "notEmpty", title: "is not empty" },
];

export const textOperators: FilterOption[] = [
  { value: "contains", title: "contains" },
  { value: "notContain", title: "doesn't contain" },
  { value: "is", title: "is" },
  { value: "isNot", title: "is not" },
  ...emptiness,
];

export const numberOperators: FilterOption[] = [
  ...["=", ">", "<", ">=", "<=", "between"].map(itself),
  ...emptiness,
];

export const dateOperators: FilterOption[] = [
  { value: "=", title: "On" },
  { value: ">", title: "After" },
  { value: "<", title: "Before" },
  { value: "between", title: "Between" },
];

/** The option values in a comparison's list; a text that is no list is one value. */
export function readList(text: string): (string | number)[] {
  try {
    const list: unknown = JSON.parse(text);
    return Array.isArray(list) ? (list as (string | number)[]) : [text];
  } catch {
    return text ? [text] : [];
  }
}
