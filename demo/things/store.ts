/*
 * Reads and saves the setup of things on top of the generated world. infoOf layers saved changes
 * over the seeded setup, while saveThing records a change, moves devices on and off the thing and
 * marks those whose configuration differs. addThing creates an asset and sends it through the same
 * save. A thing joins the reporting ones only when a save gives it a device, so the module keeps
 * its own list of added things. Loading it also adds a few.
 */
import { isEqual, omit, pick } from "es-toolkit";
import { type Thing, ThingCategoryId, type ThingInfo, type ThingRecord } from "@/data/records";
import { customerOf, type DemoCustomer } from "../customers";
import { deviceOf, devicesOfThing, fitDevice } from "../devices/store";
import type { StoredDevice } from "../devices/seeds";
import type { Asset } from "../world/asset";
import { addAsset, assetsOf, startReporting } from "../world/assets";
import { DAY } from "../world/calendar";
import { changesOf, changeThing, isRemoved, withChanges } from "../world/changes";
import { now } from "../world/clock";
import { thingOf } from "../world/thing-records";
import { catalogueOf } from "./catalogue";
import { seededSetup } from "./seeds";

/**
 * Needed because assetsOf doesn't list a thing before it reports. Once it does, it is in both
 * lists, and thingsOf drops the duplicate.
 */
const added: Asset[] = [];

/** All things of a customer, also those that never had a device. */
export const thingsOf = (customer: DemoCustomer) =>
  [...new Set([...assetsOf(customer), ...added.filter((asset) => asset.customer === customer)])].filter(
    (asset) => !isRemoved(asset),
  );

export function infoOf(asset: Asset): ThingInfo {
  const { status: _connectivity, ...thing } = withChanges(thingOf(asset));
  const change = changesOf(asset.id);
  const seeded = seededSetup(asset, Boolean(thing.is_rental));
  const fitted = devicesOfThing(asset.id).map(({ id }) => id);
  // Saved configurations take the place of the seeded ones as a whole. An empty saved list counts
  // as saved, so it doesn't bring the seeds back.
  const configurations = change?.configurations ?? seeded.configurations;
  // Position decides here: fields ahead of the spread thing are defaults that it may override, and
  // those after it win. Attributes follow the rule for configurations: once any were saved, the
  // seeded ones no longer fill gaps.
  return {
    subscription_start_time: asset.commissioned,
    first_data_recieved: thing.first_data_time,
    thing_templates: seeded.thing_templates,
    ...thing,
    thing_details: change?.thing_details
      ? thing.thing_details
      : { ...seeded.thing_details, ...thing.thing_details },
    // A device that was taken back since is no longer named.
    configurations: configurations.filter(({ source_id }) => fitted.includes(Number(source_id))),
    parameter_details: catalogueOf(asset.category),
  };
}

/**
 * Number("") and Number(null) would both give 0, a real coordinate, so empty values are caught
 * first and become undefined.
 */
const numberIn = (value: unknown) =>
  value === "" || value === null || value === undefined ? undefined : Number(value);

/**
 * An unknown device stays in the list as undefined. objectionTo needs to see it in order to refuse
 * the record, while saveThing drops it.
 */
const sourcesOf = ({ configurations }: ThingRecord) =>
  (configurations ?? []).map(({ source_id }) => deviceOf(source_id));

/** Why the platform doesn't take a record for this customer. */
export function objectionTo(record: ThingRecord, customer: DemoCustomer): string | undefined {
  if (!String(record.name ?? "").trim()) return "A thing needs a name.";
  const holders = [customer.id, customer.vendor_id];
  // The pages of rental assets take devices straight from the partner's stock.
  const holderOf = ({ client_id, vendor_id }: StoredDevice) =>
    record["rental_enabled"] ? client_id || vendor_id : client_id;
  // A device without a client that lies in the stock of partner 1100 is held by 1100 for a rental
  // record and passes. For any other record it has no holder and is refused, as is a device that
  // doesn't exist.
  const isForeign = sourcesOf(record).some((device) => !device || !holders.includes(holderOf(device)));
  return isForeign ? "A device of this thing is not assigned to its customer." : undefined;
}

