import type { Id } from "../requests/endpoint";
import * as paths from "../paths/services";
import type { ServiceChanges } from "../records";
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
