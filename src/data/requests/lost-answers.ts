/**
 * When the answer to a change was lost, nobody knows whether it was made: what is on the screen is asked for anew.
 * So it is when a form was left before its answer came: what is shown since then was loaded too early. And so it is
 * when a change was refused: somebody else may have changed or deleted first what the screen still offers.
 */
const listeners = new Set<() => void>();

export function tellLostAnswer() {
  for (const listener of listeners) listener();
}

/** Returns the way out. */
export function onLostAnswer(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
