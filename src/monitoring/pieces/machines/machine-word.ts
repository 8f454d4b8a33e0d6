import { ThingCategoryId, type Thing } from "@/data/records";

const generators: readonly unknown[] = [ThingCategoryId.generator, ThingCategoryId.fuelTank];

/** What pages call the listed machines: compressors, and whatever else stands among them, are no DGs. */
export const machineWord = (things: readonly Pick<Thing, "category">[]) =>
  things.every(({ category }) => generators.includes(category)) ? "DG" : "Thing";
