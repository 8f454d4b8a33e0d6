/** When the answer to a change was lost, nobody knows whether it was made: what is on the screen is asked for anew. */
const listeners = new Set<() => void>();

export function tellLostAnswer() {
  for (const listener of listeners) listener();
}

/** Returns the way out. */
export function onLostAnswer(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
