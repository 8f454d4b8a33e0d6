import { getCustomerInfo } from "@/data/endpoints/customers";
import { getVendorRentalOrders } from "@/data/endpoints/rental";
import { listOf } from "@/data/lenient";
import type { RentalOrder, RentalOrders } from "@/data/records";
import { outcomeOf, replyIn, replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { chosen } from "@/data/requests/send";
import { type ChosenPeriod, rangeNow } from "@/data/time";
import { usualRanges } from "@/kit/filters/items";
import {
  inOrderZone,
  orderIdsOf,
  type Paging,
  setCurrency,
  setOrderZone,
  type StatusFilter,
  type Vendor,
} from "./rules";
import { withSampleOrder } from "./rules/sample-order";

export interface OrderFilters {
  status?: StatusFilter;
  customer?: number;
  assigned_to?: number;
  range?: ChosenPeriod;
  search?: string;
  order_id?: number;
  /** With the customers' users; by default where orders go by the hour. */
  user_details?: boolean;
}

/** The arguments of `getVendorRentalOrders`. */
export function getRentalApiParams(vendor: Vendor, { page, pageSize }: Paging, filters: OrderFilters) {
  const { status, customer, assigned_to, range, search, order_id } = filters;
  const [from_time, upto_time] = rangeNow(range, usualRanges)?.map(inOrderZone) ?? [];
  const isByStart = vendor.isTestDrive && status === "upcoming_delayed";
  const query = {
    page_no: page,
    results_per_page: pageSize,
    client_id: customer,
    rental_status: status === "all" ? undefined : status,
    order_id,
    user_details: chosen(filters.user_details ?? vendor.rentalConfig.isTimed),
    search_query: chosen(search),
    ...(isByStart && { ORDER_KEY: "start_date", ORDER_BY: "ASC" }),
    assigned_to: vendor.isTestDrive ? assigned_to : undefined,
    from_time,
    upto_time,
  };
  return [orderIdsOf(vendor), query] as const;
}

/** One page of orders as the platform has them. Rejects when there is none to be had. */
export async function askOrders(vendor: Vendor, paging: Paging, filters: OrderFilters = {}) {
  const reply = await replyOf(getVendorRentalOrders(...getRentalApiParams(vendor, paging, filters)));
  // An open order's "0" is no end either.
  const orders = listOf(reply.data?.orders).map((order) => ({
    ...order,
    end_date: Number(order.end_date) || 0,
  }));
  return { ...reply.data, orders };
}

/**
 * Whose days and whose money the orders are in. Who may not ask for it has the user's own zone, as for orders
 * by the hour. Rejects without an answer.
 */
export async function loadPartner({ vendor_id, rentalConfig }: Vendor) {
  const info = rentalConfig.kpi.bill ? await outcomeOf(getCustomerInfo(vendor_id)) : undefined;
  if (info?.kind === "failed") throw new RequestFailure("failed", info.message);
  const { client_time_zone, client_currency } = replyIn(info) ?? {};
  setOrderZone(rentalConfig.isTimed ? undefined : client_time_zone);
  setCurrency(client_currency);
}

/** The same for the screen. */
export async function fetchOrders(
  vendor: Vendor,
  paging: Paging,
  filters?: OrderFilters,
): Promise<RentalOrders> {
  const list = await askOrders(vendor, paging, filters);
  return { ...list, orders: withSampleOrder(list.orders, vendor.vendor_id) };
}

export const findOrder = (list: RentalOrders | undefined, order_id: number): RentalOrder | undefined =>
  list?.orders.find((order) => Number(order.order_id) === order_id);
