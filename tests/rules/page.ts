import { act, fireEvent } from "@testing-library/react";
import { vi } from "vitest";
import { rest, told } from "./application";

/*
 * What somebody does on a page, and where he looks. All that is pressed or chosen here waits until the page has
 * followed. `@/kit/fake-user` has more for single fields.
 */

export const all = (selector: string, within: ParentNode = document) => [
  ...within.querySelectorAll<HTMLElement>(selector),
];

/** Without a browser the way out of what was closed never ends. */
const leaving = "[class*=-leave], [class*=-hidden], [style*='display: none']";

/** Of several that are open, the last one lies on top. */
export const lastOf = (selector: string, within?: ParentNode) =>
  all(selector, within).findLast((element) => !element.closest(leaving) && told(element).length > 0);

/** The page, or what lies over it. */
export const onTop = () =>
  lastOf("main, .ant-drawer, .ant-modal, .ant-popover, .ant-dropdown") ?? document.body;

const noPage = /could not be (shown|found)|wasn't found|not authorised|not supported|Access Denied/i;
/** What a page says that can't be shown to somebody, or isn't there. */
export const refusalIn = (place?: Element) => told(place).find((text) => noPage.test(text));

export async function click(element: Element) {
  await act(async () => void fireEvent.click(element));
  await rest();
}

/** All of a label or text, or a part of it. */
type Name = string | RegExp;

/** By its label or its own text. Of several, the last one lies on top. */
export function find(name: Name, within: ParentNode = document.body) {
  const isName = (text: string | null) =>
    text !== null && (typeof name === "string" ? text.trim() === name : name.test(text));
  return all("*", within).findLast(
    (element) =>
      (isName(element.ariaLabel) ||
        [...element.childNodes].some((node) => node instanceof Text && isName(node.data))) &&
      !element.closest(leaving),
  );
}

const missing = (what: string) => new Error(`There is no ${what} at ${location.hash}`);

export async function press(name: Name) {
  const button = find(name);
  if (!button) throw missing(`"${name}"`);
  await click(button);
}

/** The nearest button of that name, such as the one in the item's row. */
export function beside(item: Name, button: Name) {
  let place = find(item)?.parentElement;
  while (place && !find(button, place)) place = place.parentElement;
  if (!place) throw missing(`"${item}" with "${button}" beside it`);
  return find(button, place)!;
}

/** A text in short: how it begins and, where a chart differs from the other only in a later point, that, too. */
function inShort(text: string, other = "") {
  const parting = [...text].findIndex((letter, place) => letter !== other[place]);
  if (parting < 60) return text.slice(0, 80);
  return `${text.slice(0, 20)} … ${text.slice(parting - 10, parting + 50)}`;
}

/** The page tells this, word by word; or else it is said where they part, and not all that stands there. */
export function expectSame(when: string, here: string[], there: string[]) {
  const length = Math.max(here.length, there.length);
  const at = Array.from({ length }).findIndex((_, place) => here[place] !== there[place]);
  const start = Math.max(0, at - 2);
  const around = (texts: string[], others: string[]) =>
    texts
      .slice(start, at + 3)
      .map((text, place) => inShort(text, others[start + place]))
      .join(" | ");
  if (at >= 0)
    throw new Error(`${when} it says "${around(here, there)}", and should say "${around(there, here)}"`);
}

/** Presses one after the other. */
export const pressing =
  (...names: Name[]) =>
  async () => {
    for (const name of names) await press(name);
  };

/** Presses a button beside an item, and then what that leads to. */
export const pressingBeside =
  (item: Name, button: Name, ...more: Name[]) =>
  async () => {
    await click(beside(item, button));
    await pressing(...more)();
  };

export const searchBox = () => document.querySelector<HTMLInputElement>(".search-input input");

/** Types letter by letter, and waits until the page has taken it for the whole. */
export async function search(text: string) {
  for (const value of [text.slice(0, 1), text])
    await act(async () => void fireEvent.change(searchBox()!, { target: { value } }));
  await act(() => vi.advanceTimersByTimeAsync(1500));
  await rest();
}

const options = [
  ".ant-select-item-option:not([class*=-disabled])",
  ".ant-select-tree-treenode:not([aria-hidden], [class*=-disabled]) .ant-select-tree-node-content-wrapper",
].join();

/** Opens a select, and gives what it offers. */
export async function optionsOf(select: Element) {
  await act(async () => void fireEvent.mouseDown(select));
  return all(options, lastOf(".ant-select-dropdown") ?? document.createElement("p"));
}

/** Closes a select's list by a press beside it. */
export async function closeOptions() {
  await act(async () => void fireEvent.mouseDown(document.body));
  await act(() => vi.advanceTimersByTimeAsync(100));
}

/** Chooses an option, and closes the list. The page may have to load something then. */
export async function take(option: Element) {
  await act(async () => void fireEvent.click(option));
  await closeOptions();
}
