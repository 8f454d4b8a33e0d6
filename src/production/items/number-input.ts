import type { WheelEvent } from "react";

/** An input for a measured value, which may be negative. Scrolling over it must not change it. */
export const numberInput = {
  type: "number",
  step: "any",
  onWheel: (event: WheelEvent<HTMLInputElement>) => event.currentTarget.blur(),
};
