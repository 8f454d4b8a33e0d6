import { uniqBy } from "es-toolkit";
import { digitsOf } from "@/data/contacts";
import type { OrderPurpose, RentalOrder } from "@/data/records";
import { inZone, minuteText, startOf, wallClock } from "@/data/time";
import { firstProblem, type Problems } from "@/kit/forms/problems";
import type { ChosenLocation } from "@/kit/maps/LocationPicker";
import type { People } from "../people";
import { accessAvailable, billingStructureOf, type Vendor } from "../rules";
import { itemRowsOf, toOrderItems } from "./items";
import type { Checked } from "./save";
import { assignedThingsOf, type OfferedThing } from "./things";

export interface TestDriveDraft {
  order_purpose: OrderPurpose;
  custom_order_id?: string;
  customer_id?: number;
  /** Somebody who isn't a customer yet; the number has its country's code. */
  newCustomer?: { mobile_no: string; name: string };
  day?: number;
  /** The start, by its day: another day needs its own time, and who returns to one finds that as it was. */
  starts: Partial<Record<number, number>>;
  location: ChosenLocation;
  /** 0 when the user has chosen nobody. */
  assigned_to?: number;
  group_id?: number;
  /** By product. */
  things: Partial<Record<number, readonly OfferedThing[]>>;
  notes: string;
}

export interface TestDriveSetting {
  vendor: Vendor;
  people: People;
  order?: RentalOrder;
}

export const startIn = ({ day = 0, starts }: TestDriveDraft) => starts[day];
export const thingsIn = ({ group_id = 0, things }: TestDriveDraft) => things[group_id] ?? [];

export function testDriveDraftOf(order?: RentalOrder): TestDriveDraft {
  const { address, lat, long } = order?.location ?? {};
  const day = order?.start_date ? startOf("day", order.start_date) : undefined;
  const group_id = order?.assets?.[0]?.group_id;
  return {
    order_purpose: order?.purpose ?? "test_drive",
    custom_order_id: order?.custom_order_id,
    customer_id: order?.customer_id,
    day,
    starts: day ? { [day]: order?.start_date } : {},
    location: { address, latitude: lat, longitude: long },
    assigned_to: order?.assigned_to || undefined,
    group_id,
    things: { [group_id ?? 0]: assignedThingsOf(order) },
    notes: "",
  };
}

export const isApproving = ({ vendor, order }: Omit<TestDriveSetting, "people">) =>
  vendor.testDriveV2 && order?.rent_status === "approval_pending" && accessAvailable(vendor, "approve");

export const mayAssign = ({ vendor, order }: TestDriveSetting) =>
  accessAvailable(vendor, "assign") && (!vendor.testDriveV2 || order !== undefined);

/** An order that nobody has goes to the representative who entered it, and still can sign in. */
export function assigneeOf({ assigned_to }: TestDriveDraft, setting: TestDriveSetting): number {
  const creator = setting.order?.created_by ?? 0;
  return assigned_to ?? (mayAssign(setting) && setting.people.assignableList[creator] ? creator : 0);
}

/** A car and a representative are free at a time. */
export const agreedIn = (draft: TestDriveDraft) => ({
  "Start Date": minuteText(startIn(draft)),
  Asset: thingsIn(draft)
    .map(({ name }) => name)
    .join(", "),
});

/** A new transfer has no customer. Who returns to the test drive finds all as it was. */
const countedIn = (draft: TestDriveDraft, order?: RentalOrder): TestDriveDraft =>
  order || draft.order_purpose !== "internal_transfer"
    ? draft
    : { ...draft, custom_order_id: undefined, customer_id: undefined, newCustomer: undefined };

/** The hours and minutes of `time`, on the draft's day. */
export function withTime(draft: TestDriveDraft, time: number | undefined): TestDriveDraft {
  if (!draft.day || !time) return draft;
  const picked = wallClock(time);
  const start = inZone(draft.day, (clock) => clock.hour(picked.hour()).minute(picked.minute()));
  return { ...draft, starts: { ...draft.starts, [draft.day]: start } };
}

/** Stored numbers of up to ten digits are from India, unless a "+" says otherwise. */
export function fullNumber(text = ""): string {
  const digits = digitsOf(text);
  return digits && digits.length <= 10 && !text.startsWith("+") ? `91${digits}` : digits;
}

