/*
 * Describes the requests around renting: orders with their notes and feedback, free assets,
 * run-hour readings, the store, payments and inventories. Orders are reached from the vendor's
 * side or the client's, and the path start decides which. Store, payment and inventory paths stand
 * apart from both, without an application.
 */
import { platform, type Reply, type ReplyState } from "../requests/endpoint";
import type {
  InventoryChange,
  InventoryItem,
  ItemGroup,
  OrderFeedback,
  OrderNote,
  OrderRunhourReadings,
  PaymentInitiation,
  RentalAssets,
  RentalBillQuote,
  RentalOrders,
  StoreBooking,
} from "../records";

/**
 * The vendor's side. Changing an order adds the client to this start, while deleting one does not.
 */
const vendor = "/vendors/{vendor_id}/applications/{application_id}" as const;
/**
 * The client's side, with `client_id` in place of `vendor_id`; it serves the client's own list and
 * the feedback.
 */
const client = "/clients/{client_id}/applications/{application_id}" as const;
/**
 * `data` is a single `RentalOrders` object and not an array, the same for vendor and client.
 */
type OrdersReply = Reply<{ data: RentalOrders }>;

export const vendorRentalOrders = platform.get(`${vendor}/rental-orders/list`).replies<OrdersReply>();
export const clientRentalOrders = platform.get(`${client}/rental-orders/list`).replies<OrdersReply>();
/** The client is "undefined" when the order brings a new customer. */
export const addRentalOrder = platform
  .post(`${vendor}/clients/{client_id}/rental-orders/add`)
  .replies<ReplyState>();
/**
 * Takes four ids: vendor, application, client and order.
 */
export const updateRentalOrder = platform
  .post(`${vendor}/clients/{client_id}/rental-orders/{order_id}/edit`)
  .replies<ReplyState>();
export const deleteRentalOrder = platform
  .post(`${vendor}/rental-orders/{order_id}/delete`)
  .replies<ReplyState>();
export const rentalOrderNotes = platform
  .get(`${vendor}/rental-orders/{order_id}/notes/list`)
  .replies<Reply<{ notes: OrderNote[] }>>();
/**
 * Counts over time for the whole vendor, as the path has no application.
 */
export const rentalOrderTrend = platform
  .get("/vendors/{vendor_id}/rental-orders/trend")
  .replies<Reply<{ trend: { time: number; count: number }[] }>>();
export const addOrderFeedback = platform
  .post(`${client}/rental-orders/{order_id}/feedbacks/add`)
  .replies<ReplyState>();
export const orderFeedbacks = platform
  .get(`${client}/rental-orders/{order_id}/feedbacks/list`)
  .replies<Reply<{ feedbacks: OrderFeedback[] }>>();

/** Things, or with "type=group" item groups, that are free for the whole window. */
export const availableRentalAssets = platform
  .get(`${vendor}/rental-assets/available`)
  .replies<Reply<RentalAssets>>();

/**
 * Readings belong to a thing of a client, and no order stands in the path.
 */
const readings = "/clients/{client_id}/things/{thing_id}/runhour-readings" as const;
export const orderRunhourReadings = platform.get(`${readings}/list`).replies<Reply<OrderRunhourReadings>>();
export const addRunhourReading = platform.post(`${readings}/add`).replies<ReplyState>();
/**
 * The path has no id of a reading, so it is the same for all readings of a thing.
 */
export const editRunhourReading = platform.post(`${readings}/edit`).replies<ReplyState>();

export const storeItemGroups = platform
  .get("/vendors/{vendor_id}/store/item-groups/list")
  .replies<Reply<{ groups: ItemGroup[] }>>();
/**
 * A quote for one item group, addressed without a vendor.
 */
export const rentalBill = platform
  .get("/store/item-groups/{group_id}/bill")
  .replies<Reply<RentalBillQuote>>();
export const storeBookings = platform
  .get("/store/bookings/list")
  .replies<Reply<{ orders: StoreBooking[] }>>();
/**
 * The reply names the new booking as `order_id`, and the bookings above come under `orders`.
 */
export const addStoreBooking = platform.post("/store/bookings/add").replies<Reply<{ order_id: number }>>();

export const initiatePayment = platform
  .post("/payments/initiate")
  .replies<Reply<{ data: PaymentInitiation }>>();
/**
 * `payment_status` is typed as a plain string, so the compiler will not catch a misspelt status in
 * a comparison.
 */
export const verifyPayment = platform.post("/payments/verify").replies<Reply<{ payment_status: string }>>();

/**
 * Inventories hang on a customer, so the placeholder is `customer_id`, not `client_id`.
 */
const inventory = "/customers/{customer_id}/inventories" as const;
export const inventoryList = platform.get(`${inventory}/list`).replies<Reply<{ data: InventoryItem[] }>>();
export const addInventoryItem = platform.post(`${inventory}/add`).replies<ReplyState>();
export const editInventoryItem = platform.post(`${inventory}/{item_id}/edit`).replies<ReplyState>();
/**
 * Stock has a path separate from `edit`, though both name the same item.
 */
export const adjustInventoryStock = platform.post(`${inventory}/{item_id}/adjust`).replies<ReplyState>();
export const deleteInventoryItem = platform.post(`${inventory}/{item_id}/delete`).replies<ReplyState>();
export const inventoryChangeLogs = platform
  .get(`${inventory}/changelogs`)
  .replies<Reply<{ data: InventoryChange[]; total_count: number }>>();
