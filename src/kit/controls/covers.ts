import { pull } from "es-toolkit";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { onBackButton } from "@/phone/messages";

/*
 * On a phone, Back is how people close things. So whatever covers the page gets a history entry of its
 * own at the page's address. The router never hears of the steps between these entries, and what is behind
 * stays as it is. An entry whose cover was closed otherwise is left for the next one; Back and Forward pass
 * over it. So a page is always left from its highest entry, and that is the one with its present address.
 *
 * In Android's container the button changes no history: there it closes what lies on top, and leaves no page.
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

/** Those with an entry of their own. */
const open: Cover[] = [];
/** These, and those that the page's address has opened. */
const shown: Cover[] = [];
let here: Place | undefined;
/** How each page was left, by the router's numbers. */
let trail: (Place & { covers: number })[] = [];
/** Where the last press was made. */
let pressedAt: string | undefined;
/** Until the browser has gone there. */
let returningTo: string | undefined;

const pathOf = (address: string) => /#([^?]*?)\/?(\?|$)/.exec(address)?.[1] ?? "";

/** Whose pages a partner sees. Another customer may be chosen over what is open there. */
const customerIn = (address: string) => /(is_rental=\w+&)?client_id=\w+/.exec(address)?.[0];

/** Of which entry, and at which path: what is chosen there may change the query. */
const pageNow = () => `${here?.page} ${pathOf(window.location.href)}`;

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

const noteHere = () => here && (trail[here.page] = { ...here, covers: open.length });

function moveTo(place: Place) {
  if (here?.page !== place.page) {
    noteHere();
    returningTo = undefined;
  }
  here = place;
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
  const to = readPlace(from.page + 1);
  moveTo(to);
  if (to.page !== from.page || to.level === from.level) {
    // What an address opens again on the way back was not opened by the press that was once made there.
    pressedAt = undefined;
    return;
  }
  event.stopImmediatePropagation();
  // What has changed in the address since then holds on.
  window.history.replaceState(window.history.state, "", from.address);
  to.address = from.address;
  if (to.level > from.level) window.history.forward();
  else if (from.level <= open.length) closeTop();
  else window.history.back();
}

/** After each step of the router: when it replaces an entry, it drops the mark. */
export function followRouter() {
  const from = here;
  const { page, level } = readPlace();
  if (page === from?.page && level < from.level) {
    window.history.replaceState(mark({ covers: from.level }), "");
  }
  moveTo(readPlace());
  if (!from || page === from.page) return;
  trail.length = page;
  // What is chosen in a sheet may be a step for Back; the sheet still lies over it, unless the choice closed it.
  if (pathOf(from.address) === pathOf(here!.address))
    setTimeout(() => {
      while (here!.page === page && here!.level < open.length) addEntry(here!.level + 1);
    });
}

/** The history outlives a reload, and a phone reloads a window that was hidden for long. */
function keepTrail() {
  trail = JSON.parse(getStorageItem("trail", "sessionStorage") ?? "[]") as typeof trail;
  document.addEventListener("visibilitychange", () => {
    noteHere();
    setStorageItem("trail", JSON.stringify(trail), "sessionStorage");
  });
}

/** Begins before the router does: it would hear of Back first. */
export function watchBack() {
  here = readPlace();
  keepTrail();
  window.addEventListener("popstate", onPop, true);
  onBackButton(() => shown.at(-1)?.close());
  const notePress = () => (pressedAt = pageNow());
  // A list of choices opens before its press is a click.
  for (const press of ["mousedown", "click", "keydown"]) window.addEventListener(press, notePress, true);
}

/** Back closes it from now on. Returns the way to end that. */
export function coverPage(close: () => void): () => void {
  if (!here) return () => {};
  const cover = { close };
  shown.push(cover);
  // What is open by its address has an entry already: no press was made since that was opened. If a press
  // had opened it before the page was left, it has one of its own, and gets it back.
  const isOpenAgain = open.length < Math.min(here.level, trail[here.page]?.covers ?? 0);
  if (pressedAt === pageNow() || isOpenAgain) {
    open.push(cover);
    if (here.level < open.length) addEntry(here.level + 1);
  }
  return () => {
    pull(shown, [cover]);
    pull(open, [cover]);
  };
}

/**
 * Goes back to a list from what was opened there, over all that was opened below it meanwhile: Back shall not
 * open again what was closed. Says whether there is such a list on the way here.
 */
export function returnTo(path: string): boolean {
  const list = pathOf(`#${path}`);
  if (!here || !list) return false;
  const chosen = customerIn(path);
  // A page also stands below the name of its application, or of a customer's own entry.
  const isList = ({ address }: Place) =>
    pathOf(address).endsWith(list) && (!chosen || customerIn(address) === chosen);
  if (returningTo === list || isList(here)) return true;
  const section = list.replace(/\/(view|list)$/, "/");
  let steps = here.level + 1;
  for (let page = here.page - 1; page >= 0; page--) {
    const place = trail[page];
    if (!place || !pathOf(place.address).includes(section)) return false;
    if (isList(place)) {
      returningTo = list;
      window.history.go(-steps);
      return true;
    }
    steps += place.level + 1;
  }
  return false;
}
