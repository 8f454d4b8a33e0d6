import { escapeRegExp, maxBy, uniq, uniqBy } from "es-toolkit";
import { expect } from "vitest";
import { compareTexts } from "@/kit/lists/list-columns";
import { open, rest, sent, told, whileRefused } from "./application";
import { all, click, closeOptions, find, lastOf, optionsOf, press, search, searchBox, take } from "./page";

export interface List {
  account: string;
  address: string;
  /** On a phone rows are cards, and the filters are in a drawer. */
  onPhone?: true;
  /** The button that opens the list. */
  behind?: string;
  /** Filters by what no row says, or by a rare value: an option that some rows have. */
  choices?: Record<string, string>;
  /** Filters and columns that follow a rule of their own: which. */
  leaves?: Record<string, string>;
  /** Columns can be pressed to sort. */
  sorts?: true;
}

interface Row {
  id?: string;
  name: string;
  /** Cell by cell, word by word. */
  cells: string[][];
}

const textOf = (element?: Element | null) => element?.textContent ?? "";
/** What an option means: a customer without his number. */
const valueIn = (option: Element) => textOf(option).replace(/ \(\+\d+\)$/, "");

/** What is listed: rows of a table, a phone's cards, and what some pages have of their own. */
const items = [
  ".ant-table-row, .paged-rows-cards > li, .notification-entry, .change-log-box, .panel-card, .asset-card",
  ".thing-entry, .generator-row, .rule-row",
].join();
/** What a card may say before the name. */
const states = /^(Running|Moving|Stopped|Online|Offline|(Not )?Connected)$/;
const rowElements = () => all(items, all(".ant-table")[0]);
const rowsShown = (): Row[] =>
  rowElements().map((row) => {
    // A star marks partners.
    const cells = (row.matches("tr") ? [...row.children] : [row]).map((cell) =>
      told(cell).map((word) => word.replace(/ \*$/, "")),
    );
    const name = cells.flat().find((word) => /\w{3}/.test(word) && !states.test(word));
    return { id: row.dataset.rowKey, name: name!, cells };
  });
/** Rows as a failure names them. */
const named = (rows: Row[]) => rows.map(({ cells }) => cells.flat().slice(0, 4).join(" "));

const pager = () => document.querySelector(".ant-pagination") ?? document.createElement("ul");
/** How many rows there are on all pages. */
const count = () => Number(/of (\d+)/.exec(textOf(pager().firstElementChild))?.[1] ?? rowElements().length);

const turnPage = () => click(all(".ant-pagination-next button", pager())[0]!);

/** Some filters wait for a button. */
async function apply() {
  const button = find("Apply");
  await (button ? click(button) : rest());
}
async function choose(select: HTMLElement, option?: HTMLElement) {
  if (!option) throw new Error(`"${select.ariaLabel}" doesn't offer what was to be chosen.`);
  await take(option);
  await apply();
}

async function openList({ account, address, onPhone, behind }: List) {
  await open(account, address, onPhone && 390);
  if (behind) await press(behind);
  expect(rowElements().length, "rows, as `items` in lists.ts finds them").toBeGreaterThan(0);
  if (onPhone) await click(all(".kelvra-drawer-filter button")[0]!);
}

/** Turns the shortest pages of a list, or the first ones where there are many, and gives their rows. */
async function readPages() {
  const size = all("[aria-label='Page Size']", pager())[0];
  if (size && count() > 10) {
    const [least] = await optionsOf(size);
    await choose(size, least);
    expect(rowElements().length, `rows at ${textOf(least)}`).toBe(Math.min(count(), parseInt(textOf(least))));
  }
  const rows = rowsShown();
  const perPage = rows.length;
  const pages = Math.ceil(count() / perPage);
  const turned = pages > 3 ? 2 : pages;
  for (let page = 2; page <= turned; page++) {
    await turnPage();
    rows.push(...rowsShown());
  }
  const different = uniqBy(rows, ({ id, cells }) => id ?? `${cells}`);
  expect(different.length, `different rows on ${turned} pages`).toBe(Math.min(count(), turned * perPage));
  return { rows, perPage };
}

/** A page holds as many rows as are chosen below it, and the last one holds the rest. */
export async function holdsTheChosenNumber(account: string, address: string) {
  await open(account, address);
  const size = all("[aria-label='Page Size']", pager())[0]!;
  const before = textOf(size.closest(".ant-select"));
  const other = (await optionsOf(size)).find((option) => textOf(option) !== before);
  await choose(size, other);
  const chosen = parseInt(textOf(other));
  expect(rowElements().length, `rows at ${textOf(other)}`).toBe(Math.min(count(), chosen));
  await click(all(".ant-pagination-item a", pager()).at(-1)!);
  expect(rowElements().length, "rows on the last page").toBe(count() % chosen || chosen);
}

