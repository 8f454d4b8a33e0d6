import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { AggregationPeriod } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import { formatTime, now, startOf } from "@/data/time";
import { reportPage } from "../framework/ReportPage";
import { summaryKeys, thingSummaries } from "./summary";
import { worker } from "./worker";

const DAY = 86_400;

export const SummaryReports = reportPage({
  id: "summary_report",
  texts: {
    header: "Summary Report",
    fileTitle: "Summary Report",
    fileName: () => `Summary Report-${formatTime(now(), "DD MMM YYYY, HH:mm:ss")}`,
  },
  // Also those that a partner's filters leave out.
  things: async (ids) => listOf((await replyOf(getClientThingsList(ids))).things),
  selects: "all",
  shows: "nothing",
  period: { control: "none", start: () => "This Month" },
  host: { client: ({ client_id, application_id }) => ({ client_id, application_id }) },
  async load(ask) {
    const lastDay = ask.during([startOf("hour", now() - DAY), now()]);
    const [hours, days] = await Promise.all([
      lastDay.sums(summaryKeys, AggregationPeriod.hour),
      ask.sums(summaryKeys),
    ]);
    return { hours, days };
  },
  builder: thingSummaries,
  worker,
  file: {
    formats: ["xlsx"],
    async write([section], _context, { is_white_label, vendor_name }) {
      const { summaryWorkbook } = await import("./summary-workbook");
      return summaryWorkbook(section!, (is_white_label && vendor_name) || "KELVRA");
    },
  },
});
