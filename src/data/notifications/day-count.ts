import type { NotificationItem } from "./items";

/** The page and the drawer count the last day when they open. The bell above them must not say another number. */
const listeners = new Set<(counted: NotificationItem[]) => void>();

export function tellDayCount(counted: NotificationItem[]) {
  for (const listener of listeners) listener(counted);
}

/** Returns the way out. */
export function onDayCount(listener: (counted: NotificationItem[]) => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
