import { compact } from "es-toolkit";
import { decimals } from "@/data/days/texts";
import { listOf, numberOf } from "@/data/lenient";
import { ThingCategoryId, type RentalBillQuote, type RentalOrder, type SiteLocation } from "@/data/records";
import { formatDuration, formatTime } from "@/data/time";
import { formatRideDuration } from "../../ride/quote";
import { assigneeText, type People } from "../people";
import {
  categoryConfigOf,
  createStrData,
  formatAmount,
  isOrderActive,
  orderZone,
  toDisplayText,
  type RentalCategoryConfig,
  type Vendor,
} from "../rules";
import { purposeText, type HeaderData } from "./header";

/** Plain texts, which screen and file both show. */
export interface Figure {
  name: string;
  value: string;
  /** A quiet second line. */
  note?: string;
  /** The screen leads there on the map. */
  position?: SiteLocation;
}

/** An order with all that its figures are made of. */
export interface ShownOrder {
  order: RentalOrder;
  vendor: Vendor;
  people: People;
  currency: string;
  /** Of a store order, where the platform gave one. */
  billDetails?: RentalBillQuote;
}

export const categoryOf = ({ category_id }: RentalOrder) =>
  categoryConfigOf(category_id || ThingCategoryId.electricalMachine);

/** A plain 0 for nothing. */
export const totalText = (value: unknown) => (numberOf(value) === 0 ? "0" : decimals(value));

/** A consumption as its category is read: run hours as "HH:MM". */
export function convertSectoHHMM(value: unknown, category: RentalCategoryConfig, factor = category.factor) {
  const amount = numberOf(value) * factor;
  return category.formatted_unit === "HH:MM" && amount >= 0
    ? formatDuration(Math.round(amount * 3600))
    : decimals(amount);
}

export const consumptionName = ({ param_name, formatted_unit }: RentalCategoryConfig) =>
  `${toDisplayText(param_name)} (${formatted_unit})`;

export const DAY_PATTERN = "DD MMM YYYY";
const MINUTE_PATTERN = "DD MMM YYYY, HH:mm";

export const timeText = (time: number | undefined, pattern = MINUTE_PATTERN) =>
  time ? formatTime(time, pattern) : "-";

/** A day of an order, as the partner counts them. */
export const orderDayText = (time: number | undefined) =>
  time ? formatTime(time, DAY_PATTERN, orderZone()) : "-";

function dates({ order, vendor }: ShownOrder): Figure[] {
  const textOf = vendor.isRentalStore ? timeText : orderDayText;
  const isOpen = order.order_type === "open" && isOrderActive(order.rent_status);
  return [
    { name: "Start Date", value: textOf(order.start_date) },
    { name: "End Date", value: isOpen ? "NA (Open order)" : textOf(order.end_date) },
  ];
}

function billLabel({ order, vendor, currency }: ShownOrder): string {
  if (order.rent_status === "completed" || vendor.isRentalStore) return `Total Bill (${currency})`;
  return order.order_type === "open"
    ? `Total Bill till now (${currency})`
    : `Expected Total Bill (${currency})`;
}

/** On one line, with its product in brackets. */
function assetText({ assets }: RentalOrder): string {
  const [asset] = listOf(assets);
  return asset ? `${asset.thing_name || "NA"}${asset.group_name ? ` (${asset.group_name})` : ""}` : "";
}

function driveFigures({ order, people }: ShownOrder) {
  const { location = {}, rent_status } = order;
  const position = location?.lat && location.long ? location : undefined;
  return {
    actualStart: { name: "Actual start date & time", value: timeText(order.actual_start_time) },
    assignee: { name: "Assigned To", value: assigneeText(order, people.salesExecutiveList) },
    address: { name: "Address", value: location?.address || (position ? "" : "-"), position },
    end: rent_status === "completed" && { name: "End Date", value: timeText(order.end_date) },
  };
}

/** A ride that is over costs what was billed: closing it early moves its end, and with that the quote. */
function ridePrice({ order, billDetails: quote }: ShownOrder) {
  if (isOrderActive(order.rent_status)) return { total: quote?.grand_total_bill, gst: quote?.gst };
  const isSame = Math.abs(numberOf(quote?.grand_total_bill) - numberOf(order.bill)) < 1;
  return { total: order.bill, gst: isSame ? quote?.gst : undefined };
}

export function createKpiData(shown: ShownOrder): Figure[] {
  const { order, vendor, billDetails: quote } = shown;
  if (vendor.isRentalStore) {
    const { total, gst } = ridePrice(shown);
    return [
      ...dates(shown),
      { name: "Total Duration", value: formatRideDuration(quote?.total_hour) },
      { name: "Hourly Rate", value: formatAmount(quote?.hourly_rate, "Rs") },
      { name: `GST(${formatAmount(quote?.gst_percentage, "", "%")})`, value: formatAmount(gst, "Rs") },
      { name: billLabel(shown), value: formatAmount(total, "Rs") },
    ];
  }
  if (vendor.isTestDrive) {
    const { actualStart, assignee, address, end } = driveFigures(shown);
    const [asset] = listOf(order.assets);
    return compact([
      { name: "Start Date", value: timeText(order.start_date) },
      actualStart,
      assignee,
      { name: "Asset", value: asset?.thing_name || "NA", note: asset?.group_name },
      address,
      end,
    ]);
  }
  const category = categoryOf(order);
  const { summary, thing_wise_breakup } = order.order_data ?? {};
  const things = listOf(thing_wise_breakup);
  const fuel = {
    name: "Total Fuel Consumed (L)",
    value: totalText(summary?.total_fuel_consumption),
    // Their hours are entered by hand, and their fuel isn't.
    note: things.every(hasDevice) ? undefined : "(without Non-IoT)",
  };
  return compact([
    ...dates(shown),
    {
      name: `Total ${consumptionName(category)}`,
      value: convertSectoHHMM(summary?.total_consumption, category),
    },
    category.fuel_consumption && things.some(hasDevice) && fuel,
    { name: billLabel(shown), value: totalText(summary?.total_bill) },
  ]);
}

export const hasDevice = ({ is_iot_enabled }: { is_iot_enabled?: number }) => Boolean(Number(is_iot_enabled));

/** What a phone lists of an order; the prices of others follow it. */
export function createMobileInfoData(shown: ShownOrder, header: HeaderData): Figure[] {
  const { order, vendor, currency } = shown;
  const asset = { name: "Asset", value: assetText(order) };
  if (vendor.isTestDrive) {
    const { actualStart, assignee, address, end } = driveFigures(shown);
    return compact([
      { name: "Enquiry No", value: header.order_id || "-" },
      { name: "Date and Time", value: timeText(order.start_date) },
      actualStart,
      end,
      { name: "Type", value: purposeText(order.type) },
      assignee,
      asset,
      address,
    ]);
  }
  const common = [
    { name: "Order ID", value: header.order_id || "-" },
    { name: "Order Type", value: header.order_type },
    ...dates(shown),
  ];
  if (vendor.isRentalStore) {
    const count = order.asset_count ? String(order.asset_count).padStart(2, "0") : "0";
    return [...common, { name: "Total Asset on Rent", value: count }, asset];
  }
  const { cycle, strData } = createStrData(order, currency, categoryOf(order));
  return [
    ...common,
    { name: "Billing Cycle", value: cycle },
    { name: "Billing Structure", value: strData || "-" },
  ];
}
