import type { FocusEvent } from "react";

let waiting: EventTarget | undefined;

/** Whether the whole window lost the focus, or has it back. Meanwhile the field stays the active element. */
function isOfWindow({ type, target }: FocusEvent) {
  if (type === "blur") waiting = target === document.activeElement ? target : undefined;
  return target === waiting;
}

/**
 * For `onFocus` and `onBlur`: only when the user enters or leaves the field itself. Who looks something up in
 * another window goes on typing afterwards.
 */
export const ownFocus =
  <Event extends FocusEvent>(handle: (event: Event) => void) =>
  (event: Event) => {
    if (!isOfWindow(event)) handle(event);
  };
