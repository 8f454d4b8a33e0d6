/*
 * Works out which parameters a category of things can have by collecting what sample things of
 * each owner measure. The first definition found for a key wins, and the order of finding becomes
 * the order of the catalogue. Results are remembered per category, so callers share one array that
 * they must not change, and parameters that turn up later don't enter it.
 */
import { memoize } from "es-toolkit";
import { type ParameterDetail, ThingCategoryId } from "@/data/records";
import { customers } from "../customers";
import type { Parameter } from "../world/asset";
import { assetsOf } from "../world/assets";

/** So many of a fleet have every kind of controller among them. */
const SAMPLE = 13;

/**
 * Added for generators only, and after the measured parameters, so a measured one with the same
 * key takes precedence.
 */
const sensorReadings: Parameter[] = [
  { key: "fuel_level", name: "Fuel Sensor Level", unit: "cm", allowed_visualizations: ["raw"] },
  { key: "fuel_volt", name: "Fuel Sensor Voltage", unit: "V", allowed_visualizations: ["raw"] },
];

/**
 * Names the measured parameter that a derived one is computed from. If the preferred source isn't
 * in the catalogue, the first key stands in; there is one, because the derived key is itself in
 * the list.
 */
function sourceOf(derived: string, keys: string[]) {
  const source = derived.includes("fuel") ? "fuel" : derived.includes("energy") ? "enrg" : "mc_st";
  return keys.includes(source) ? source : keys[0]!;
}

/** The catalogue of a category, from all that its things in this world measure. */
export const catalogueOf = memoize((category: number): (ParameterDetail & { destination_key: string })[] => {
  // The sample is cut per owner, not over all, so a large fleet can't crowd out the things of
  // another customer.
  const measured = customers
    .filter(({ owns }) => owns[category])
    .flatMap((owner) =>
      assetsOf(owner)
        .filter((asset) => asset.category === category)
        .slice(0, SAMPLE),
    )
    .flatMap(({ behaviour }) => behaviour.parameters);
  const found = new Map<string, Parameter>();
  for (const one of [...measured, ...(category === ThingCategoryId.generator ? sensorReadings : [])])
    if (!found.has(one.key)) found.set(one.key, one);
  const keys = [...found.keys()];
  // The order starts at 1, and the seeds add it to a base to form register addresses. Changing the
  // order of finding would therefore move those addresses.
  return [...found.values()].map(({ key, name, unit, type, source, allowed_visualizations }, index) => ({
    key,
    name,
    unit,
    type: type ?? "general",
    source: source ?? "device",
    source_key: key,
    destination_key: key,
    default_unit: unit,
    data_type: type === "fault" ? "boolean" : "float",
    ...(source === "derived_optional" && { derived_from: [sourceOf(key, keys)] }),
    allowed_visualizations: [...allowed_visualizations],
    order: index + 1,
  }));
});
