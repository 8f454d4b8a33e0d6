import { flushSync } from "react-dom";

/** Does it and waits until the page has its new layout. */
export function drawn(change: () => void) {
  flushSync(change);
  return document.body.offsetHeight;
}
