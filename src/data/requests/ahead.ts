/** What changes before the page listens is not told to it, so a reply that has lain about for longer is asked for anew. */
const KEPT = 3000;

let waiting: { url: string; reply: Promise<unknown> } | undefined;

/** Holds the reply to a request that a page will make as soon as its code is there. */
export function keepAhead(url: string, reply: Promise<unknown>) {
  const kept = { url, reply };
  const drop = () => void (waiting === kept && forgetAhead());
  waiting = kept;
  // A page that came later than the failure asks by itself.
  reply.then(() => setTimeout(drop, KEPT), drop);
}

/** The reply that is on its way; it serves once. */
export function takeAhead(url: string): Promise<unknown> | undefined {
  if (waiting?.url !== url) return undefined;
  const { reply } = waiting;
  forgetAhead();
  return reply;
}

export function forgetAhead() {
  waiting = undefined;
}
