/**
 * Whether the application still hears from the platform, over all its connections: people must
 * not take old values for live ones.
 */
const lost = new Set<object>();
const listeners = new Set<() => void>();

const tell = () => {
  for (const listener of listeners) listener();
};

/** Each connection says when it is lost, and when it is back or no longer wanted. */
export function noteOutage(connection: object, isLost: boolean) {
  if (isLost) lost.add(connection);
  else lost.delete(connection);
  tell();
}

/** A page without a connection of its own still knows whether the phone has a network. */
export const isConnectionLost = () => lost.size > 0 || globalThis.navigator?.onLine === false;

/** Tells when `isConnectionLost` may have changed. Returns the way out. */
export function onOutage(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

globalThis.window?.addEventListener("online", tell);
globalThis.window?.addEventListener("offline", tell);
