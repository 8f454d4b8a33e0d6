import { ThingCategoryId as Category } from "@/data/records";
import { customerOf, type DemoCustomer } from "../customers";
import { nearestTown } from "../places";
import type { Asset, Place } from "./asset";
import { makeGenerator } from "./generators";
import { between, random } from "./noise";

interface Kind {
  make(place: Place): Asset;
  /** What things of the kind are called; their town stands before it. */
  noun: string;
}

const kinds: Partial<Record<number, Kind>> = {
  [Category.generator]: { make: makeGenerator, noun: "DG" },
};

/** A customer's things are numbered within its own ten thousand. */
const IDS = 10_000;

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

function build(customer: DemoCustomer): Asset[] {
  const assets: Asset[] = [];
  const named = new Map<string, number>();
  const all = Object.values(customer.owns).reduce<number>((total, count) => total + (count ?? 0), 0);
  for (const [key, count = 0] of Object.entries(customer.owns)) {
    const kind = kinds[Number(key)];
    if (!kind) continue;
    for (let index = 0; index < count; index++) {
      const id = customer.id * IDS + assets.length + 1;
      const { town, latitude, longitude } = positionOf(customer, id, all);
      const name = `${town} ${kind.noun}`;
      const number = (named.get(name) ?? 0) + 1;
      named.set(name, number);
      const asset = kind.make({ id, index, category: Number(key), customer, latitude, longitude });
      assets.push({ ...asset, name: `${name} ${number}` });
    }
  }
  return assets;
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
  const owner = customerOf(Math.floor(id / IDS));
  if (owner) assetsOf(owner);
  return byId.get(id);
}
