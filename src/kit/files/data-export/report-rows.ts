import { formatTime } from "@/data/time/format";
import type { Cell } from "../cell";
import { type ReportData, sectionsOf, tableOf } from "./report-data";

/** Codes such as "0071" and the many digits of a SIM card are no numbers: they would change. */
const number = /^[+-]?(0|[1-9]\d{0,14})(\.\d{1,12})?$/;
const shownTime = /^(\d{1,2} [A-Z][a-z]{2} \d{4}), (\d\d:\d\d)$/;

/** A cell as a spreadsheet reads it: numbers to calculate with, and times in the form of the file's own. */
function readCell(cell: Cell): Cell {
  if (typeof cell !== "string") return cell;
  return number.test(cell) ? Number(cell) : cell.replace(shownTime, "$1 $2");
}

/** Everything of a report that a spreadsheet can hold: its tables and headers. */
export function reportRows(report: ReportData): Cell[][] {
  const [from, upto] = report.time_interval ?? [];
  const time = (at?: number) => formatTime(at, "DD MMM YYYY HH:mm", report.zone);
  const rows: Cell[][] = [
    [report.head_section.report_head],
    ["From:", time(from)],
    ["Upto:", time(upto)],
    [],
  ];
  for (const section of sectionsOf(report)) {
    if (section.type !== "table" && section.type !== "header") continue;
    if (section.section_head) rows.push([section.section_head], []);
    if (section.type !== "table") continue;
    const { head, body } = tableOf(section);
    if (head.length > 0) rows.push(head);
    for (const row of body) rows.push(row.map(readCell));
    rows.push([], []);
  }
  return rows;
}
