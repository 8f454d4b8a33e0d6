import { countBy, sumBy, uniq } from "es-toolkit";
import { buildThingCategories } from "@/data/categories";
import * as paths from "@/data/paths/customers";
import { addTime, startOf } from "@/data/time";
import { applications, customerFor } from "../access";
import { customers, customersSeenBy, type DemoCustomer } from "../customers";
import { deviceTypes } from "../devices/catalogue";
import { devicesOfThing, isConnected } from "../devices/store";
import { nearestTown } from "../places";
import { refused, serve, serveToAnyone } from "../serve";
import { thingsOf } from "../things/store";
import { usersOf } from "../users";
import type { Asset } from "../world/asset";
import { DAY, HOUR } from "../world/calendar";
import { withChanges } from "../world/changes";
import { now } from "../world/clock";
import { lightThing } from "../world/thing-records";
import { idsIn } from "./customer-counts";

const devicesOf = (assets: Asset[]) => uniq(assets.flatMap(({ id }) => devicesOfThing(id)));
const named = ({ id, name }: { id: number; name: string }) => ({ id, name });

/** Those that the list of customers begins with. */
const countedBy = (partner: DemoCustomer) =>
  customersSeenBy(partner.id).filter(
    (customer) =>
      customer !== partner &&
      customer.account_type === partner.account_type &&
      customer.status !== "archived",
  );

/** Each list of choices is narrowed by the filters before it. */
serve(paths.platformDashboardData, ({ user, params, query }) => {
  const partner = customerFor(user, params.client_id);
  if (!partner) return refused;
  const allows = (key: string) => {
    const wanted = idsIn(query, key);
    return (id: number) => wanted.length === 0 || wanted.includes(id);
  };
  const [application, vendor, client, deviceType, thingType] = [
    "applications",
    "vendors",
    "clients",
    "device_types",
    "thing_types",
  ].map(allows);
  const all = countedBy(partner);
  const ofApplications = all.filter(({ application_id }) => application(application_id));
  const ofVendors = ofApplications.filter(({ vendor_id }) => vendor(vendor_id));
  const chosen = ofVendors.filter(({ id }) => client(id));
  const owned = chosen.flatMap(thingsOf);
  const assets = owned.filter(
    ({ id, category }) =>
      thingType(category) &&
      (!query.has("device_types") || devicesOfThing(id).some(({ type_id }) => deviceType(type_id))),
  );
  const things = assets
    .map((asset) => withChanges(lightThing(asset)))
    .filter(({ active_status }) => active_status !== "inactive");
  const devices = devicesOf(assets);
  const ownedTypes = new Set(devicesOf(owned).map(({ type_id }) => type_id));
  return {
    status: "success",
    active_thing_count: things.length,
    online_thing_count: things.filter(({ status_code }) => status_code === 1).length,
    active_device_count: devices.length,
    online_device_count: devices.filter((device) => isConnected(device)).length,
    client_count: chosen.length,
    active_user_count: sumBy(chosen, ({ id }) => usersOf(id).length),
    things_array: things.map((thing) => ({
      ...named(thing),
      lat: Number(thing.latitude) || undefined,
      long: Number(thing.longitude) || undefined,
      status_code: thing.status_code,
      application_id: thing.application_id,
      client_id: thing.customer_id,
    })),
    apps_array: applications
      .filter(({ id }) => all.some(({ application_id }) => application_id === id))
      .map((one) => ({ ...one, slug: one.name.toLowerCase().replaceAll(" ", "-") })),
    vendor_array: all.filter(({ id }) => ofApplications.some(({ vendor_id }) => vendor_id === id)).map(named),
    client_array: ofVendors.filter(({ is_vendor }) => !is_vendor).map(named),
    device_type_array: deviceTypes.filter(({ id }) => ownedTypes.has(id)).map(named),
    thing_type_array: buildThingCategories(false)
      .filter(({ id }) => owned.some(({ category }) => category === id))
      .map(named),
  };
});

/** How many there were at the end of each month. */
serve(paths.monthlyDataCount, ({ user, params }) => {
  const partner = customerFor(user, params.client_id);
  if (!partner) return refused;
  const zone = partner.timezone;
  const assets = countedBy(partner).flatMap(thingsOf);
  const monthly_data_count = Array.from({ length: 12 }, (_, back) => {
    const timestamp = addTime(startOf("month", now(), zone), -back, "month", zone);
    const end = addTime(timestamp, 1, "month", zone);
    const there = assets.filter(({ commissioned }) => commissioned < end);
    return { timestamp, thing_count: there.length, devices_count: devicesOf(there).length };
  });
  return { status: "success", monthly_data_count, clep_timezone: zone };
});

const countryOf = ({ around }: DemoCustomer) =>
  nearestTown(around.latitude, around.longitude)?.country ?? "IN";

serveToAnyone(paths.platformStatistics, () => {
  const assets = customers.flatMap(thingsOf);
  const countries = new Map(uniq(assets.map(({ customer }) => customer)).map((one) => [one, countryOf(one)]));
  const days = Math.floor(sumBy(assets, ({ commissioned }) => now() - commissioned) / DAY);
  return {
    status: "success",
    machines_connected: assets.length,
    // A machine works three hours a day, raises an alert a week, and spares its owner a round a month.
    operational_monitored: days * 3 * HOUR,
    triggers: Math.floor(days / 7),
    operational_reduced: Math.floor((days / 30) * HOUR),
    things_location_data: countBy(assets, ({ customer }) => countries.get(customer)!),
  };
});
