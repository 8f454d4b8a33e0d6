/** A window that slept hears of the others when it comes back to the front. */
const occasions = ["storage", "focus", "visibilitychange"];

/** Tells whenever another window of the browser may have signed somebody in or out. */
export function onOtherWindows(listener: () => void): () => void {
  for (const occasion of occasions) window.addEventListener(occasion, listener);
  return () => {
    for (const occasion of occasions) window.removeEventListener(occasion, listener);
  };
}
