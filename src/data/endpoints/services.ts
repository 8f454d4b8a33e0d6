import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/services";
import type { NewWorkflowReport, ServiceChanges, WorkflowChange } from "../records";
import { type QueryValues, send } from "../requests/send";

export const getServicesList = (customer_id: Id, query: QueryValues & { type: string }) =>
  send(paths.servicesList, { customer_id }, { query });

export const getServiceDetails = (ids: Ids<"customer_id" | "service_id">) => send(paths.serviceDetails, ids);

export const createService = (
  customer_id: Id,
  body: { entity_id: number; data: Record<string, unknown>; type?: string; priority?: string },
) => send(paths.createService, { customer_id }, { body });

export const updateService = (ids: Ids<"customer_id" | "service_id">, changes: ServiceChanges) =>
  send(paths.updateService, ids, { body: changes });

export const getWorkflowReports = (client_id: Id) => send(paths.workflowReportsList, { client_id });

export const addWorkflowReport = (client_id: Id, body: NewWorkflowReport) =>
  send(paths.addWorkflowReport, { client_id }, { body });

export const getWorkflowReport = (ids: Ids<"client_id" | "id">) => send(paths.workflowReport, ids);

export const updateWorkflowReport = (ids: Ids<"client_id" | "id">, body: WorkflowChange) =>
  send(paths.updateWorkflowReport, ids, { body });
