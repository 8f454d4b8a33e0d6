import type { ClientApplication, Id, Ids, VendorApplication } from "../requests/endpoint";
import * as paths from "../paths/rental";
import type { RentalOrderWrite, RentalPeriod, RunhourRecord } from "../records";
import { wholeOrders } from "../records/whole-lists";
import { chosen, type QueryValues, send, unread } from "../requests/send";

type ClientOrder = ClientApplication & Ids<"order_id">;
type VendorOrder = VendorApplication & Ids<"order_id">;

/** Filters that are left open are missing, 0 or "". */
export const getVendorRentalOrders = (
  ids: VendorApplication,
  {
    page_no,
    results_per_page,
    client_id,
    rental_status,
    ...more
  }: QueryValues & { page_no: number; results_per_page: number; client_id?: Id; rental_status?: string },
) =>
  send(paths.vendorRentalOrders, ids, {
    query: {
      page_no,
      results_per_page,
      client_id: chosen(client_id),
      rental_status: chosen(rental_status),
      ...more,
    },
  }).then(unread(wholeOrders));

export const getClientRentalOrders = (
  ids: ClientApplication,
  { page_no, results_per_page }: { page_no: number; results_per_page: number },
) => send(paths.clientRentalOrders, ids, { query: { page_no, results_per_page } }).then(unread(wholeOrders));

/** The client is the text "undefined" when the order brings a new customer. */
export const addRentalOrder = (ids: VendorApplication & Ids<"client_id">, order: RentalOrderWrite) =>
  send(paths.addRentalOrder, ids, { body: order });

export const updateRentalOrder = (ids: VendorOrder & Ids<"client_id">, changes: RentalOrderWrite) =>
  send(paths.updateRentalOrder, ids, { body: changes });

export const deleteRentalOrder = (ids: VendorOrder) => send(paths.deleteRentalOrder, ids);
export const getRentalOrderNotes = (ids: VendorOrder) => send(paths.rentalOrderNotes, ids);

/** Bookings of one asset by the hour. */
export const getRentalOrderTrend = (
  vendor_id: Id,
  { start_time, end_time, thing_id }: { start_time: number; end_time: number; thing_id: Id },
) => send(paths.rentalOrderTrend, { vendor_id }, { query: { start_time, end_time, thing_id } });

export const addOrderFeedback = (
  ids: ClientOrder,
  body: { feedback: { rating?: number; message?: string } },
) => send(paths.addOrderFeedback, ids, { body });

export const getOrderFeedbacks = (ids: ClientOrder) => send(paths.orderFeedbacks, ids);

export const getAvailableRentalAssets = (
  ids: VendorApplication,
  { from_time, upto_time, ...more }: QueryValues & { from_time: number; upto_time?: number },
) => send(paths.availableRentalAssets, ids, { query: { from_time, upto_time: chosen(upto_time), ...more } });

type RentedThing = Ids<"client_id" | "thing_id">;

export const getOrderRunhourReadings = (ids: RentedThing, { order_id }: { order_id: Id }) =>
  send(paths.orderRunhourReadings, ids, { query: { order_id } });

export const addRunhourReading = (ids: RentedThing, reading: RunhourRecord) =>
  send(paths.addRunhourReading, ids, { body: reading });

export const editRunhourReading = (ids: RentedThing, reading: RunhourRecord) =>
  send(paths.editRunhourReading, ids, { body: reading });

export const getStoreItemGroups = (vendor_id: Id) => send(paths.storeItemGroups, { vendor_id });

/** What renting one thing of an item group would cost. */
export const calculateRentalBill = ({ id, start_time, end_time }: RentalPeriod) =>
  send(paths.rentalBill, { group_id: id }, { query: { start_time, end_time } });

export const addStoreBooking = (period: RentalPeriod) => send(paths.addStoreBooking, {}, { body: period });

/** The bookings of the signed-in rider. */
export const getStoreBookings = () => send(paths.storeBookings, {});

export const initiatePayment = (body: { purpose: "RENTAL_ORDER"; entity_id: number }) =>
  send(paths.initiatePayment, {}, { body });

/** The gateway's own order id and its unchanged reply. */
export const verifyPayment = (body: { order_id?: string; payment_data: unknown }) =>
  send(paths.verifyPayment, {}, { body });
