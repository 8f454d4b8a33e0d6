import { formatTime } from "@/data/time/format";
import { type Cell, readCell } from "../cell";
import { type ReportData, sectionsOf, tableOf } from "./reportData";

const time = (at?: number) => formatTime(at, "DD MMM YYYY HH:mm");

/** Everything of a report that a spreadsheet can hold: all but its charts. */
export function reportRows(report: ReportData): Cell[][] {
  const [from, upto] = report.time_interval ?? [];
  const rows: Cell[][] = [
    [report.head_section.report_head],
    ["From:", time(from)],
    ["Upto:", time(upto)],
    [],
  ];
  for (const section of sectionsOf(report)) {
    if (section.type === "graph") continue;
    if (section.section_head) rows.push([section.section_head], []);
    if (section.type !== "table") continue;
    const { head, body } = tableOf(section);
    if (head.length > 0) rows.push(head);
    for (const row of body) rows.push(row.map((cell) => (typeof cell === "string" ? readCell(cell) : cell)));
    rows.push([], []);
  }
  return rows;
}