/** What a cell says: a number or an instant where it is one, and nothing for what isn't known. */
function valueOf(words: string[]) {
  // An initial may stand before a name.
  const text = words.find((word) => word.length > 1) ?? words[0] ?? "";
  if (["", "-", "NA"].includes(text)) return undefined;
  const date = /\d{2} [A-Z][a-z]{2} \d{4}.*/.exec(text)?.[0];
  const number = /^(?:₹ )?([\d,.]+)%?$/.exec(text)?.[1];
  return date ? Date.parse(date) : number ? Number(number.replaceAll(",", "")) : text;
}
function inOrder(values: ReturnType<typeof valueOf>[], sign: number) {
  const known = values.filter((value) => value !== undefined);
  known.sort(
    (one, other) =>
      sign *
      (typeof one === "number" && typeof other === "number"
        ? one - other
        : compareTexts(`${one}`, `${other}`)),
  );
  return [...known, ...values.filter((value) => value === undefined)];
}

/** A press on a column's head brings what it shows in order, from the first page on, and a second press turns it round. */
async function sortsByWhatItShows(leaves: Record<string, string>) {
  const heads = () => all(".ant-table-thead th");
  const columns = [...heads().entries()].filter(
    ([, head]) => head.matches(".ant-table-column-has-sorters") && !(textOf(head) in leaves),
  );
  expect(columns.length, "columns to sort by").toBeGreaterThan(0);
  const firstIn = async (place: number, way: "up" | "down") => {
    await click(heads()[place]!);
    const shown = rowsShown().map(({ cells }) => valueOf(cells[place]!));
    expect(shown, `${textOf(heads()[place])}, ${way}`).toEqual(inOrder(shown, way === "up" ? 1 : -1));
    return shown[0];
  };
  for (const [place] of columns.slice(1)) await firstIn(place, "up");
  const least = await firstIn(columns[0]![0], "up");
  expect(await firstIn(columns[0]![0], "down"), "what comes first the other way round").not.toEqual(least);
}

/** The links of a row lead to what it is about. Cards don't have the id that tells. */
function expectOwnLinks() {
  const strange = rowElements().flatMap((row) =>
    all("a[href]", row)
      .map((link) => link.getAttribute("href")!)
      .filter((address) => !address.includes(row.dataset.rowKey ?? ""))
      .map((address) => `${told(row)[0]}: ${address}`),
  );
  expect(strange, "links that don't lead to their row's").toEqual([]);
}

const has = (row: Row, value: string) =>
  row.cells.flat().some((word) => word.split(/, | - /).includes(value));
/** Capitals and accents don't count. */
const plain = (text: string) => text.normalize("NFD").replaceAll(/\p{M}/gu, "").toLowerCase();
const says = (row: Row, text: string) => row.cells.flat().some((word) => plain(word).includes(plain(text)));

