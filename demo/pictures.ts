import { ThingCategoryId as Category } from "@/data/records";
import { still } from "./cameras/yard";
import { storePicture } from "./store/pictures";

/** Strokes on a grid of 24 by 24. */
const glyphs = {
  bolt: "M13 3L5 14h6l-1 7 8-11h-6z",
  drop: "M12 3s6 7 6 11a6 6 0 0 1-12 0c0-4 6-11 6-11z",
  truck: "M2 7h11v9H2zM13 10h5l3 3v3h-8zM6 18.5a1.5 1.5 0 1 0 .1 0M17 18.5a1.5 1.5 0 1 0 .1 0",
  scooter: "M8.5 17.5h6c0-4 1.2-6.3 3-7.5L15.5 4.5H12M6 15.2a2.3 2.3 0 1 0 .1 0M18 15.2a2.3 2.3 0 1 0 .1 0",
  gauge: "M4 17a8.5 8.5 0 1 1 16 0M12 15l4-5",
  leaf: "M5 19C5 9 12 5 20 4c0 9-4 15-12 15M5 19c2-5 5-8 9-10",
  camera: "M3 8h4l2-3h6l2 3h4v11H3zM12 16.5a3.5 3.5 0 1 0 0-7 3.5 3.5 0 0 0 0 7",
  snow: "M12 3v18M4.2 7.5l15.6 9M19.8 7.5l-15.6 9",
  screen: "M3 5h18v11H3zM9 20h6M12 16v4",
};

const glyphOf: Partial<Record<number, keyof typeof glyphs>> = {
  [Category.generator]: "bolt",
  [Category.fuelTank]: "drop",
  [Category.fuelDispenser]: "drop",
  [Category.flowMeter]: "drop",
  [Category.borewell]: "drop",
  [Category.vehicle]: "truck",
  [Category.electricVehicle]: "scooter",
  [Category.tankerTruck]: "truck",
  [Category.cemsStation]: "leaf",
  [Category.aaqmsStation]: "leaf",
  [Category.eqmsStation]: "leaf",
  [Category.environmentStation]: "leaf",
  [Category.pellmoraMonitor]: "leaf",
  [Category.ipCamera]: "camera",
  [Category.coldStorage]: "snow",
  [Category.freezer]: "snow",
  [Category.chiller]: "snow",
  [Category.storageRoom]: "snow",
  [Category.displayBoard]: "screen",
};

const categoryIcon = (category: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="none" ` +
  `stroke="#5d6675" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round">` +
  `<path d="${glyphs[glyphOf[category] ?? "gauge"]}"/></svg>`;

/** Answers /media/categories/{id}.svg, the store's pictures and /media/cameras/{id}.svg. */
export function servePicture(pathname: string): string {
  const category = /^\/media\/categories\/(\d+)\.svg$/.exec(pathname)?.[1];
  return category ? categoryIcon(Number(category)) : (storePicture(pathname) ?? still);
}
