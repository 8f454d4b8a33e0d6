import { failureOf } from "@/data/requests/outcome";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import type { ReportDescriptor } from "@/kit/report/description";
import type { DownloadRequest } from "@/kit/report/headless";
import type { Watcher } from "@/kit/report/pdf-request";
import { formatOf, type ReportFormat, type ReportLook, writeReport } from "@/kit/report/write-report";
import { timeFormatOf } from "./context";
import type { ReportDefinition, ReportProps } from "./definition";

/** A description, which can become any format; or a finished file, with its ending in its name. */
export type ReportFile = { description: ReportDescriptor; look?: ReportLook } | { blob: Blob; name: string };

/** Resolves with the name of the file, once it is saved. */
export const saveReport = (file: ReportFile, format: ReportFormat, watcher: Watcher): Promise<string> =>
  "blob" in file
    ? saveReportFileOnDevice(file.blob, file.name)
    : writeReport(file.description, format, file.look, watcher);

/** Why there is no file, in words for the user. */
export const fileFailureOf = (error: unknown) => failureOf(error, "The report could not be written.");

export const formatsOf = ({ file }: ReportDefinition): ReportFormat[] =>
  file?.formats ?? (file?.look === "printed" ? ["pdf"] : ["pdf", "csv", "xlsx"]);

/** What is written when nobody can be asked. Nothing for a host that names no format. */
export function hostFormatOf(
  definition: ReportDefinition,
  input?: DownloadRequest,
): ReportFormat | undefined {
  const formats = formatsOf(definition);
  if (definition.shows === "nothing") return formats[0];
  const asked = formatOf(input?.type);
  return asked && (formats.includes(asked) ? asked : formats[0]);
}

export function lookOf(definition: ReportDefinition, page: ReportProps): ReportLook {
  const { file = {}, followsClock } = definition;
  const printed = {
    clientName: file.namesClient === false ? undefined : page.client_name,
    clock: followsClock ? timeFormatOf(definition, page) : undefined,
  };
  return {
    isPortrait: file.isPortrait,
    is_white_label: page.is_white_label,
    vendor_name: page.vendor_name,
    header: file.header?.(page),
    printed: file.look === "printed" ? printed : undefined,
  };
}
