import { round } from "es-toolkit";
import { numberOf } from "@/data/lenient";
import type { Customer, Thing, ThingDevice } from "@/data/records";
import { matches } from "@/data/searching";
import type { CategoryData } from "./load";

export interface ThingListRow {
  id: number;
  /** Texts and links are made of it only for the rows in sight. */
  thing: Thing;
  thing_name: string;
  type_name: string;
  /** Who owns it; of a rental thing `customer` is who has it now. */
  customer_id: number;
  customer?: Customer;
  customer_name: string;
  /** The owner's, also while somebody in another zone rents it. */
  client_time_zone?: string;
  application_id: number;
  application?: CategoryData["applications"][number];
  status: "active" | "inactive";
  active_status: "online" | "offline";
  /** Missing where the platform doesn't say. */
  data_availability?: number;
  devices: readonly ThingDevice[];
  is_rental: number;
  /** NaN where the platform doesn't say. */
  is_iot_enabled: number;
}

interface Sources {
  catalogue?: CategoryData;
  customers?: readonly Customer[];
  /** Of the data availability. */
  decimals?: number;
  /** For a thing that doesn't name its own. */
  owner: { client_id: number; application_id: number };
}

export const statusOf = ({ active_status }: Pick<Thing, "active_status">): ThingListRow["status"] =>
  active_status === "active" ? "active" : "inactive";

const byId = <Item extends { id: number }>(items: readonly Item[] = []) =>
  new Map<number | undefined, Item>(items.map((item) => [Number(item.id), item]));

export function rowsOf(things: readonly Thing[], { catalogue, customers, decimals = 0, owner }: Sources) {
  const categories = byId(catalogue?.categories);
  const applications = byId(catalogue?.applications);
  const customersById = byId(customers);
  return things.map((thing): ThingListRow => {
    // Saves write flags, the platform numbers.
    const is_rental = Number(thing.is_rental ?? 0);
    const customer = customersById.get((is_rental && thing.current_assigned_customer) || thing.customer_id);
    const share = numberOf(thing.curr_month_data_availability);
    return {
      id: thing.id,
      thing,
      thing_name: thing.name,
      type_name: categories.get(thing.category)?.name ?? "-",
      customer_id: thing.customer_id ?? owner.client_id,
      customer,
      customer_name: customer?.name ?? "-",
      client_time_zone: customersById.get(thing.customer_id)?.client_time_zone,
      application_id: thing.application_id ?? owner.application_id,
      application: applications.get(thing.application_id),
      status: statusOf(thing),
      active_status: thing.status_code === 1 ? "online" : "offline",
      data_availability: Number.isFinite(share) ? round(share, decimals) : undefined,
      devices: thing.devices ?? [],
      is_rental,
      is_iot_enabled: Number(thing.is_iot_enabled),
    };
  });
}

export const searchedRows = (rows: readonly ThingListRow[], search: string) =>
  search ? rows.filter(({ thing_name }) => matches(thing_name, search)) : rows;

/** Case doesn't count, and names that read as numbers keep their order. */
export const nameKey = (name: string) => (Number.isNaN(Number(name)) ? name.toLowerCase() : "");

/** Why this thing can't be deleted; nothing when it can. A customer deletes only what is out of use. */
export function deleteObstacle(
  { devices, status }: Pick<ThingListRow, "devices" | "status">,
  mayDelete: boolean,
  isCustomer: boolean,
) {
  const isActive = status === "active";
  if (devices.length > 0)
    return isActive
      ? "Please delink device and deactivate thing to delete"
      : "Please delink device to delete";
  if (isCustomer && isActive) return "Please deactivate thing to delete";
  return mayDelete ? undefined : "You don't have access to it";
}

/** What the record lacks, the graver first. */
export function missingOf({ thing_details = {}, ...place }: Thing) {
  if (!thing_details.kva && !thing_details["name"] && !thing_details["dg_type"]) return "details";
  const isEmpty = (key: "latitude" | "longitude") => key in place && !Number(place[key]);
  return isEmpty("latitude") || isEmpty("longitude") ? "location" : undefined;
}
