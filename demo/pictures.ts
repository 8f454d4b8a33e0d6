import {
  mdiCurrentAc,
  mdiGasStationOutline,
  mdiGauge,
  mdiGrain,
  mdiMolecule,
  mdiMoleculeCo2,
  mdiStorageTankOutline,
  mdiThermometer,
  mdiVolumeHigh,
  mdiWaterOutline,
  mdiWaterPercent,
  mdiWaves,
  mdiWavesArrowUp,
  mdiWeatherWindy,
} from "@mdi/js";
import { mapValues } from "es-toolkit";
import { buildThingCategories } from "@/data/categories";
import { signOfKind } from "@/data/categories/kind-signs";
import { mapIconsOf } from "@/data/categories/pins";
import { signOfFigure } from "@/kit/icons/figure-signs";
import { still } from "./cameras/yard";
import { storePicture } from "./store/pictures";

const signPicture = (sign: string, colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="48" height="48" viewBox="0 0 24 24" fill="${colour}">` +
  `<path d="${sign}"/></svg>`;

/** Of the figures that only the platform has pictures for. */
const signs: Record<string, string | undefined> = {
  temperature: mdiThermometer,
  humid: mdiWaterPercent,
  humidity: mdiWaterPercent,
  "pc0.5": mdiGrain,
  "pm2.5": mdiGrain,
  pm10: mdiGrain,
  co2: mdiMoleculeCo2,
  no2: mdiMolecule,
  so2: mdiMolecule,
  ph3: mdiMolecule,
  tvoc: mdiMolecule,
  noise: mdiVolumeHigh,
  wspeed: mdiWeatherWindy,
  pressure: mdiGauge,
  motor_current_1: mdiCurrentAc,
  flow: mdiWaves,
  flow_rate_1: mdiWaves,
  t_flow: mdiWaterOutline,
  totalizer: mdiWaterOutline,
  gw_level: mdiWavesArrowUp,
  water_level: mdiWavesArrowUp,
  totv: mdiGasStationOutline,
  ext_fuel_tank_volume: mdiStorageTankOutline,
};

const signOf = (figure: string) => signOfFigure(figure) ?? signs[figure];

/** The address of a parameter's picture; cards tell those without one by a letter. */
export function figurePicture({ key, name }: { key: string; name: string }): string | undefined {
  // Under the key of an engine's coolant, rooms report their air.
  const figure = name === "Temperature" ? "temperature" : key;
  return signOf(figure) && `/media/figures/${figure}.svg`;
}

/** As they are sent: with addresses of their pins, since the pictures themselves would outweigh many a list of things. */
export const sentCategories = (isPellmora: boolean) =>
  buildThingCategories(isPellmora).map((category) => {
    const map = category.pages?.map;
    if (typeof map === "object" && map.map_icons) {
      map.map_icons = mapValues(map.map_icons, (_, state) => `/media/pins/${category.id}/${state}.svg`);
    }
    return category;
  });

function pinPicture(place: string) {
  const [category, state] = place.split("/");
  const picture = mapIconsOf(Number(category))[state as "online"] ?? "";
  return decodeURIComponent(picture.slice(picture.indexOf(",") + 1));
}

/**
 * Answers /media/categories/{id}.svg, /media/pins/{category}/{state}.svg, /media/figures/{key}.svg, the store's
 * pictures and /media/cameras/{id}.svg.
 */
export function servePicture(pathname: string): string {
  const [, kind, name = ""] = /^\/media\/(categories|figures|pins)\/(.+)\.svg$/.exec(pathname) ?? [];
  if (kind === "categories") return signPicture(signOfKind(Number(name)) ?? mdiGauge, "#78828f");
  if (kind === "pins") return pinPicture(name);
  if (kind === "figures") return signPicture(signOf(name) ?? mdiGauge, "#5d6675");
  return storePicture(pathname) ?? still;
}
