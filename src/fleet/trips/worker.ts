import { Backyard } from "@/data/backyard/Backyard";
import type { ReportDescriptor } from "@/kit/report/description";
import type { FileLayout, SheetInput, tripsJob } from "./job";
import type { Sheet } from "./sheet";

function run(input: SheetInput, file?: FileLayout) {
  const worker = new Worker(new URL("./trips.worker.ts", import.meta.url), { type: "module" });
  return new Backyard<typeof tripsJob>(worker, { input, file }).answer;
}

export const buildSheet = (input: SheetInput) => run(input) as Promise<Sheet>;

export const buildDescription = (input: SheetInput, file: FileLayout) =>
  run(input, file) as Promise<ReportDescriptor>;
