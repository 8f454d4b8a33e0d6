import type { Cell } from "@/kit/files/cell";
import { csvBlob, csvRecords } from "@/kit/files/csv";
import { plainText } from "@/kit/text/markup";
import type { ShapedBlock } from "./shape-report";
import { cellsOf, leavesOf } from "./tables";

function recordsOf(shaped: ShapedBlock): Cell[][] | undefined {
  switch (shaped.type) {
    case "text":
      return shaped.data.textData.map((line) => [line]);
    case "kpi":
      return shaped.data.map(({ name, value }) => [plainText(name), value]);
    case "table": {
      const leaves = leavesOf(shaped.block.props.columns);
      return [leaves.map(({ title }) => title), ...shaped.data.map((row) => cellsOf(row, leaves))];
    }
  }
  return undefined;
}

/** Everything of a report that has words or numbers, one section for each block. */
export function reportCsv(report: readonly ShapedBlock[]): Blob {
  const sections = report.map(recordsOf).filter((records) => records !== undefined);
  return csvBlob(sections.map((records) => `${csvRecords(records)}\r\n\r\n`).join(""));
}