/** Attributes and configurations are replaced, never merged: what a save leaves out of them is lost. */
export function saveThing(asset: Asset, record: ThingRecord) {
  // These keys are the thing's identity or computed values. Leaving them out lets a caller send
  // back a whole record it has read without freezing them as changes.
  const change: Record<string, unknown> = omit(record, [
    "id",
    "customer_id",
    "status",
    "parameters",
    "devices",
  ]);
  for (const key of [
    "latitude",
    "longitude",
    "offline_timeout",
    "vendor_id",
    "category",
    "is_rental",
    "is_iot_enabled",
  ]) {
    if (!(key in change)) continue;
    change[key] = numberIn(change[key]);
    // An empty latitude or longitude stays in the change as undefined. For the other keys an empty
    // value is dropped, so it changes nothing.
    if (change[key] === undefined && !key.endsWith("itude")) delete change[key];
  }
  // Must be read before changeThing, or the comparison at the end would find the new
  // configurations on both sides and no device would fall out of sync.
  const before = changesOf(asset.id)?.configurations ?? infoOf(asset).configurations;
  changeThing(asset, change);
  // Without configurations the devices stay as they are. An empty list is something else: it takes
  // all of them off the thing.
  if (!record.configurations) return;
  const sources = new Set(sourcesOf(record).flatMap((device) => device ?? []));
  for (const device of new Set([...devicesOfThing(asset.id), ...sources])) {
    // Skips devices whose state is already right. With A and B fitted and B and C saved, A loses
    // the thing, B is skipped and C gains it.
    if (sources.has(device) === device.thing_ids.includes(asset.id)) continue;
    // A device may serve several things, so its other ids are kept and only this one is added or
    // removed.
    const others = device.thing_ids.filter((id) => id !== asset.id);
    fitDevice(device, sources.has(device) ? [...others, asset.id] : others);
  }
  for (const device of sources) {
    // Fills in the client only where there is none, so a device from the stock becomes the
    // customer's.
    device.client_id ||= asset.customer.id;
    // As it travels: without the fields that have no value.
    const [was, is] = [before, record.configurations].map((all = []): unknown =>
      JSON.parse(JSON.stringify(all.filter(({ source_id }) => Number(source_id) === device.id))),
    );
    // Compared per device, so a change to one leaves the others of the same thing in sync.
    if (!isEqual(was, is)) device.device_sync_status = "not_in_sync";
  }
  if (sources.size > 0) startReporting(asset);
}

export function addThing(record: ThingRecord, customer: DemoCustomer): Asset {
  // A category that is missing, 0 or not a number becomes a site asset. The commissioning time is
  // the start of the day before: at 10.4 days it is 9.
  const asset = addAsset(customer, {
    name: String(record.name),
    category: Number(record.category) || ThingCategoryId.siteAsset,
    latitude: numberIn(record["latitude"]),
    longitude: numberIn(record["longitude"]),
    commissioned: now() - (now() % DAY) - DAY,
  });
  added.push(asset);
  // Number comes before Boolean because the flag may be text, and "0" alone would count as true.
  // is_rental takes precedence over rental_enabled.
  const isRental = Boolean(Number(record["is_rental"] ?? record["rental_enabled"]));
  const rental: Partial<Thing> = isRental ? { functional_status: "functional" } : {};
  const unplaced = { latitude: "", longitude: "", address: "" };
  // The record comes last, so what it states beats the defaults. The empty thing_details count as
  // saved ones, which keeps infoOf from filling an added thing with seeded attributes.
  saveThing(asset, {
    thing_details: {},
    is_rental: Number(isRental),
    added_at: now(),
    ...unplaced,
    ...rental,
    ...record,
  });
  return asset;
}

/** Things that live pages don't show: out of use, without IoT, and waiting for a device. */
for (const customer of [3001, 3004, 3014].flatMap((id) => customerOf(id) ?? [])) {
  // Runs while the module loads, so it has to stay below the constants that addThing uses. The
  // empty configurations fit no device, and so none of these things starts to report.
  const generator = {
    category: ThingCategoryId.generator,
    configurations: [],
    thing_details: { make: "norval", kva: "62.5", capacity: "150", dg_type: "diesel" },
    ...pick(customer.around, ["latitude", "longitude"]),
    address: customer.around.city,
  };
  addThing({ ...generator, name: "Retired DG", active_status: "inactive", is_iot_enabled: 1 }, customer);
  addThing({ ...generator, name: "Yard DG", is_iot_enabled: 0 }, customer);
  addThing({ ...generator, name: "Spare DG", is_iot_enabled: 1 }, customer);
}
