import type { Id } from "../requests/endpoint";
import * as paths from "../paths/services";
import type { NewWorkflowReport, ServiceChanges, WorkflowChange } from "../records";
import { asQuery, send } from "../requests/send";

/** The query comes without its "?", such as "type=maintenance". */
export const getServicesList = (customer_id: Id, query: string) =>
  send(paths.servicesList, { customer_id }, { query: asQuery(query) });

export const getServiceDetails = (of: { customer_id: Id; service_id: Id }) => send(paths.serviceDetails, of);

export const createService = (
  of: { customer_id: Id },
  body: { entity_id: number; data: Record<string, unknown>; type?: string; priority?: string },
) => send(paths.createService, of, { body });

export const updateService = (of: { customer_id: Id; service_id: Id }, changes: ServiceChanges) =>
  send(paths.updateService, of, { body: changes });

export const getWorkflowReports = (client_id: Id) => send(paths.workflowReportsList, { client_id });

export const addWorkflowReport = (client_id: Id, body: NewWorkflowReport) =>
  send(paths.addWorkflowReport, { client_id }, { body });

export const getWorkflowReport = (client_id: Id, id: Id) => send(paths.workflowReport, { client_id, id });

export const updateWorkflowReport = (client_id: Id, id: Id, body: WorkflowChange) =>
  send(paths.updateWorkflowReport, { client_id, id }, { body });
