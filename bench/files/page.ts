// Runs in the browser that files.bench.ts opens.
import { Backyard } from "@/data/backyard/Backyard";
import { describe, table, titleBand } from "@/kit/report/blocks";
import { reportFile, type ReportFormat } from "@/kit/report/write-report";
import type { writeBare } from "./bare.worker";

/** Milliseconds. */
export interface Run {
  whole: number;
  longestWait: number;
  bare: number;
}

const titles = ["Date", "Thing", "Runs", "Runhour", "Fuel (L)", "Energy (kWh)", "Load (%)", "Start (L)"];
const columns = titles.map((title, place) => ({ title, dataIndex: `c${place}` }));
/**
 * The last four columns are texts from "0.00" to "900.00": row 3 with step 379 gives 1137 / 100,
 * so "11.37".
 */
const cells = Array.from({ length: 50_000 }, (_, row) => [
  `${10 + (row % 18)} Mar 2026`,
  `Generator ${row % 2000}`,
  row % 7,
  `0${row % 10}:${10 + (row % 50)}:00`,
  ...[379, 7919, 13, 101].map((step) => (((row * step) % 90_001) / 100).toFixed(2)),
]);
const rows = cells.map((row) => Object.fromEntries(row.map((cell, place) => [`c${place}`, cell])));
const description = describe([titleBand({ title: "Daily Report" }), table(columns, rows)]);

/** How long the work takes, and the longest that a timer had to wait meanwhile. */
async function watch(work: () => Promise<unknown>) {
  const start = performance.now();
  let last = start;
  let longestWait = 0;
  // A blocked thread shows as a gap between two ticks: one at 5 ms and the next at 42 ms make a
  // wait of 37 ms.
  const tick = () => {
    longestWait = Math.max(longestWait, performance.now() - last);
    last = performance.now();
  };
  const timer = setInterval(tick);
  await work();
  // The last tick is made by hand. It counts a hold-up that lasted until the work ended, and it
  // sets the end from which the whole time is taken.
  tick();
  clearInterval(timer);
  return { whole: last - start, longestWait };
}

function bareFile(format: ReportFormat) {
  // Each run has a worker of its own, so its start and the loading of the library count as bare
  // time.
  const worker = new Worker(new URL("./bare.worker.ts", import.meta.url), { type: "module" });
  return new Backyard<typeof writeBare>(worker, { format, titles, cells }).answer;
}

async function runs(format: ReportFormat, count: number): Promise<Run[]> {
  if (count === 0) return [];
  const ours = await watch(() => reportFile(description, format));
  const { whole: bare } = await watch(() => bareFile(format));
  // The next pair starts only when this one is done, so runs never compete with each other.
  return [{ ...ours, bare }, ...(await runs(format, count - 1))];
}

Object.assign(globalThis, { runs });
