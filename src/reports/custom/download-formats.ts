import type { PlanDetails } from "@/data/access";
import { listOf } from "@/data/lenient";
import { isWiderThanPhone } from "@/data/screen";
import { formatOf, type ReportFormat } from "@/kit/report/write-report";

/** What the plan offers, its favourite first. Without a plan everything; where it leaves nothing, a PDF. */
export function downloadFormats(plan: PlanDetails | undefined): ReportFormat[] {
  if (!plan || Object.keys(plan).length === 0) return ["pdf", "csv", "xlsx"];
  const listed = listOf((plan.reports || {}).download_format).flatMap((name) => formatOf(name) ?? []);
  const offered = listed.filter((format) => format !== "pdf" || isWiderThanPhone());
  return offered.length > 0 ? offered : ["pdf"];
}
