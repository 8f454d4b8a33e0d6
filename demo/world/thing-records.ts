import { CustomerType } from "@/data/access";
import type { Thing, ThingParameter } from "@/data/records";
import { customerOf } from "../customers";
import { devicesOfThing } from "../devices/store";
import { figurePicture } from "../pictures";
import { analysersOf } from "./analysers";
import type { Asset, Parameter } from "./asset";
import { HOUR } from "./calendar";
import { now } from "./clock";
import { commandsOf } from "./commands";
import { OFFLINE_AFTER } from "./events";
import { addressOf, positionOf } from "./whereabouts";

const keysOf = new WeakMap<readonly Parameter[], string[]>();

/** One list of keys per kind of thing, so that looking them up is done once. */
export function allKeys(parameters: readonly Parameter[]): string[] {
  let keys = keysOf.get(parameters);
  if (!keys) keysOf.set(parameters, (keys = parameters.map((parameter) => parameter.key)));
  return keys;
}

/** Sums over a thing's whole life that pages read. */
const lifetimeKeys = new Set([
  "calculated_runhour",
  "distance_travelled",
  "calculated_energy",
  "fuel_consumption",
]);

interface Reported {
  time: number;
  parameters: ThingParameter[];
}
const reported = new WeakMap<Asset, Reported>();

const describe = ({ behaviour }: Asset): Reported => ({
  time: -1,
  parameters: behaviour.parameters.map(
    ({ key, name, unit, type, source, destination_key, allowed_visualizations }) => ({
      key,
      name,
      icon: figurePicture({ key, name }),
      unit,
      value: null,
      type,
      source,
      destination_key,
      allowed_visualizations: allowed_visualizations as string[],
      aggregated_value: lifetimeKeys.has(key) ? { lifetime: {} } : undefined,
    }),
  ),
});

/**
 * The parameters with their values at the last report. The records are kept and get new values
 * with each report: a fleet of thousands has a hundred thousand of them.
 */
function parametersOf(asset: Asset, time: number): ThingParameter[] {
  const { behaviour, commissioned } = asset;
  let last = reported.get(asset);
  if (!last) reported.set(asset, (last = describe(asset)));
  if (last.time === time) return last.parameters;
  last.time = time;
  if (time === 0) return last.parameters;
  const values = behaviour.values(allKeys(behaviour.parameters), time);
  for (const [index, parameter] of last.parameters.entries()) {
    parameter.value = values[index];
    const lifetime = parameter.aggregated_value?.lifetime;
    if (lifetime) lifetime.sum = Math.round(behaviour.sum?.(parameter.key, commissioned, time) ?? 0);
  }
  return last.parameters;
}

export const isOnline = (asset: Asset, last = asset.connection.lastReport(now())) =>
  now() - last < OFFLINE_AFTER;

const functionalStates = ["functional", "functional", "breakdown", "functional", "maintenance"];

/** Who rents things out has sold some of them as well, unless renting is all the partner does. */
function rentalOf({ index, customer }: Asset): Partial<Thing> {
  // What a partner owns itself is there to be lent.
  if (customer.is_vendor) return { is_rental: 1, functional_status: "functional" };
  const { customer_type = [] } = customerOf(customer.vendor_id) ?? {};
  const isRental = customer_type.includes(CustomerType.rentalPartner);
  if (!isRental || (customer_type.length > 1 && index % 3 > 0)) return { is_rental: 0 };
  const functional_status = functionalStates[index % functionalStates.length]!;
  return { is_rental: 1, functional_status, current_assigned_customer: customer.id };
}

/** What the sign-in and the application's root need of a thing. */
export function lightThing(asset: Asset): Thing {
  const { id, name, category, customer, site_id } = asset;
  const last = asset.connection.lastReport(now());
  const online = isOnline(asset, last);
  return {
    id,
    name,
    category,
    status: online ? "online" : "offline",
    status_code: online ? 1 : 0,
    active_status: "active",
    last_data_received_time: last,
    offline_timeout: OFFLINE_AFTER,
    customer_id: customer.id,
    customer_name: customer.name,
    vendor_id: customer.vendor_id,
    vendor_name: customerOf(customer.vendor_id)?.name,
    application_id: customer.application_id,
    is_iot_enabled: 1,
    ...rentalOf(asset),
    thing_category_icon: `/media/categories/${category}.svg`,
    site_id,
    ...(site_id ? { compliance_status: id % 5 === 0 ? 0 : 1 } : {}),
    ...positionOf(asset, last),
  };
}

export function thingOf(asset: Asset): Thing {
  const thing = lightThing(asset);
  const last = thing.last_data_received_time!;
  const devices = devicesOfThing(asset.id);
  const latest = (last > 0 && asset.behaviour.latest?.(last)) || [];
  return {
    ...thing,
    address: addressOf(asset),
    parameters: parametersOf(asset, last),
    thing_details: { ...analysersOf(asset), ...asset.details() },
    commands: commandsOf(asset),
    devices: devices.map(({ id, qr_code }) => ({
      id,
      qr_code,
      online_status: thing.status_code ? 1 : 2,
      last_data_received_time: last,
    })),
    latest_events: {
      tags: Object.fromEntries(latest.map(({ title, time, data }) => [title, { data, event_time: time }])),
    },
    // In the working hours of India and the Gulf.
    added_at: asset.commissioned + 5 * HOUR + ((asset.id * 677) % (6 * HOUR)),
    subscription_start_time: asset.commissioned,
    first_data_time: last > 0 ? asset.commissioned : 0,
    ...(devices.length > 0 && { curr_month_data_availability: thing.status_code ? 99 : 60 }),
  };
}
