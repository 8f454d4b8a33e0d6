import { expect, vi } from "vitest";
import { back, open, told } from "./application";
import { all, beside, click, expectSame, onTop, press, refusalIn, search } from "./page";

/** What is done on a page. */
export type Step =
  /** A press that Back undoes. */
  | string
  /** The same on one of many: its name, or a button beside that. What opens has to be about it. */
  | [item: string, button?: string]
  /** Chosen on the page, which keeps it. */
  | { search: string }
  | { chooses: string };

// Figures run on by the second: here the clock stands as the platform begins, though the page's timers run.
const MORNING = Date.parse("2026-11-17T10:38:00.500+05:30");
setInterval(() => vi.setSystemTime(MORNING), 50);

const shown = () => ({ address: location.hash.slice(1), says: [document.title, ...told()] });
const expectShown = (when: string, { address, says }: ReturnType<typeof shown>) => {
  expect(location.hash.slice(1), `${when} the address`).toBe(address);
  expectSame(when, shown().says, says);
};

/** Where Back begins: what lies over a page is a step, too, though the address stays. */
const stepNow = () => {
  const { idx, covers = 0 } = history.state as { idx: number; covers?: number };
  return { page: idx, covers };
};

/** What lies on top now is a page, and about this. */
function isAbout(item: string) {
  expect(refusalIn(onTop()), "instead of what was to open").toBeUndefined();
  if (!told(onTop()).join(" ").includes(item)) throw new Error(`What has opened doesn't name ${item}`);
}

async function take(step: Step) {
  if (typeof step === "object" && "search" in step) return search(step.search);
  if (typeof step === "object" && "chooses" in step) return press(step.chooses);
  const [item, button] = typeof step === "string" ? ["", step] : step;
  const before = stepNow();
  await (item && button ? click(beside(item, button)) : press(button ?? item));
  expect(stepNow(), `Back leaves what "${button ?? item}" opens`).not.toEqual(before);
  isAbout(item);
}

/** Goes on from a page, and back again; and each address on the way, opened anew, shows what stood there. */
export async function leadsOn(width: number, account: string, address: string, ...steps: Step[]) {
  await open(account, address, width);
  const way = [shown()];
  for (const step of steps) {
    const before = stepNow();
    await take(step);
    const { page, covers } = stepNow();
    const isSameStep = page === before.page && covers === before.covers;
    // What lay over the page is closed when something is chosen in it.
    if (isSameStep || (before.covers > 0 && page > before.page)) way.pop();
    way.push(shown());
  }
  for (const left of way.slice(0, -1).reverse()) {
    await back();
    expectShown(`After Back to ${left.address}`, left);
  }
  for (const [place, there] of way.entries()) {
    if (there.address === (way[place - 1]?.address ?? address)) continue;
    await open(account, there.address, width);
    expectShown(`At ${there.address}, opened anew,`, there);
  }
}

/** The same for what a link opens in a window of its own. */
export async function opensBeside(account: string, address: string, item: string, link: string) {
  await open(account, address);
  await open(account, beside(item, link).closest("a")!.hash.slice(1));
  isAbout(item);
}

/** All that stands in somebody's menu. */
async function menuOf(account: string) {
  await open(account, "/");
  await press("Menu");
  for (const group of all("[role=menuitem][aria-expanded=false]")) await click(group);
  return all("nav a").map((entry) => entry.getAttribute("href")!.slice(1));
}

/** What a colleague has in his menu, and somebody else hasn't, has no page for him either. */
export async function hasNoOtherPages(account: string, colleague: string) {
  const own = await menuOf(account);
  const others = new Set((await menuOf(colleague)).filter((address) => !own.includes(address)));
  expect(others.size).toBeGreaterThan(0);
  for (const address of others) {
    await open(account, address);
    expect(refusalIn(), `what refuses ${address} to ${account}`).toBeDefined();
  }
}
