import { csvJob } from "./csv.worker";
import type { ReportDescriptor } from "./description";
import { pack } from "./packing";

/** For tests: the lines that a report's file has for people, without quotes and empty lines. */
export async function csvLinesOf(description: ReportDescriptor) {
  const csv = await csvJob(await pack(description)).text();
  return csv
    .replaceAll('"', "")
    .split(/[\r\n]+/)
    .filter(Boolean);
}
