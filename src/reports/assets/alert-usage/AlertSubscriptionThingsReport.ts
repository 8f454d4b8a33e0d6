import { getThingsAlertUsage } from "@/data/endpoints/alerts";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { reportPage } from "../../framework/ReportPage";
import { loadAlertMedia } from "./requests";
import { thingsAlertUsage } from "./things-usage";
import { lastTwelveMonths, usageReport, usageTexts } from "./usage-report";
import { UsageBody } from "./UsageBody";

export const AlertSubscriptionThingsReport = reportPage({
  ...usageReport,
  id: "alert_sub_thing_report",
  texts: { ...usageTexts, scheduleType: "DG Alert Usage Report" },
  shows: "each",
  period: lastTwelveMonths,
  async load({ ids, range: [from_time, upto_time] }) {
    const [media, { things }] = await Promise.all([
      loadAlertMedia(ids),
      replyOf(getThingsAlertUsage(ids.client_id, { from_time, upto_time, monthly: true })),
    ]);
    return { media, usage: listOf(things) };
  },
  builder: thingsAlertUsage,
  Body: UsageBody,
});
