/** The platform turns a socket away when its sign-in is void: trying again can't help, a new sign-in does. */
const listeners = new Set<() => void>();
let isTold = false;

/** For requests, which are refused one by one. */
export function tellRefusal() {
  for (const listener of listeners) listener();
}

/** Told once until a socket is let in again, so that a refusal for another reason can't keep the user going in circles. */
export function noteRefusal(isRefused: boolean) {
  const isNews = isRefused && !isTold;
  isTold = isRefused;
  if (isNews) tellRefusal();
}

/** Returns the way out. */
export function onSignInRefused(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
