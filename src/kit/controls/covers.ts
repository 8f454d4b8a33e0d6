/*
 * On a phone, Back is how people close things. So whatever covers the page gets a history entry of its
 * own at the page's address. The router never hears of these entries, and what is behind stays as it is.
 * An entry whose cover was closed otherwise is left for the next one; Back and Forward pass over it.
 */

interface Cover {
  close(): void;
}

interface Place {
  /** The router's number of the page's entry. */
  page: number;
  /** How many covers' entries lie over it, with this one. */
  level: number;
  address: string;
}

const open: Cover[] = [];
let here: Place | undefined;
/** On the way back over the covers of a page that was left: the router still shows another. */
let isPassing = false;
/** Where the last press was made. */
let pressedAt: string | undefined;

const mark = (marks: { idx?: number; covers?: number }) => ({
  ...(window.history.state as object | null),
  ...marks,
});

/** An address that was typed, or opened by the phone's shell, has no number yet. */
function readPlace(next = 0): Place {
  const { idx, covers = 0 } = mark({}) as { idx?: number; covers?: number };
  if (typeof idx !== "number") window.history.replaceState(mark({ idx: next }), "");
  return { page: idx ?? next, level: covers, address: window.location.href };
}

function addEntry(level: number) {
  window.history.pushState(mark({ covers: level }), "");
  here = readPlace();
}

function closeTop() {
  const top = open.at(-1);
  top?.close();
  // A form that is being saved stays, and so does the way to close it.
  setTimeout(() => top && here && open.includes(top) && here.level < open.length && addEntry(here.level + 1));
}

function onPop(event: PopStateEvent) {
  const from = here!;
  here = readPlace(from.page + 1);
  if (!isPassing && here.page === from.page && here.level !== from.level) {
    event.stopImmediatePropagation();
    // What has changed in the address since then holds on.
    window.history.replaceState(window.history.state, "", from.address);
    here.address = from.address;
    if (here.level > from.level) window.history.forward();
    else if (from.level <= open.length) closeTop();
    else window.history.back();
    return;
  }
  // What an address opens again on the way back was not opened by the press that was once made there.
  pressedAt = undefined;
  isPassing = here.level > open.length && (isPassing || here.page < from.page);
  if (!isPassing) return;
  event.stopImmediatePropagation();
  window.history.back();
}

/** After each step of the router: when it replaces an entry, it drops the mark. */
export function followRouter() {
  if (isPassing) return;
  const { page, level } = readPlace();
  if (page === here?.page && level < here.level) {
    window.history.replaceState(mark({ covers: here.level }), "");
  }
  here = readPlace();
}

/** Begins before the router does: it would hear of Back first. */
export function watchBack() {
  here = readPlace();
  window.addEventListener("popstate", onPop, true);
  const notePress = () => (pressedAt = window.location.href);
  window.addEventListener("click", notePress, true);
  window.addEventListener("keydown", notePress, true);
}

/** Back closes it from now on. Returns the way to end that. */
export function coverPage(close: () => void): () => void {
  // What is open by its address has an entry already: no press was made since the address changed.
  if (!here || pressedAt !== window.location.href) return () => {};
  const cover = { close };
  open.push(cover);
  if (here.level < open.length) addEntry(here.level + 1);
  return () => void open.splice(open.indexOf(cover), 1);
}
