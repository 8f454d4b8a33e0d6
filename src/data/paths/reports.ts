/*
 * Describes the requests to list, add, change and delete a customer's scheduled reports.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type { ScheduledReport } from "../records";

const schedules = "/customers/{customer_id}/scheduled-reports" as const;

export const scheduledReportsList = platform
  .get(`${schedules}/list`)
  .replies<Reply<{ data: ScheduledReport[] }>>();
export const addScheduledReport = platform.post(`${schedules}/add`).replies<ReplyState>();
/**
 * `report_id` picks the schedule within the customer, so both ids are needed, as for deleting.
 */
export const updateScheduledReport = platform.post(`${schedules}/{report_id}/edit`).replies<ReplyState>();
export const deleteScheduledReport = platform.post(`${schedules}/{report_id}/delete`).replies<ReplyState>();