/** Only active customers get new orders. A number that several have stands for the first of them. */
export const knownNumbersOf = ({ customerOptions, customerMobileMap }: People) =>
  uniqBy(
    customerOptions
      .filter(({ isActive, value }) => isActive && customerMobileMap[value])
      .map(({ value: id, label }) => ({ id, value: fullNumber(customerMobileMap[id]), label })),
    ({ value }) => value,
  );

/**
 * The customer who has this whole number, else a new one; a name that was typed stays. Who takes a number back that
 * was typed for a customer without any still means that customer.
 */
export function withMobile(draft: TestDriveDraft, mobile_no: string, people: People): TestDriveDraft {
  const known = knownNumbersOf(people).find(({ value }) => mobile_no && value === mobile_no);
  if (known) return { ...draft, customer_id: known.id, newCustomer: undefined };
  const name = draft.newCustomer?.name ?? "";
  const hadNumber = Boolean(people.customerMobileMap[draft.customer_id ?? 0]);
  return {
    ...draft,
    customer_id: mobile_no || !hadNumber ? draft.customer_id : undefined,
    newCustomer: mobile_no || name ? { mobile_no, name } : undefined,
  };
}

/** No field sets the end: an order that has one keeps its length. */
const endOf = (start = 0, order?: RentalOrder) =>
  order?.end_date ? order.end_date + start - (order.start_date || start) : 0;

export function problemsOf(entered: TestDriveDraft, order?: RentalOrder): Problems {
  const draft = countedIn(entered, order);
  const { newCustomer, customer_id, order_purpose, day } = draft;
  const lacksCustomer = !newCustomer && !customer_id && order_purpose !== "internal_transfer";
  const lacksNumber = newCustomer && newCustomer.mobile_no.length < 10;
  const isOut = order?.rent_status === "ongoing" && assignedThingsOf(order).length > 0;
  return {
    customer_id: lacksCustomer
      ? "Please select a customer"
      : newCustomer && !newCustomer.name.trim() && "Please enter customer",
    mobile_no: lacksNumber && (newCustomer.mobile_no ? "Enter valid mobile no" : "Please enter mobile no"),
    day: !day && "Please select a start date",
    time: Boolean(day) && !startIn(draft) && "Please select a start time",
    end_date: order?.order_type === "closed" && !order.end_date && "Please select an end date",
    things: isOut && thingsIn(draft).length === 0 && "Please select an asset: this drive is under way",
    group_id: !draft.group_id && "Please select a product",
  };
}

function siteOf({ address, latitude, longitude }: ChosenLocation) {
  if (address === undefined && !latitude && !longitude) return undefined;
  return { address, lat: Number(latitude) || undefined, long: Number(longitude) || undefined };
}

/** The form has no prices and no items: those of an edited order go back with it. */
export function checkedTestDrive(entered: TestDriveDraft, setting: TestDriveSetting): Checked {
  const { vendor, order } = setting;
  const draft = countedIn(entered, order);
  const { newCustomer } = draft;
  const things = thingsIn(draft);
  const start_date = startIn(draft);
  const problem = firstProblem(problemsOf(entered, order));
  if (problem) return { problem };
  return {
    client_id: newCustomer ? "undefined" : (draft.customer_id ?? vendor.vendor_id),
    body: {
      order_purpose: draft.order_purpose,
      custom_order_id: draft.custom_order_id,
      ...(newCustomer && {
        customer_name: newCustomer.name.trim().replace(/\s+/g, " "),
        mobile_no: `+${newCustomer.mobile_no}`,
      }),
      order_type: order?.order_type ?? "open",
      start_date,
      end_date: endOf(start_date, order),
      thing_groups: things.length === 0 ? [draft.group_id!] : undefined,
      things: things.map(({ id }) => id),
      inventory_items: toOrderItems(itemRowsOf(order)),
      billing_cycle: order?.billing_cycle ?? "one_time",
      billing_structure: billingStructureOf(order?.billing_structure),
      assigned_to: assigneeOf(draft, setting),
      location: siteOf(draft.location),
      notes: draft.notes.trim() || undefined,
      rental_status: isApproving(setting) ? "customer_approved" : undefined,
    },
  };
}
