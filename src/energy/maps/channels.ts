import { parameterOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import { getParamDisplayUnit } from "@/data/parameters";
import type { Thing } from "@/data/records";
import { figureOf, latestOf, levelChart, type TrendChart } from "@/monitoring";

export interface Channel {
  /** From 1; it ends the keys of the channel's parameters. */
  number: number;
  name: string;
}

const measures = [
  ["Voltage", "volt"],
  ["Current", "curr"],
  ["Power", "watt"],
] as const;

export function getChannels({ thing_details }: Thing): Channel[] {
  const length = Number.parseInt(String(thing_details?.number_of_channels), 10) || 0;
  return Array.from({ length }, (_, place) => ({
    number: place + 1,
    name: String(thing_details?.[`channel_${place + 1}`] || `Channel ${place + 1}`),
  }));
}

export const channelFiguresOf = (thing: Thing, row: LatestRow, { number }: Channel) =>
  measures.map(([name, stem]) => {
    const key = stem + number;
    return figureOf(key, name, latestOf(thing, row, key), getParamDisplayUnit(parameterOf(thing, key)?.unit));
  });

export const channelChartsOf = ({ number }: Channel): TrendChart[] => [
  ...measures.map(([name, stem]) => levelChart(name, stem + number)),
  { title: "Energy", series: [{ key: `calculated_energy_${number}`, kind: "sum" }] },
];
