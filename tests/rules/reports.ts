import { readSheet } from "read-excel-file/universal";
import { vi } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { type PackedReport, unpack } from "@/kit/report/packing";
import { reportCsv } from "@/kit/report/report-csv";
import { phone } from "@/phone";
import { all, click, lastOf, press } from "./page";

// Of a PDF the words are read, not the paper.
vi.mock("@/kit/report/pdf-request", async (original) => ({
  ...(await original<object>()),
  pdfRequest: async () => ({}),
}));
vi.mock("@/kit/report/pdf.worker", async () => {
  const { answerWith } = await import("@/data/backyard/answer-with");
  answerWith(({ packed }: { packed: PackedReport }) => reportCsv(unpack(packed)));
  return {};
});

/** 11 and 12 November, chosen by hand. */
export const [start, end] = [1794335400, 1794508199] as const;
export const twoDays = `from_time=${start}&upto_time=${end}`;

/** What a report tells of one thing, or of all together: figures with their names, and the rows of its table. */
export interface Part {
  figures: string[][];
  titles: string[];
  rows: string[][];
}

/** The texts of each row; a cell that spans several rows stands in all of them. */
function rowsIn(page: Element) {
  const above: { text: string; left: number }[] = [];
  return all("tr.ant-table-row", page).map((row) => {
    const cells = [...row.querySelectorAll("td")];
    const texts: string[] = [];
    while (cells.length > 0 || above[texts.length]?.left) {
      const spanning = above[texts.length];
      if (spanning?.left) spanning.left--;
      else {
        const { textContent: text, rowSpan } = cells.shift()!;
        above[texts.length] = { text, left: rowSpan - 1 };
      }
      texts.push(above[texts.length]!.text);
    }
    return texts;
  });
}

/** Of the open tab, all pages of its table. */
export async function readTab(): Promise<Part> {
  const page = document.querySelector("main")!;
  const part = {
    figures: all("dl > div", page).map((figure) => textsOf("dt, dd", figure)),
    titles: textsOf("thead:first-of-type th", page),
    rows: rowsIn(page),
  };
  const pageOf = (place: number) => page.querySelector(`.report-table .ant-pagination-item-${place} a`);
  for (let place = 2; pageOf(place); place++) {
    await click(pageOf(place)!);
    part.rows.push(...rowsIn(page));
  }
  return part;
}

const tabs = () => all(".template-report-tab [role=tab]");
const isOpen = (tab: Element) => tab.ariaSelected === "true";
export const placeOfOpenTab = () => tabs().findIndex(isOpen);

/** The report on the screen: each tab by its name, or all under "" where it has none. */
export async function readReport(): Promise<Record<string, Part>> {
  const parts: Record<string, Part> = {};
  for (const tab of tabs()) {
    if (!isOpen(tab)) await click(tab);
    parts[tab.textContent] = await readTab();
  }
  return tabs().length > 0 ? parts : { "": await readTab() };
}

const saved: File[] = [];
vi.spyOn(phone, "saveFile").mockImplementation(async (name, file) => {
  saved.push(new File([file], name));
  return "offered";
});

/** The lines of the file that "Download" saves, each with its cells. */
export async function readFile(): Promise<string[][]> {
  await press(/^(Download|PDF|Report|Export)$/);
  const dialog = lastOf(".download-modal");
  if (dialog) {
    await press("CSV");
    await click(dialog.querySelector(".ant-btn-primary")!);
  }
  const file = await vi.waitUntil(() => saved.pop());
  if (dialog && !file.name.endsWith(".csv")) throw new Error(`Not the chosen CSV: ${file.name}`);
  const lines: unknown[][] = file.name.endsWith(".xlsx")
    ? await readSheet(file)
    : (await file.text())
        .trim()
        .split(/\r?\n/)
        .map((line) => JSON.parse(`[${line}]`));
  return lines.map((line) => line.map((cell) => String(cell ?? "")));
}

/** A file counts trips over the whole period, says only the hour of an end, and has litres for each kilometre. */
const differsInFile = /^((DG )?Runs|Trips|(Off|End) Time|Mileage|Details|Tags)/;

