import type { AggregateValues, DataWindow, ParameterAttribute, ThingDataRow } from "@/data/records";
import type { Asset, Value } from "./asset";
import { MINUTE, periodStarts } from "./calendar";
import { now } from "./clock";
import { round } from "./noise";

const isNumber = (value: Value): value is number => typeof value === "number";

/** Samples that stand for a period when its average is taken. */
const samplesOf = (period: number) => Math.min(12, Math.max(3, period / 300));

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
  const reports = Math.max(1, (upto - from) / MINUTE);
  if (wants("avg") || wants("min") || wants("max") || (wants("sum") && sum === undefined)) {
    const samples = behaviour
      .moments(key, from, upto, samplesOf(upto - from))
      .map((time) => behaviour.values(keys, time)[0]!)
      .filter(isNumber);
    if (samples.length > 0) {
      const mean = samples.reduce((total, value) => total + value, 0) / samples.length;
      if (wants("avg")) values.avg = round(sum === undefined ? mean : sum / reports, 3);
      if (wants("min")) values.min = Math.min(...samples);
      if (wants("max")) values.max = Math.max(...samples);
      if (wants("sum")) values.sum = round(mean * reports);
    }
  }
  if (wants("sum") && sum !== undefined) values.sum = round(sum);
  if (wants("initial")) values.initial = valueAt(from);
  if (wants("snapshot")) values.snapshot = valueAt(upto);
  if (wants("value")) values.value = valueAt(upto);
  return values;
}

function rawRows(
  asset: Asset,
  { parameters, from_time, upto_time }: DataWindow,
  last: number,
): ThingDataRow[] {
  const rows: ThingDataRow[] = [];
  const first = asset.connection.lastReport(from_time);
  for (
    let time = first < from_time ? first + MINUTE : first;
    time <= Math.min(upto_time, last);
    time += MINUTE
  ) {
    const values = asset.behaviour.values(parameters, time);
    rows.push({
      thing_id: asset.id,
      time,
      parameter_values: Object.fromEntries(parameters.map((key, index) => [key, values[index]])),
    });
  }
  return rows;
}

function aggregatedRows(asset: Asset, window: DataWindow, last: number): ThingDataRow[] {
  const { parameters, parameter_attributes, aggregation_period: period, from_time, upto_time } = window;
  const known = parameters.filter((key) =>
    asset.behaviour.parameters.some((parameter) => parameter.key === key),
  );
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
