/** The page and the drawer count the last day when they open. The bell above them must not say another number. */
const listeners = new Set<(count: number) => void>();

export function tellDayCount(count: number) {
  for (const listener of listeners) listener(count);
}

/** Returns the way out. */
export function onDayCount(listener: (count: number) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
