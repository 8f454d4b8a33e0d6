import type { PlatformDay } from "../time";
import type { DocumentPictures, DocumentReview } from "./session";

export type RentStatus =
  | "approval_pending"
  | "customer_approved"
  | "upcoming"
  | "delayed"
  | "ongoing"
  | "completed"
  | "cancelled";

export type BillingCycle = "one_time" | "weekly" | "15_days" | "monthly" | "quarterly";

/** The agreed prices; 0 for a part that is not agreed. */
export interface BillingStructure {
  one_time?: number;
  fixed?: number;
  variable?: {
    /** Per thing and cycle, in the unit that the customer sees. */
    consumption_limit?: number;
    consumption_price?: number;
    extra_consumption_rate?: number;
  };
}

/** One cycle of a bill; the platform has computed it, pages only show it. */
export interface BillingCycleBreakup {
  cycle_start: number;
  cycle_end: number;
  total_consumption?: number;
  consumption_limit?: number;
  extra_consumption?: number;
  consumption_price?: number;
  fixed_bill?: number;
  extra_bill?: number;
  total_bill?: number;
  total_fuel_consumption?: number;
}

export interface ThingBillBreakup {
  thing_id: number;
  thing_name?: string;
  /** 0 for a thing whose run hours are entered by hand. */
  is_iot_enabled?: number;
  total_consumption?: number;
  total_fuel_consumption?: number;
  total_bill?: number;
  bill?: number;
  thing_billing_cycle_wise_breakup?: BillingCycleBreakup[];
}

export interface OrderedThing {
  id: number;
  thing_name?: string;
  start_time?: number;
  end_time?: number;
}

/** The product given to an order and the thing that was assigned of it. */
export interface OrderAsset {
  thing_id?: number;
  thing_name?: string;
  group_id?: number;
  group_name?: string;
}

export interface OrderedItem {
  id: number;
  name?: string;
  quantity?: number;
  unit?: string;
}

export interface SiteLocation {
  address?: string;
  lat?: number;
  long?: number;
}

export type ReviewedDocument = DocumentPictures & { verified?: DocumentReview };

export interface OrderDocuments {
  aadhar?: ReviewedDocument;
  driving_licence?: ReviewedDocument;
  document_remarks?: string;
}

/** A user of the order's customer; of a store order the first one is the rider. */
export interface OrderUser {
  id?: number;
  is_approved?: boolean | number;
  documents?: OrderDocuments;
}

export type OrderType = "open" | "closed";
export type OrderPurpose = "test_drive" | "internal_transfer";

export interface RentalOrder {
  order_id: number;
  /** The order's id as the vendor knows it. */
  custom_order_id?: string;
  customer_id?: number;
  customer_name?: string;
  category_id?: number;
  start_date?: number;
  /** 0 or missing for an open order that is not closed yet. */
  end_date?: number;
  actual_start_time?: number;
  order_type?: OrderType;
  purpose?: OrderPurpose;
  type?: string;
  billing_cycle?: BillingCycle;
  billing_type?: string;
  billing_structure?: BillingStructure;
  rent_status?: RentStatus;
  asset_count?: number;
  bill?: number;
  things?: OrderedThing[];
  assets?: OrderAsset[];
  inventory_items?: OrderedItem[];
  order_data?: {
    summary?: {
      total_consumption?: number;
      total_fuel_consumption?: number;
      total_bill?: number;
      runhour?: number;
      fuel_consumption?: number;
    };
    thing_wise_breakup?: ThingBillBreakup[];
    billing_cycle_wise_breakup?: BillingCycleBreakup[];
  };
  /** 0 for nobody. */
  assigned_to?: number;
  assigned_on?: number;
  created_by?: number;
  update_by?: number;
  update_time?: number;
  location?: SiteLocation;
  /** Comes only when the list is asked for with the users' details. */
  user_list?: OrderUser[];
  /** The renter's own view of the order. */
  dashboard_link?: string;
}

export type OrderSummary = Partial<
  Record<
    | RentStatus
    | "total_orders"
    | "this_month_order"
    | "last_month_order"
    | "total_bill_till_now"
    | "this_month_income"
    | "last_month_income",
    number
  >
>;

export interface RentalOrders {
  orders: RentalOrder[];
  total_order_count?: number;
  summary?: OrderSummary;
  bill_trend?: { month: PlatformDay; bill: number; order_count: number }[];
}

/** What adding and changing an order send; each page sends the fields that it changes. */
export interface RentalOrderWrite {
  order_purpose?: OrderPurpose;
  custom_order_id?: string;
  customer_name?: string;
  mobile_no?: string;
  order_type?: OrderType;
  start_date?: number;
  end_date?: number;
  things?: number[];
  thing_groups?: number[];
  inventory_items?: OrderedItem[];
  billing_cycle?: BillingCycle;
  billing_structure?: BillingStructure;
  payment_received?: boolean;
  assigned_to?: number;
  location?: SiteLocation | { order_start: SiteLocation } | { order_end: SiteLocation };
  notes?: string;
  rental_status?: "started" | "completed" | "cancelled" | "customer_approved";
  otp?: string;
}

export interface RentalAssets {
  things: { id: number; name: string; category_id?: number; group_id?: number; group_name?: string }[];
  groups: ItemGroup[];
}

/** Like things of which a customer rents any one. */
export interface ItemGroup {
  id: number;
  name: string;
  /** Addresses of pictures. */
  images?: string[];
}

export interface RunhourReading {
  id: number;
  time: number;
  runhour_reading?: number;
  total_runhour?: number;
}

export interface RunhourCycle {
  cycle_start: number;
  /** Missing for the running cycle. */
  cycle_end?: number;
  total_runhour?: number;
  start_reading?: number;
  end_reading?: number;
  runhour_readings?: RunhourReading[];
}

export interface OrderRunhourReadings {
  /** 0 is a reading, too. */
  start_runhour: number;
  start_default_runhour: number;
  start_runhour_id: number;
  billing_cycle: RunhourCycle[];
}

export interface RunhourRecord {
  /** Only when a reading is changed. */
  id?: number;
  time: number;
  data: { rnhr: number };
  is_start?: boolean;
  order_id: number;
}

export interface OrderFeedback {
  feedback: { rating?: number; message?: string };
  added_by?: number;
  added_at?: number;
}

export interface OrderNote {
  note: string;
  added_by?: number;
  added_at?: number;
}

export interface RentalBillQuote {
  hourly_rate: number;
  total_hour: number | string;
  total_bill: number;
  gst_percentage: number;
  gst: number;
  grand_total_bill: number;
}

export interface RentalPeriod {
  /** The item group. */
  id: number;
  start_time: number;
  end_time: number;
}

export interface StoreBooking {
  id: number;
  status?: string;
  start_time?: number;
  end_time?: number;
  items?: ItemGroup;
  thing_id?: number;
}

export type { PaymentInitiation } from "@/phone";

export interface InventoryItem {
  id: number;
  name: string;
  unit?: string;
  stock_in_hand?: number;
  stock_on_rent?: number;
}

export interface InventoryChange {
  time: number;
  stock_before_adjust?: number;
  stock_after_adjust?: number;
  comment?: string;
}
