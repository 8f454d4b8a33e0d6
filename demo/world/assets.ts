import { ThingCategoryId as Category } from "@/data/records";
import { onCustomerLeaving, type DemoCustomer } from "../customers";
import { nearestTown } from "../places";
import type { Asset, Made, Place } from "./asset";
import { DAY, MINUTE } from "./calendar";
import { makeCamera } from "./cameras";
import { startedAt } from "./clock";
import { makeCompressor } from "./compressors";
import { Connection } from "./connection";
import { makeDispenser } from "./dispensers";
import { makeElectricMachine } from "./electric-machines";
import { makeFuelTank } from "./fuel-tanks";
import { oddityOf } from "./generator";
import { makeGenerator } from "./generators";
import { numberThings, ownerOf, siteOf, type Numbered } from "./ids";
import { makeChannelMeter, makeEnergyMeter, makeFreezer, makeSiteAsset, makeStorageRoom } from "./meters";
import { between, random } from "./noise";
import { makeBorewell, makeColdStorage, makeDisplayBoard, makeFlowMeter, makeStation } from "./stations";
import { makeTanker } from "./tankers";
import { makeVehicle } from "./vehicles";
import { makeWaterStation } from "./water-stations";

/** How each kind of thing comes to life, and what it is called; its town stands before it. */
const kinds: Record<number, [make: (place: Place) => Made, noun: string]> = {
  [Category.generator]: [makeGenerator, "DG"],
  [Category.fuelTank]: [makeFuelTank, "Fuel Tank"],
  [Category.compressor]: [makeCompressor, "Compressor"],
  [Category.vehicle]: [makeVehicle, "Truck"],
  [Category.electricVehicle]: [makeVehicle, "E-Scooter"],
  [Category.tankerTruck]: [makeTanker, "Tanker"],
  [Category.energyMeter]: [makeEnergyMeter, "Energy Meter"],
  [Category.dcEnergyMeter]: [makeChannelMeter, "DC Meter"],
  [Category.electricalMachine]: [makeElectricMachine, "Machine"],
  [Category.siteAsset]: [makeSiteAsset, "Warehouse"],
  [Category.freezer]: [makeFreezer, "Freezer"],
  [Category.storageRoom]: [makeStorageRoom, "Storage Room"],
  [Category.chiller]: [makeSiteAsset, "Chiller"],
  [Category.flowMeter]: [makeFlowMeter, "Flow Meter"],
  [Category.borewell]: [makeBorewell, "Borewell"],
  [Category.coldStorage]: [makeColdStorage, "Cold Storage"],
  [Category.cemsStation]: [makeStation, "Stack"],
  [Category.aaqmsStation]: [makeStation, "Air Station"],
  [Category.eqmsStation]: [makeStation, "Effluent Station"],
  [Category.environmentStation]: [makeStation, "Environment Station"],
  [Category.pellmoraMonitor]: [makeStation, "Air Monitor"],
  [Category.waterStation]: [makeWaterStation, "Water Station"],
  [Category.ipCamera]: [makeCamera, "Camera"],
  [Category.displayBoard]: [makeDisplayBoard, "Display"],
  [Category.fuelDispenser]: [makeDispenser, "Dispenser"],
  [Category.beacon]: [makeDispenser, "Beacon"],
};

/** Degrees around the customer's place, by the size of the fleet. */
const reachOf = (things: number) => (things > 200 ? 6 : 0.45);

/** Things stand at towns, so that none stands in the sea. */
function positionOf({ around }: DemoCustomer, id: number, things: number) {
  const reach = reachOf(things) * Math.sqrt(random(id, 1));
  const turn = 2 * Math.PI * random(id, 2);
  const town = nearestTown(
    around.latitude + reach * Math.sin(turn),
    around.longitude + reach * Math.cos(turn),
  );
  const [longitude, latitude] = town?.loc.coordinates ?? [around.longitude, around.latitude];
  return {
    town: town?.name ?? around.city,
    latitude: latitude + between(-0.012, 0.012, id, 3),
    longitude: longitude + between(-0.012, 0.012, id, 4),
  };
}

