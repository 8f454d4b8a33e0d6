/*
 * Turns an order into reports by thing, and those reports into a file description with its look.
 * makeCustomReport loads the rows and, where needed, the names of makes, then leaves the computing
 * to a worker. fileOf takes the finished reports together with the same order. Both read the time
 * format through one helper, so the texts made in the worker and those of the file agree.
 */
import { CustomerSpecificIds } from "@/data/access";
import { Backyard } from "@/data/backyard/Backyard";
import { ThingCategoryId } from "@/data/records";
import { getThingMakeNames } from "@/data/things";
import { isCorvane } from "@/data/generator-figures";
import type { ReportProps } from "../framework/definition";
import type { ReportFile } from "../framework/report-file";
import { type Catalogue, thingsOf } from "./catalogue";
import { customReportFile } from "./custom-report-file";
import type { customReportJob, ThingReport } from "./custom-report-job";
import { type CustomReportOptions, keysOf } from "./options";
import { loadRows } from "./requests";

/** A custom report as the user or a host has asked for it. */
export interface Order {
  page: ReportProps;
  catalogue: Catalogue;
  options: CustomReportOptions;
}

const timeFormatOf = ({ user_preferences }: ReportProps) => user_preferences?.time_format ?? "24_hr";

export async function makeCustomReport({ page, catalogue, options }: Order, signal?: AbortSignal) {
  const { client_id, application_id, vendor_id } = page;
  const things = thingsOf(catalogue, options.device_id_list);
  const category = options.pcategory ?? things[0]?.category;
  const hasMakes = category !== undefined && things.some((thing) => thing.thing_details?.make);
  // Both loads run side by side. If the rows fail, the whole call fails; a failure of the names
  // does not stop the report.
  const [rows, makeNames] = await Promise.all([
    loadRows({ client_id, application_id }, { ...options, device_id_list: things.map(({ id }) => id) }),
    // Without their names the makes stand as the things carry them.
    hasMakes ? getThingMakeNames(client_id, application_id, category).catch(() => ({})) : {},
  ]);
  // An abort during loading ends here, before a worker exists. The listener below would miss it,
  // since the event has already fired.
  if (signal?.aborted) return [];
  const job = new Backyard<typeof customReportJob>(
    new Worker(new URL("./custom-report.worker.ts", import.meta.url), { type: "module" }),
    {
      things,
      options,
      rows,
      makeNames,
      time_format: timeFormatOf(page),
      hoursUnit: isCorvane(vendor_id) ? "SMU" : "Hrs",
    },
  );
  signal?.addEventListener("abort", () => job.terminate());
  return job.answer;
}

/** `name` is a host's. */
export function fileOf(
  { page, catalogue, options }: Order,
  reports: ThingReport[],
  askedAt: number,
  name?: string,
): ReportFile {
  const { client_name, vendor_name, is_white_label } = page;
  // Goes by the first thing of the whole catalogue, not by the things chosen.
  const isPellmora =
    catalogue.things[0]?.category === ThingCategoryId.environmentStation ||
    Number(page.vendor_id) === CustomerSpecificIds.pellmoraVendor;
  const file = customReportFile(reports, options, {
    client_name,
    vendor_name,
    isPellmora,
    time_format: timeFormatOf(page),
    askedAt,
  });
  // Parameters shared by things count once: a, b for one thing and b, c for another make three,
  // which still fits portrait.
  const look = { isPortrait: keysOf(options).length <= 3, is_white_label, isPellmora, vendor_name };
  return { description: { ...file, file_name: name ?? file.file_name }, look };
}
