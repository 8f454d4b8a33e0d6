import { mean, pickBy, range } from "es-toolkit";
import {
  ThingCategoryId as Category,
  type AggregateValues,
  type DataWindow,
  type ParameterAttribute,
  type SiteDataRow,
  type ThingDataRow,
} from "@/data/records";
import type { Asset, Value } from "./asset";
import { MINUTE, periodStarts } from "./calendar";
import { now } from "./clock";
import { round } from "./noise";

const isNumber = (value: Value): value is number => typeof value === "number";

/** Samples that stand for a period when its average is taken. */
const samplesOf = (period: number) => Math.min(12, Math.max(3, period / 300));

/** Meters send how much they have counted in all; what the platform adds up itself is told by the minute. */
const isMeter = ({ parameters }: Asset["behaviour"], key: string) =>
  parameters.find((parameter) => parameter.key === key)?.source !== "derived_optional";

/** What a parameter came to in a span, with the attributes that were asked for. */
export function aggregate(
  { behaviour }: Asset,
  key: string,
  from: number,
  upto: number,
  attributes: readonly ParameterAttribute[],
): AggregateValues {
  const values: AggregateValues = {};
  const wants = (attribute: ParameterAttribute) => attributes.includes(attribute);
  const keys = [key];
  const valueAt = (time: number) => behaviour.values(keys, time)[0] ?? undefined;

  const sum = behaviour.sum?.(key, from, upto);
  if (sum !== undefined) {
    if (wants("sum")) values.sum = round(sum);
    if (wants("avg")) {
      values.avg = isMeter(behaviour, key)
        ? round((Number(valueAt(from)) + Number(valueAt(upto))) / 2)
        : round((sum * MINUTE) / Math.max(upto - from, MINUTE), 3);
    }
  } else if (wants("avg") || wants("min") || wants("max")) {
    const moments = behaviour.moments(key, from, upto, samplesOf(upto - from));
    const samples = moments.map((time) => behaviour.values(keys, time)[0]!).filter(isNumber);
    if (wants("avg") && samples.length > 0) values.avg = round(mean(samples), 3);
    if (wants("min") && samples.length > 0) values.min = Math.min(...samples);
    if (wants("max") && samples.length > 0) values.max = Math.max(...samples);
  }
  if (wants("initial")) values.initial = valueAt(from);
  if (wants("snapshot")) values.snapshot = valueAt(upto);
  if (wants("value")) values.value = valueAt(upto);
  const derived = behaviour.derived?.(key, from, upto);
  return derived ? { ...values, ...pickBy(derived, (_, attribute) => wants(attribute)) } : values;
}

/** The cars that partners lend also report the very moments at which a trip begins and ends. */
const ignitionsOf = ({ customer, behaviour }: Asset, from: number, upto: number) =>
  ((customer.is_vendor && behaviour.runs?.(from, upto)) || [])
    .flatMap(({ start, end }) => [start, end])
    .filter((time) => time >= from && time <= upto);

/** The platform keeps one row of each minute, whatever a thing sends. */
function rawRows(
  asset: Asset,
  { parameters, from_time, upto_time }: DataWindow,
  last: number,
): ThingDataRow[] {
  const first = from_time + ((((asset.id - from_time) % MINUTE) + MINUTE) % MINUTE);
  const end = Math.min(upto_time, last);
  const times = new Set([...range(first, end + 1, MINUTE), ...ignitionsOf(asset, from_time, end)]);
  return [...times]
    .toSorted((a, b) => a - b)
    .map((time) => {
      const values = asset.behaviour.values(parameters, time);
      const parameter_values = Object.fromEntries(parameters.map((key, index) => [key, values[index]]));
      return { thing_id: asset.id, time, parameter_values };
    });
}

/** What a question without parameters is answered with. */
const usualKeys = [
  "calculated_runhour",
  "distance_travelled",
  "fuel_consumption",
  "fuel_filled",
  "fuel_theft",
  "calculated_energy",
  "enrg",
  "load_percentage",
  "speed",
];

function aggregatedRows(asset: Asset, window: DataWindow, last: number): ThingDataRow[] {
  const { parameters, parameter_attributes, aggregation_period: period, from_time, upto_time } = window;
  const has = (key: string) => asset.behaviour.parameters.some((parameter) => parameter.key === key);
  const known = (parameters.length > 0 ? parameters : usualKeys).filter(has);
  return periodStarts(asset.customer.timezone, period, from_time, Math.min(upto_time, last))
    .filter((time) => time >= from_time)
    .map((time) => ({
      thing_id: asset.id,
      time,
      parameter_values: Object.fromEntries(
        known.map((key) => [
          key,
          aggregate(asset, key, time, Math.min(time + period, last), parameter_attributes),
        ]),
      ),
    }));
}

/** The rows of a thing for a window; nothing is known after its last report. */
export function rowsOf(asset: Asset, window: DataWindow): ThingDataRow[] {
  const last = asset.connection.lastReport(now());
  const from_time = Math.max(window.from_time, asset.commissioned);
  const rows = window.aggregation_period > 0 ? aggregatedRows : rawRows;
  return rows(asset, { ...window, from_time }, last);
}

const siteEquipment: number[] = [Category.siteAsset, Category.freezer, Category.chiller];

/** The rows of a site add up those of its metered equipment. */
export function siteRowsOf(site_id: number, assets: readonly Asset[], window: DataWindow): SiteDataRow[] {
  const equipment = assets.filter(
    (asset) => asset.site_id === site_id && siteEquipment.includes(asset.category),
  );
  const totals = new Map<number, SiteDataRow>();
  for (const { time, parameter_values } of equipment.flatMap((asset) => rowsOf(asset, window))) {
    const row = totals.get(time);
    if (!row) totals.set(time, { site_id, time, parameter_values });
    else {
      for (const [key, value] of Object.entries(parameter_values)) {
        row.parameter_values[key] = added(row.parameter_values[key], value);
      }
    }
  }
  return [...totals.values()];
}

type RowValue = SiteDataRow["parameter_values"][string];

function added(first: RowValue, second: RowValue): RowValue {
  if (typeof first === "number" && typeof second === "number") return round(first + second);
  if (typeof first !== "object" || typeof second !== "object") return first ?? second;
  return { ...first, ...second, sum: round((first?.sum ?? 0) + (second?.sum ?? 0)) };
}
