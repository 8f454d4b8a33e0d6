import { type PageProps, viewerOf } from "@/data/access";
import { defaultMachineInfo } from "@/data/categories/machine-info";
import { accessoryCategories } from "@/data/categories/kinds";
import type { AccessState } from "../access/state";

// Made once: a page must not take them for new at every render.
const data_api = ["data"];
const report_disabled_cats = accessoryCategories;

/** What report pages need to know besides the props of every page. */
export const reportProps = (access: AccessState): Partial<PageProps> => ({
  data_api,
  report_disabled_cats,
  type: "custom",
  isScheduledReport: access.enabled_features?.includes("Reports:Scheduled") ?? false,
  machine_info: defaultMachineInfo,
  application_name: viewerOf(access).isAtHome ? undefined : "dg-monitoring",
});
