/*
 * Sorts things into generators and energy assets and derives counts, devices and remaining fuel
 * from them. The small predicates at the top are the one place where a category or state is
 * tested, and the loaders and summaries build on them. Nothing here loads or keeps data; each
 * function works on the list it is given.
 */
import { uniqBy } from "es-toolkit";
import { litresAt, sumOfKnown } from "@/data/days";
import { numberOf } from "@/data/lenient";
import { ThingCategoryId as Category, type Thing, type ThingCategory } from "@/data/records";

const energyAssetCategoryIds: number[] = [Category.siteAsset, Category.freezer, Category.chiller];

export const isGenerator = ({ category }: Thing) => category === Category.generator;
export const isEnergyAsset = ({ category }: Thing) => energyAssetCategoryIds.includes(category);
export const isOffline = ({ status }: Thing) => status === "offline";
export const complianceOf = ({ compliance_status }: Thing) => numberOf(compliance_status);

export const idsOf = (things: readonly Thing[]) => things.map(({ id }) => id);

/** Several things may hang on one device. */
export const devicesOf = (things: readonly Thing[]) =>
  uniqBy(
    things.flatMap(({ devices }) => devices ?? []),
    ({ id }) => id,
  );

/**
 * An empty list of types lets every thing through, as a filter without a choice means all.
 */
export const ofTypes = (things: readonly Thing[], types: readonly number[]) =>
  things.filter(({ category }) => types.length === 0 || types.includes(category));

export interface Count {
  title: string;
  value: number;
}

/**
 * Any status other than "online" counts as offline here, even a missing one. isOffline is stricter
 * and wants the word "offline", so the two counts can differ for the same things.
 */
function assetsText(assets: readonly Thing[], name: string) {
  const online = assets.filter(({ status }) => status === "online").length;
  return `${assets.length} ${name} (${online} Online, ${assets.length - online} Offline)`;
}

/**
 * Non-compliant and offline devices are found by subtraction, so an unknown state lands there and
 * the two parts always add up to the total: 3 devices with 1 online give 2 offline.
 */
export function summariseSiteThings(things: readonly Thing[]) {
  const compliant = things.filter((thing) => complianceOf(thing) === 1).length;
  const devices = devicesOf(things);
  const online = devices.filter(({ online_status }) => online_status === 1).length;
  return {
    thingValues: [
      { title: "Total Things", value: things.length },
      { title: "Offline Things", value: things.filter(isOffline).length },
      { title: "Non Compliance Things", value: things.length - compliant },
      { title: "Compliance Things", value: compliant },
    ],
    deviceValues: [
      { title: "Total Devices", value: devices.length },
      { title: "Online Devices", value: online },
      { title: "Offline Devices", value: devices.length - online },
    ],
    energyTitle: assetsText(things.filter(isEnergyAsset), "Total Energy Assets"),
    dgsetTitle: assetsText(things.filter(isGenerator), "Total Assets"),
  };
}

/** Litres in the tanks of the generators among these; NaN where nobody knows any. */
export function getRemainingFuel(things: readonly Thing[]): number {
  // Should a thing list the fuel parameter more than once, the last one counts. Things that are no
  // generators are skipped, so a mixed list may be passed.
  const litres = things.filter(isGenerator).map((thing) => {
    const level = thing.parameters?.filter(({ key }) => key === "fuel").pop()?.value;
    return litresAt(level, thing);
  });
  return sumOfKnown(litres) ?? Number.NaN;
}

export const getSiteThingCategories = (categories: readonly ThingCategory[], things: readonly Thing[]) =>
  categories.filter(({ id }) => things.some(({ category }) => category === id));
