import { getCustomersAlertUsage } from "@/data/endpoints/alerts";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { reportPage } from "../../framework/ReportPage";
import { ofHubCustomer } from "../../framework/things";
import { loadCustomers, loadPartnerThings } from "../../partner/requests";
import { customersAlertUsage } from "./customers-usage";
import { loadAlertMedia } from "./requests";
import { lastTwelveMonths, usageReport, usageTexts } from "./usage-report";

export const AlertsSubscriptionCustomers = reportPage({
  ...usageReport,
  id: "alert_sub_oem_report",
  texts: { ...usageTexts, details: "" },
  landing: ({ dg_in_iot_mode }) => (dg_in_iot_mode ? "oem-reports" : "reports"),
  things: async (ids, page) => ofHubCustomer(await loadPartnerThings(ids), page),
  shows: "all",
  period: lastTwelveMonths,
  host: false,
  async load({ ids, range: [from_time, upto_time] }) {
    const [media, customers, { things }] = await Promise.all([
      loadAlertMedia(ids),
      loadCustomers(ids),
      replyOf(getCustomersAlertUsage(ids.client_id, { from_time, upto_time })),
    ]);
    return { media, customers, usage: listOf(things) };
  },
  builder: customersAlertUsage,
});
