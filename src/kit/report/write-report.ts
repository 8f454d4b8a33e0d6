import { Backyard } from "@/data/backyard/Backyard";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { AntMessage } from "@/kit/feedback/AntMessage";
import { drawWords } from "@/kit/files/drawn-words";
import { sanitizeFileName } from "@/kit/files/file-names";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import type { csvJob } from "./csv.worker";
import type { ReportDescriptor } from "./description";
import { pack } from "./packing";
import { ENDED, type PdfLook, pdfRequest, type Watcher } from "./pdf-request";
import type { pdfJob } from "./pdf.worker";
import type { XlsxConfig } from "./report-workbook";
import type { xlsxJob } from "./xlsx.worker";

export type ReportFormat = "pdf" | "csv" | "xlsx";

/** The format that a host or a schedule means: they say "xls" for the spreadsheet. */
export const formatOf = (type: string | undefined): ReportFormat | undefined =>
  type?.includes("xls") ? "xlsx" : (["csv", "pdf"] as const).find((format) => type?.includes(format));

export interface ReportLook extends PdfLook {
  xlsx?: XlsxConfig;
}

const workers: Record<ReportFormat, () => Worker> = {
  csv: () => new Worker(new URL("./csv.worker.ts", import.meta.url), { type: "module" }),
  xlsx: () => new Worker(new URL("./xlsx.worker.ts", import.meta.url), { type: "module" }),
  pdf: () => new Worker(new URL("./pdf.worker.ts", import.meta.url), { type: "module" }),
};

/** The file of a report, shaped and written beside the screen. */
export async function reportFile(
  description: ReportDescriptor,
  format: ReportFormat,
  look: ReportLook = {},
  watcher: Watcher = {},
) {
  const { onProgress, signal } = watcher;
  if (signal?.aborted) throw new Error(ENDED);
  // It loads its writer while the data are packed.
  const worker = workers[format]();
  const broken = new Promise<never>((_, reject) => {
    worker.onerror = () => reject(new Error("The worker could not be started."));
    signal?.addEventListener("abort", () => reject(new Error(ENDED)));
  });
  const unlessBroken = <Result>(work: Promise<Result>) => Promise.race([work, broken]);
  try {
    const [packed, paper] = await unlessBroken(
      Promise.all([pack(description), format === "pdf" ? pdfRequest(description, look, watcher) : undefined]),
    );
    onProgress?.("Writing the file");
    if (paper) {
      const texts = [...packed.texts, JSON.stringify({ ...paper, pictures: {} })];
      const words = await unlessBroken(drawWords(texts));
      const input = { packed, paper: { ...paper, words } };
      return await unlessBroken(new Backyard<typeof pdfJob>(worker, input).answer);
    }
    if (format === "csv") return await unlessBroken(new Backyard<typeof csvJob>(worker, packed).answer);
    const sheet_name = look.is_white_label && look.vendor_name ? `${look.vendor_name} Report` : undefined;
    const config = { sheet_name, ...(look.xlsx ?? { maxCellMergeCount: 20 }) };
    return await unlessBroken(new Backyard<typeof xlsxJob>(worker, { packed, config }).answer);
  } finally {
    worker.terminate();
  }
}

/**
 * Writes a report and hands it to the user, without a screen. Resolves with the name of the saved
 * file; rejects with words for the user.
 */
export async function writeReport(
  description: ReportDescriptor,
  format: ReportFormat,
  look: ReportLook = {},
  watcher?: Watcher,
): Promise<string> {
  const file = await reportFile(description, format, look, watcher).catch((error: unknown) => {
    if (!watcher?.signal?.aborted) globalThis.reportError?.(error);
    throw new RequestFailure("failed", "The report could not be written.");
  });
  const name = `${description.file_name}.${format}`;
  return saveReportFileOnDevice(file, look.printed ? sanitizeFileName(name) : name);
}

/** For `writeReport(…).catch`. */
export const showFileFailure = (error: unknown) =>
  AntMessage("error", error instanceof Error ? error.message : "Unable to download");