/** Some report eagerly, some lose their connection, some fell silent: the same ones each time. */
const connect = (customer: DemoCustomer, { id, index, owned }: Numbered) =>
  new Connection({
    zone: customer.timezone,
    seed: id,
    every: index < Math.min(4, owned / 4) ? 10 : MINUTE,
    silentForDays: index % 13 === 7 ? between(0.3, 30, id, 6) : undefined,
    neverReported: oddityOf({ customer, index }) === "never_reported",
    unsteady: index % 9 === 6,
  });

/** When the first of all things began to report. */
const OPENED = Date.UTC(2022, 0, 1) / 1000;

/** A fleet beyond this size is still being fitted, month by month. */
const FIRST_ORDER = 600;

/** In days since 1970. One compressor is nearly new: its first services are still to come. */
function openedOn({ id, category, index }: Numbered) {
  const today = Math.floor(startedAt / DAY);
  if (category === Category.compressor && index === 2) return today - 150;
  if (index >= FIRST_ORDER) return today - 3 - Math.floor(400 * between(0, 1, id, 5) ** 1.3);
  return OPENED / DAY + Math.floor(between(0, 900, id, 5));
}

function build(customer: DemoCustomer): Asset[] {
  const things = numberThings(customer);
  const named = new Map<string, number>();
  return things.map((thing) => {
    const { id, category, index } = thing;
    const [make, noun] = kinds[category]!;
    const { town, latitude, longitude } = positionOf(customer, id, things.length);
    const name = `${town} ${customer.is_vendor && category === Category.vehicle ? "Car" : noun}`;
    const number = (named.get(name) ?? 0) + 1;
    named.set(name, number);
    const commissioned = openedOn(thing) * DAY;
    const place: Place = { id, index, category, customer, latitude, longitude, commissioned };
    return {
      ...place,
      ...make(place),
      name: `${name} ${number}`,
      connection: connect(customer, thing),
      site_id: siteOf(thing, customer),
    };
  });
}

const built = new Map<number, Asset[]>();
const byId = new Map<number, Asset>();

/** The things that a customer owns. */
export function assetsOf(customer: DemoCustomer): Asset[] {
  let assets = built.get(customer.id);
  if (!assets) {
    assets = build(customer);
    built.set(customer.id, assets);
    for (const asset of assets) byId.set(asset.id, asset);
  }
  return assets;
}

export function assetOf(id: number): Asset | undefined {
  const owner = ownerOf(id);
  if (owner) assetsOf(owner);
  return byId.get(id);
}

/** Ids beyond those of all customers' own things. */
let lastAddedId = 900_000_000;

/** A thing that somebody adds. It is silent, and none of its customer's fleet, until it gets a device. */
export function addAsset(
  customer: DemoCustomer,
  thing: { name: string; category: number; latitude?: number; longitude?: number; commissioned: number },
): Asset {
  const id = ++lastAddedId;
  const [make] = kinds[thing.category] ?? [makeSiteAsset];
  const { latitude = customer.around.latitude, longitude = customer.around.longitude } = thing;
  const place: Place = { ...thing, id, index: 0, customer, latitude, longitude };
  const connection = new Connection({
    zone: customer.timezone,
    seed: id,
    every: MINUTE,
    neverReported: true,
  });
  const asset = { ...place, ...make(place), name: thing.name, connection };
  byId.set(id, asset);
  return asset;
}

export function startReporting(asset: Asset) {
  const fleet = assetsOf(asset.customer);
  if (fleet.includes(asset)) return;
  asset.connection = new Connection({ zone: asset.customer.timezone, seed: asset.id, every: 10 });
  fleet.push(asset);
}

// A thing keeps its id, which names its first owner: `byId` finds it from then on.
onCustomerLeaving((customer, heir) => {
  if (!heir) return;
  assetsOf(heir).push(...assetsOf(customer).splice(0));
  for (const asset of byId.values()) if (asset.customer === customer) asset.customer = heir;
});
