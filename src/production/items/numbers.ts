import type { WheelEvent } from "react";

/** Whether the whole of an entry is a decimal number. */
export const readsAsNumber = (entry: unknown) =>
  /^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i.test(String(entry ?? "").trim());

/** An input for a measured value, which may be negative. Scrolling over it must not change it. */
export const numberInput = {
  type: "number",
  step: "any",
  onWheel: (event: WheelEvent<HTMLInputElement>) => event.currentTarget.blur(),
};
