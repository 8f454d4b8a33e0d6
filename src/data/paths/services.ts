/*
 * Describes the requests for a customer's service tickets and for workflow reports. Tickets go
 * through `platform`, workflow reports through a service of their own.
 */
import { platform, type Reply, type ReplyState, workflowReports } from "../requests/endpoint";
import type { ServiceDetails, ServiceTicket, WorkflowReport } from "../records";

export const servicesList = platform
  .get("/customers/{customer_id}/services/list")
  .replies<Reply<{ data: ServiceTicket[] }>>();
export const createService = platform.post("/customers/{customer_id}/services/add").replies<ReplyState>();
export const serviceDetails = platform
  .get("/customers/{customer_id}/services/{service_id}/details")
  .replies<Reply<ServiceDetails>>();
export const updateService = platform
  .post("/customers/{customer_id}/services/{service_id}/edit")
  .replies<ReplyState>();

/**
 * The segment says customers, but the placeholder is `client_id`, unlike the `customer_id` of the
 * ticket paths above.
 */
const reports = "/customers/{client_id}/workflow-reports" as const;

export const workflowReportsList = workflowReports
  .get(`${reports}/list`)
  .replies<Reply<{ workflows: WorkflowReport[] }>>();
export const addWorkflowReport = workflowReports.post(`${reports}/add`).replies<ReplyState>();
export const workflowReport = workflowReports
  .get(`${reports}/{id}`)
  .replies<Reply<{ data: WorkflowReport }>>();
/**
 * Same path as reading one report; only the verb tells them apart, with no "edit" at the end.
 */
export const updateWorkflowReport = workflowReports.put(`${reports}/{id}`).replies<ReplyState>();
