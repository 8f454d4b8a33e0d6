import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/reports";
import type { ScheduledReportSettings } from "../records";
import { send } from "../requests/send";

export const getScheduledReportsList = (customer_id: Id) => send(paths.scheduledReportsList, { customer_id });

export const addScheduledReport = (customer_id: Id, settings: ScheduledReportSettings) =>
  send(paths.addScheduledReport, { customer_id }, { body: settings });
export { addScheduledReport as createScheduledReport };

/** Saves all settings, or only starts (1) or pauses (2) the report. */
export const updateScheduledReport = (
  ids: Ids<"customer_id" | "report_id">,
  changes: ScheduledReportSettings | { status: 1 | 2 },
) => send(paths.updateScheduledReport, ids, { body: changes });

export const deleteScheduledReport = (ids: Ids<"customer_id" | "report_id">) =>
  send(paths.deleteScheduledReport, ids);