/** Filters and a search leave the rows that have what was asked, all of them, from the first page on; without them all come back. */
export async function showsWhatIsAsked(list: List) {
  const { choices = {}, leaves = {}, sorts } = list;
  await openList(list);
  const { rows, perPage } = await readPages();
  expectOwnLinks();
  const total = count();
  const bar = all(".search-filter-component .ant-select input").map((select) => select.ariaLabel!);
  const names = uniq([...bar, ...Object.keys(choices)]);
  const selectOf = (name: string) => all(`[aria-label="${name}"]`)[0]!;
  const textIn = (name: string) => textOf(selectOf(name).closest(".ant-select"));
  const before = names.map(textIn);
  const box = searchBox();

  let left = rows;
  let asked: string[] = [];
  const takeAllBack = async () => {
    const clear = find("Clear All Filters");
    if (clear) await click(clear);
    else if (box?.value) await search("");
    for (const [place, name] of names.entries()) {
      if (textIn(name) === before[place]) continue;
      const former = (await optionsOf(selectOf(name))).find((option) => textOf(option) === before[place]);
      if (former) await choose(selectOf(name), former);
      else {
        await closeOptions();
        await click(find("Clear", selectOf(name).closest(".ant-select")!)!);
        await apply();
      }
    }
    expect(count(), "rows without filters").toBe(total);
    left = rows;
    asked = [];
  };

  const expectOnly = (what: string, fits: (row: Row) => boolean) => {
    asked.push(what);
    left = left.filter(fits);
    const shown = rowsShown();
    const wanted = asked.join(" and ");
    if (rows.length === total) {
      expect(named(shown), `rows with ${wanted}`).toEqual(named(left.slice(0, perPage)));
      expect(count(), `the number of rows with ${wanted}`).toBe(left.length);
    } else {
      expect(named(shown.filter((row) => !fits(row))), `rows that are shown, and don't fit ${what}`).toEqual(
        [],
      );
      expect(shown.length, `the number of rows with ${wanted}`).toBeGreaterThan(0);
      expect(count(), `the number of rows with ${wanted}`).toBeLessThan(total);
    }
  };

  for (const name of names.filter((each) => !(each in leaves))) {
    const countOf = (option: HTMLElement) => left.filter((row) => has(row, valueIn(option))).length;
    let options = await optionsOf(selectOf(name));
    // Where the filters before it have left too few rows to narrow, it is tried alone.
    if (asked.length > 0 && !options.map(countOf).some((rest) => rest > 0 && rest < left.length)) {
      await closeOptions();
      await takeAllBack();
      options = await optionsOf(selectOf(name));
    }
    // The one that leaves most, and yet not all.
    const chosen = maxBy(options, (option) => (countOf(option) < left.length ? countOf(option) : 0.5));
    if (!chosen || countOf(chosen) === 0) {
      await closeOptions();
      if (name in choices) continue;
      throw new Error(`No row says what "${name}" offers: ${options.map(textOf).join(", ")}`);
    }
    await choose(selectOf(name), chosen);
    expectOnly(`${name} "${textOf(chosen)}"`, (row) => has(row, valueIn(chosen)));
  }
  if (box && !((box.ariaLabel ?? "") in leaves)) {
    const text = left
      .at(-1)!
      .name.replaceAll(/^\W*.|\W+$/g, "")
      .toUpperCase();
    await search(text);
    expectOnly(`the search "${text}"`, (row) => says(row, text));
  }
  expectOwnLinks();
  if (asked.length > 0) await takeAllBack();

  for (const [name, choice] of Object.entries(choices)) {
    if (asked.length > 0) await takeAllBack();
    asked.push(name);
    const options = await optionsOf(selectOf(name));
    await choose(
      selectOf(name),
      options.find((option) => textOf(option) === choice),
    );
    expect(count(), `rows with ${name} "${choice}"`).toBeGreaterThan(0);
    expect(count(), `rows with ${name} "${choice}"`).toBeLessThan(total);
  }
  if (sorts) await sortsByWhatItShows(leaves);
}

/** Presses what the last row offers, by a button or in its menu, after a search and on another page. */
async function pressInRow(account: string, address: string, deed: string) {
  await openList({ account, address });
  // Leaves some rows, and seldom at their former places.
  if (searchBox()) await search(rowsShown().at(-1)!.name.at(-1)!);
  if (count() > rowElements().length) await turnPage();
  const { id, name } = rowsShown().at(-1)!;
  const buttons = all("button", rowElements().at(-1));
  const own = buttons.find((button) => `${textOf(button)} ${button.ariaLabel}`.includes(deed));
  if (own) await click(own);
  else {
    await click(buttons.at(-1)!);
    await press(deed);
  }
  const over = lastOf(".ant-drawer, .ant-modal, .ant-popconfirm");
  return { id, name, over };
}

/** The page or form that a row's button opens names the row. */
export async function opensItsOwn(account: string, address: string, deed: string) {
  const { id, name, over } = await pressInRow(account, address, deed);
  const opened = [location.hash, ...(over ? told(over) : [])].join(" ");
  const itself = new RegExp(`[/=]${id}\\b|${escapeRegExp(name)}`);
  expect(opened, `what "${deed}" of ${name} opens`).toMatch(itself);
}

/** What a row's button sends, once a question is answered, has the row's id. */
export async function sendsItsOwn(account: string, address: string, deed: string) {
  const { id, name, over } = await pressInRow(account, address, deed);
  expect(over, `the question before "${deed}"`).toBeDefined();
  sent.length = 0;
  await whileRefused(() => click(all(".ant-btn-primary, .ant-btn-dangerous", over).at(-1)!));
  expect(JSON.stringify(sent), `what "${deed}" of ${name} sends`).toMatch(new RegExp(`\\b${id}\\b`));
}
