import type { ClientApplication, Id } from "../requests/endpoint";
import * as paths from "../paths/rental";
import type { RentalOrderWrite, RentalPeriod, RunhourRecord } from "../records";
import { wholeOrders } from "../records/whole-lists";
import { chosen, queryOf, send } from "../requests/send";

interface VendorApplication {
  vendor_id: Id;
  application_id: Id;
}
interface ClientOrder extends ClientApplication {
  order_id: Id;
}

/** The extra query brings its own "&". */
export const getVendorRentalOrders = (
  of: VendorApplication & { page: number; pageSize: number; filter_client?: Id; filter_status?: string },
  query = "",
) =>
  send(paths.vendorRentalOrders, of, {
    query:
      queryOf({
        page_no: of.page,
        results_per_page: of.pageSize,
        client_id: chosen(of.filter_client),
        rental_status: chosen(of.filter_status),
      }) + query,
  }).then(wholeOrders);

export const getClientRentalOrders = (of: ClientApplication & { page: number; pageSize: number }) =>
  send(paths.clientRentalOrders, of, {
    query: queryOf({ page_no: of.page, results_per_page: of.pageSize }),
  }).then(wholeOrders);

/** The client is the text "undefined" when the order brings a new customer. */
export const addRentalOrder = (of: VendorApplication & { client_id: Id }, order: RentalOrderWrite) =>
  send(paths.addRentalOrder, of, { body: order });

export const updateRentalOrder = (
  of: VendorApplication & { client_id: Id; order_id: Id },
  changes: RentalOrderWrite,
) => send(paths.updateRentalOrder, of, { body: changes });

export const deleteRentalOrder = (of: VendorApplication & { order_id: Id }) =>
  send(paths.deleteRentalOrder, of);

export const getRentalOrderNotes = (of: VendorApplication & { order_id: Id }) =>
  send(paths.rentalOrderNotes, of);

/** Bookings of one asset by the hour. */
export const getRentalOrderTrend = (
  vendor_id: Id,
  { start_time, end_time, thing_id }: { start_time: number; end_time: number; thing_id: Id },
) => send(paths.rentalOrderTrend, { vendor_id }, { query: queryOf({ start_time, end_time, thing_id }) });

export const addOrderFeedback = (
  of: ClientOrder,
  body: { feedback: { rating?: number; message?: string } },
) => send(paths.addOrderFeedback, of, { body });

const feedbacksOf = (of: ClientOrder) => send(paths.orderFeedbacks, of);
/** Takes the three ids in an object or one after the other. */
export function getOrderFeedbacks(of: ClientOrder): ReturnType<typeof feedbacksOf>;
export function getOrderFeedbacks(
  client_id: Id,
  application_id: Id,
  order_id: Id,
): ReturnType<typeof feedbacksOf>;
export function getOrderFeedbacks(first: ClientOrder | Id, application_id?: Id, order_id?: Id) {
  return feedbacksOf(
    typeof first === "object"
      ? first
      : { client_id: first, application_id: application_id!, order_id: order_id! },
  );
}

/** The extra query, such as "&type=group", brings its own "&". */
export const getAvailableRentalAssets = (
  of: VendorApplication & { from_time: number; upto_time?: number },
  query = "",
) =>
  send(paths.availableRentalAssets, of, {
    query: queryOf({ from_time: of.from_time, upto_time: chosen(of.upto_time) }) + query,
  });

interface ClientThing {
  client_id: Id;
  thing_id: Id;
}

export const getOrderRunhourReadings = (of: ClientThing & { order_id: Id }) =>
  send(paths.orderRunhourReadings, of, { query: queryOf({ order_id: of.order_id }) });

export const addRunhourReading = (of: ClientThing, reading: RunhourRecord) =>
  send(paths.addRunhourReading, of, { body: reading });

export const editRunhourReading = (of: ClientThing, reading: RunhourRecord) =>
  send(paths.editRunhourReading, of, { body: reading });

export const getStoreItemGroups = (vendor_id: Id) => send(paths.storeItemGroups, { vendor_id });

/** What renting one thing of an item group would cost. */
export const calculateRentalBill = ({ id, start_time, end_time }: RentalPeriod) =>
  send(paths.rentalBill, { group_id: id }, { query: queryOf({ start_time, end_time }) });

export const addStoreBooking = (period: RentalPeriod) => send(paths.addStoreBooking, {}, { body: period });

/** The bookings of the signed-in rider. */
export const getStoreBookings = () => send(paths.storeBookings, {});

export const initiatePayment = (body: { purpose: "RENTAL_ORDER"; entity_id: number }) =>
  send(paths.initiatePayment, {}, { body });

/** The gateway's own order id and its unchanged reply. */
export const verifyPayment = (body: { order_id?: string; payment_data: unknown }) =>
  send(paths.verifyPayment, {}, { body });
