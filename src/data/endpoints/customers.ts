import type { Id, Ids } from "../requests/endpoint";
import * as paths from "../paths/customers";
import type { CustomerRecord, DocumentsReview } from "../records";
import {
  wholeApplications,
  wholeCustomerInfo,
  wholeCustomers,
  wholePlatformDashboard,
} from "../records/whole-lists";
import { chosen, type QueryValues, send, toEdit, unread } from "../requests/send";

/** Client 1 and "all" stand for the whole platform. */
export const getClientCustomersList = (client_id: Id, query?: QueryValues) =>
  send(paths.clientCustomersList, { client_id }, { query }).then(unread(wholeCustomers));

export const getCustomersSummary = (client_id: Id) => send(paths.customersSummary, { client_id });
export const getCustomerInfo = (customer_id: Id) =>
  send(paths.customerInfo, { customer_id }).then(unread(wholeCustomerInfo)).then(unread(toEdit));

/** A list of records adds several customers at once. */
export const createCustomer = (customer: CustomerRecord | CustomerRecord[]) =>
  send(paths.createCustomer, {}, { body: customer });

export const editCustomer = (customer_id: Id, customer: CustomerRecord) =>
  send(paths.editCustomer, { customer_id }, { body: customer });

export const removeCustomer = (customer_id: Id) => send(paths.removeCustomer, { customer_id });
export const deactivateCustomer = (customer_id: Id) => send(paths.deactivateCustomer, { customer_id });
export const archiveCustomer = (customer_id: Id) => send(paths.archiveCustomer, { customer_id });
export const reactivateCustomer = (customer_id: Id) => send(paths.reactivateCustomer, { customer_id });

export const mergeCustomers = (
  vendor_id: Id,
  body: { primary_customer_id: number; customer_ids: number[] },
) => send(paths.mergeCustomers, { vendor_id }, { body });

export const getCustomerGroupDetails = (group_id: Id) => send(paths.customerGroupDetails, { group_id });
export const deleteCustomerGroup = (group_id: Id) => send(paths.deleteCustomerGroup, { group_id });

export const getAllApplications = () => send(paths.allApplications, {}).then(unread(wholeApplications));

/** Customers of the accounting service. */
export const getZohoCustomersList = () => send(paths.zohoCustomersList, {});

export const getPlatformDashboardData = (client_id: Id, query?: QueryValues) =>
  send(paths.platformDashboardData, { client_id }, { query }).then(unread(wholePlatformDashboard));

export const getMonthlyDataCount = (client_id: Id) => send(paths.monthlyDataCount, { client_id });

export const getPlatformStatistics = () => send(paths.platformStatistics, {});

export type ChangeLogScope =
  | "display_message_application"
  | "display_message_kelvrax"
  | "display_message_customers";

const joined = (ids: Id | Id[] | undefined) => (Array.isArray(ids) ? ids.join(",") : ids);

/** The recent changes, or those of a window, a page at a time; 0 and "" leave a filter open. */
export const getChangeLogs = (
  client_id: Id,
  query: {
    message_key: ChangeLogScope;
    platform: boolean;
    from_time?: number;
    upto_time?: number;
    page_no?: number;
    results_per_page?: number;
    user_id?: Id | Id[];
    application_id?: Id | Id[];
    entity?: string | string[];
  },
) =>
  send(
    paths.changeLogs,
    { client_id },
    {
      query: {
        message_key: query.message_key,
        platform: chosen(query.platform),
        from_time: query.from_time,
        upto_time: query.upto_time,
        page_no: query.page_no,
        results_per_page: query.results_per_page,
        user_id: chosen(joined(query.user_id)),
        application_id: chosen(joined(query.application_id)),
        entity: chosen(joined(query.entity)),
      },
    },
  );

/** Without a customer the invoices of the signed-in one. */
export const getInvoicesList = (customer_id?: Id) => send(paths.invoicesList, {}, { query: { customer_id } });

export const updateReportsConfiguration = (client_id: Id, body: { reports: Record<string, unknown> }) =>
  send(paths.updateReportsConfiguration, { client_id }, { body });

export const updateUserDocuments = (
  ids: Ids<"vendor_id" | "client_id" | "user_id">,
  review: DocumentsReview,
) => send(paths.updateUserDocuments, ids, { body: review });
