/*
 * Describes the requests for customers, their groups and invoices, and for the figures of the
 * platform as a whole. Most go to the `platform` service, while the statistics and the change logs
 * have services of their own. The type given to `replies` exists only at compile time, so it has
 * to be kept in step with the server by hand.
 */
import { changeLog, platform, statistics, type Reply, type ReplyState } from "../requests/endpoint";
import type {
  ApplicationCatalogue,
  ChangeLogEntry,
  CustomerInfo,
  CustomersReply,
  Invoice,
  MonthlyDataCount,
  PlatformDashboardData,
  PlatformStatistics,
  SignInReplyState,
} from "../records";

/** Client 1 and "all" stand for the whole platform. */
export const clientCustomersList = platform
  .get("/clients/{client_id}/customers/list")
  .replies<CustomersReply>();
export const customersSummary = platform
  .get("/clients/{client_id}/customers/summary")
  .replies<Reply<{ summary: { active_customers: number } }>>();

/**
 * The reply brings the id of the new customer, which the paths below take as `customer_id`.
 */
export const createCustomer = platform.post("/customers/add").replies<Reply<{ new_customer_id: number }>>();
/**
 * `CustomerInfo` stands here without the `Reply` wrapper that most reads in this group of paths
 * have, so that type itself has to describe the full answer.
 */
export const customerInfo = platform.get("/customers/{customer_id}/details").replies<CustomerInfo>();
export const editCustomer = platform.post("/customers/{customer_id}/edit").replies<ReplyState>();
export const removeCustomer = platform.post("/customers/{customer_id}/delete").replies<ReplyState>();
export const deactivateCustomer = platform.post("/customers/{customer_id}/deactivate").replies<ReplyState>();
export const archiveCustomer = platform.post("/customers/{customer_id}/archive").replies<ReplyState>();
export const reactivateCustomer = platform.post("/customers/{customer_id}/reactivate").replies<ReplyState>();
/**
 * Runs under the vendor, and the path names none of the customers to be merged.
 */
export const mergeCustomers = platform.post("/vendors/{vendor_id}/customers/merge").replies<ReplyState>();

export const customerGroupDetails = platform
  .get("/customer-groups/{group_id}/details")
  .replies<Reply<{ name: string }>>();
export const deleteCustomerGroup = platform.post("/customer-groups/{group_id}/delete").replies<ReplyState>();

export const allApplications = platform.get("/applications/list").replies<Reply<ApplicationCatalogue>>();
/**
 * An id may be a string or a number, so a strict comparison of 7 with "7" fails unless both are
 * converted first.
 */
export const zohoCustomersList = platform
  .get("/zoho-customers/list")
  .replies<Reply<{ zoho_customers: { id: string | number; name: string }[] }>>();

export const platformDashboardData = platform
  .get("/clients/{client_id}/dashboard")
  .replies<Reply<PlatformDashboardData>>();
export const monthlyDataCount = platform
  .get("/clients/{client_id}/monthly-data-count")
  .replies<Reply<MonthlyDataCount>>();

/**
 * The customer is fixed as 1 in the path, so there is no placeholder to fill.
 */
export const platformStatistics = statistics
  .get("/customers/1/statistics")
  .replies<Reply<PlatformStatistics>>();

/** The base of this service ends with the path's first "/". */
export const changeLogs = changeLog
  .get("clients/{client_id}/change-logs/list")
  .replies<Reply<{ change_log_data: ChangeLogEntry[]; total_count: number }>>();

/** With the query key customer_id for the invoices of one customer. */
export const invoicesList = platform.get("/invoices/list").replies<Reply<{ invoices: Invoice[] }>>();

export const updateReportsConfiguration = platform
  .post("/clients/{client_id}/reports/configuration/edit")
  .replies<ReplyState>();
/**
 * The reply has the members of both states, so a caller can treat it as either one.
 */
export const updateUserDocuments = platform
  .post("/vendors/{vendor_id}/clients/{client_id}/users/{user_id}/documents/edit")
  .replies<ReplyState & SignInReplyState>();