/** What has to be the same wherever a row is read. */
export const figuresOf = ({ titles }: Part, row: string[]) =>
  row.filter((_, place) => !differsInFile.test(titles[place] ?? "Details"));

/** Files write signs and units in another way, and a dash for 0. */
const plain = (...cells: string[]) =>
  cells
    .map((cell) => (/^0[.:0]+$/.test(cell) ? "" : cell.toLowerCase().replace(/[^\p{L}\d.]+/gu, "")))
    .join("|");

/** No differences between the screen and the file. */
export const nothing = { onlyOnScreen: [], onlyInFile: [] };

/** Lines that only one of both has: the screen, or the file below the thing's name. */
export function differences(file: string[][], name: string, parts: Record<string, Part>) {
  const part = parts[name]!;
  const nameOf = (line: string[]) => (line.length === 1 ? line[0]!.replace("Asset: ", "") : "");
  const start = name ? file.findIndex((line) => nameOf(line) === name) + 1 : 0;
  const end = file.findIndex((line, place) => name && place > start && nameOf(line) in parts);
  const own = file.slice(start, end < 0 ? undefined : end);
  const linesInFile = own.map((line) => plain(...(line.length > 2 ? figuresOf(part, line) : line)));
  const rows = part.rows.map((row) => plain(...figuresOf(part, row)));
  const isDay = (line: string) => /^\d\d[a-z]{3}\d{4}/.test(line);
  return {
    onlyOnScreen: [
      ...part.figures.filter(([, value = ""]) => !linesInFile.some((line) => line.endsWith(plain(value)))),
      ...rows.filter((row) => !linesInFile.includes(row)),
    ],
    onlyInFile: linesInFile.filter((line) => isDay(line) && !rows.includes(line)),
  };
}

function numberOf(text: string) {
  const [, hours, minutes, seconds = 0] = /^(\d+) ?: ?(\d\d)(?: ?: ?(\d\d))?/.exec(text) ?? [];
  return hours ? Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds) : Number.parseFloat(text) || 0;
}

/** "Total Fuel Consumed(L)" and "Fuel Consumption (Litres)" have the same words. */
const wordsOf = (text: string) =>
  (
    text
      .toLowerCase()
      .replace(/\(.*/, "")
      .match(/[a-z]{3,}/g) ?? []
  )
    .map((word) => word.slice(0, 4))
    .filter((word) => word !== "tota");

/** Totals that are no sum of the column of their name, nor the number of rows. */
export const wrongTotals = ({ figures, titles, rows }: Part) =>
  figures.filter(([name = "", value = ""]) => {
    const columns = titles.flatMap((title, place) =>
      !title.includes(" per ") && wordsOf(name).every((word) => wordsOf(title).includes(word)) ? place : [],
    );
    const sums = columns.map((place) => rows.reduce((sum, row) => sum + numberOf(row[place]!), 0));
    const isRight = [...sums, rows.length].some(
      (sum) => Math.abs(sum - numberOf(value)) <= 0.01 * rows.length,
    );
    return name.startsWith("Total") && columns.length > 0 && !isRight;
  });

/** Readings at the end of the 11th that aren't those at the beginning of the 12th. */
export function brokenReadings({ titles, rows }: Part) {
  // Between two runs something may change.
  if (titles.some((title) => title.endsWith(" Time"))) return [];
  const [first, second] = ["11 Nov", "12 Nov"].map((day) => rows.find(([date]) => date!.startsWith(day)));
  return titles.flatMap((title, place) => {
    const next = titles.indexOf(title.replace(/\b(End|Stop)\b/, "Start"));
    return next !== place && first && second?.[next] && first[place] !== second[next]
      ? [[title, first[place], second[next]]]
      : [];
  });
}

const summed = /^(Total )?(Runhour|Distance|(Fuel|Energy) (Consumed|Generated|Filled|Dispensed|Drained)) \(/;

/** What a report tells of one thing in all, by the names of its columns without their units. */
export const sumsOf = ({ titles, rows }: Part): [name: string, sum: number][] =>
  titles.flatMap((title, place) =>
    summed.test(title) && !title.includes("Chamber")
      ? [[title.replace(/^Total | \(.*/g, ""), rows.reduce((sum, row) => sum + numberOf(row[place]!), 0)]]
      : [],
  );
