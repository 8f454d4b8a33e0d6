import type { PageProps } from "@/data/access";
import { ThingCategoryId } from "@/data/records";
import { isEndCustomer } from "../access/customer-facts";
import type { AccessState } from "../access/state";

const machineInfo = [
  { key: "make", label: "Make" },
  { key: "model", label: "Model" },
  { key: "kva", label: "KVA" },
  { key: "lifetime_runhour", label: "Lifetime Runhour" },
  { key: "address", label: "Local Name" },
];

// Made once: a page must not take them for new at every render.
const data_api = ["data"];
const report_disabled_cats = [ThingCategoryId.ipCamera, ThingCategoryId.displayBoard];

/** What report pages need to know besides the props of every page. */
export const reportProps = (access: AccessState): Partial<PageProps> => ({
  timeZone: access.user_preferences?.timezone,
  data_api,
  report_disabled_cats,
  type: "custom",
  isScheduledReport: access.enabled_features?.includes("Reports:Scheduled") ?? false,
  machine_info: machineInfo,
  application_name: isEndCustomer(access) ? undefined : "dg-monitoring",
});
