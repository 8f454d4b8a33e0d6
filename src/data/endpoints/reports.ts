import type { Id } from "../requests/endpoint";
import * as paths from "../paths/reports";
import type { ScheduledReportSettings } from "../records";
import { send } from "../requests/send";

export const getScheduledReportsList = (customer_id: Id) => send(paths.scheduledReportsList, { customer_id });

export const addScheduledReport = (of: { customer_id: Id }, settings: ScheduledReportSettings) =>
  send(paths.addScheduledReport, of, { body: settings });
export { addScheduledReport as createScheduledReport };

/** Saves all settings, or only starts (1) or pauses (2) the report. */
export const updateScheduledReport = (
  of: { customer_id: Id; report_id: Id },
  changes: ScheduledReportSettings | { status: 1 | 2 },
) => send(paths.updateScheduledReport, of, { body: changes });

export const deleteScheduledReport = (of: { customer_id: Id; report_id: Id }) =>
  send(paths.deleteScheduledReport, of);
