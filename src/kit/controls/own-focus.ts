import type { FocusEvent } from "react";

let waiting: EventTarget | undefined;

/**
 * For `onFocus` and `onBlur`: whether the whole window has lost the focus, or has it back, and the user neither
 * enters nor leaves the field. Who looks something up in another window goes on typing afterwards.
 */
export function isOfWindow({ type, target }: FocusEvent) {
  // Meanwhile the field stays the active element.
  if (type === "blur") waiting = target === document.activeElement ? target : undefined;
  return target === waiting;
}
