import { csvBlob, csvRecord } from "@/kit/files/csv";
import { plainText } from "@/kit/text/markup";
import type { ShapedBlock } from "./shape-report";
import { cellsOf, sheetLeavesOf } from "./tables";

function recordsOf(shaped: ShapedBlock): string[] | undefined {
  switch (shaped.type) {
    case "text":
      return shaped.data.textData.map((line) => csvRecord([line]));
    case "kpi":
      return shaped.data.map(({ name, value }) => csvRecord([plainText(name), value]));
    case "table": {
      const leaves = sheetLeavesOf(shaped.block.props.columns);
      return [
        csvRecord(leaves.map(({ title }) => title)),
        ...shaped.data.map((row) => csvRecord(cellsOf(row, leaves))),
      ];
    }
  }
  return undefined;
}

/** Everything of a report that has words or numbers, one section for each block. */
export function reportCsv(report: readonly ShapedBlock[]): Blob {
  const sections = report.map(recordsOf).filter((records) => records !== undefined);
  return csvBlob(sections.map((records) => `${records.join("\n")}\r\n\r\n`).join(""));
}
