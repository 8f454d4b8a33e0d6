import { sortBy } from "es-toolkit";
import { figureText } from "@/data/generator-figures";
import { listOf, numberOf } from "@/data/lenient";
import type { DataAvailability, ThingDevice } from "@/data/records";
import type { TimeRange } from "@/data/time";

/** By their lowest value, ascending. */
export const availabilityBands = [
  { value: 1, color: "#781D0F", text: "Data Availability < 60%" },
  { value: 60, color: "#EE492F", text: "Data Availability 90 - 60%" },
  { value: 91, color: "#FC941D", text: "Data Availability > 90%" },
  { value: 100, color: "#50D99E", text: "Data Availability 100%" },
];

export interface Availability {
  time: number;
  /** A percentage with two decimals, or 0. */
  value: string | 0;
  tooltip_text: string;
}

/** Days or hours, ascending. */
export const availabilityOf = (entries: readonly DataAvailability[] | undefined): Availability[] =>
  sortBy(listOf(entries), ["timestamp"]).map(({ timestamp, data_availability }) => {
    const percent = numberOf(data_availability);
    const value = percent ? figureText(percent) : 0;
    return { time: timestamp, value, tooltip_text: `Data Availability: ${value}%` };
  });

export const percentWithin = (entries: readonly Availability[], [from, upto]: TimeRange) =>
  `${entries.find(({ time }) => time >= from && time <= upto)?.value ?? 0}%`;

/** The first three codes; from three on the list is left open. */
export const deviceCodes = (devices: readonly ThingDevice[]) =>
  devices
    .slice(0, 3)
    .map(({ qr_code }) => qr_code)
    .join(", ") + (devices.length >= 3 ? " ..." : "");
