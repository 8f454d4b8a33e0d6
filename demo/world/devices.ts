import { ThingCategoryId } from "@/data/records";
import type { Numbered } from "./ids";

/** Further devices are numbered beyond all things. */
const FURTHER = 1_000_000_000;

export const isFurtherDevice = (id: number) => id > FURTHER;

/** Three meters in one cabinet, which share the device of the first. */
const cabinet = [30080040, 30080041, 30080042];

/**
 * The devices that a thing begins with. Its own has the thing's number; a few sets have one more
 * for their tank, a tanker two.
 */
export function deviceIdsOf({ id, category, index }: Numbered): number[] {
  if (cabinet.includes(id)) return cabinet.slice(0, 1);
  if (category === ThingCategoryId.tankerTruck && index === 0) return [id, id + FURTHER, id + 2 * FURTHER];
  return category === ThingCategoryId.generator && index % 12 === 5 ? [id, id + FURTHER] : [id];
}

export const qrCodeOf = (id: number) => `KQ${id}`;
