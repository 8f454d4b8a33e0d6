import { listOf } from "@/data/lenient";
import { failureOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { now } from "@/data/time";
import { notifyUser } from "@/kit/feedback/notify-user";
import { saveReportFileOnDevice } from "@/kit/files/save-report-file-on-device";
import { ProductTypeId } from "../items/kinds";
import type { InventoryRow } from "../items/rows";
import { getLogData, getTestData } from "../qc/load";
import { type QualityTestReport, reportOf, type TestedPart } from "./content";

async function loadReport(client_id: number, row: InventoryRow): Promise<QualityTestReport> {
  const isOfComposites = row.all_data.type_id === ProductTypeId.infra;
  const parts = isOfComposites ? row.composite_items : row.circuits.slice(0, 1);
  if (!isOfComposites && parts.length === 0) {
    throw new RequestFailure("failed", "This product has no circuit, so no report can be made.");
  }
  const [last] = await getLogData(client_id, row);
  const tested: TestedPart[] = [];
  for (const part of parts) {
    const [{ options }, [log]] = await Promise.all([
      getTestData(client_id, part),
      getLogData(client_id, part),
    ]);
    tested.push({ modules: listOf(options?.modules), log });
  }
  return reportOf(row, tested, last, now());
}

/** Saves a product's quality test report, or tells the user why not. */
export async function productTestReport(client_id: number, row: InventoryRow): Promise<void> {
  try {
    const [report, { printPdf }] = await Promise.all([loadReport(client_id, row), import("./print-pdf")]);
    await saveReportFileOnDevice(await printPdf(report), report.fileName);
  } catch (error) {
    notifyUser("error", failureOf(error, "The report could not be made.").message);
  }
}
