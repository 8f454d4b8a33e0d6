import { pickBy, round, uniq, upperFirst } from "es-toolkit";
import { decimals } from "@/data/days/texts";
import { parameterOf } from "@/data/generator-figures";
import { listOf, numberOf } from "@/data/lenient";
import type { CalibrationRunDetails, CalibrationSample, Thing } from "@/data/records";
import { formatTime, pickedDay, userZone } from "@/data/time";
import type { GraphData } from "@/kit/charts/graph-data";
import { timeGraph } from "@/kit/charts/time-graph";
import { plainText } from "@/kit/text/markup";
import { plainUnit } from "@/kit/text/plain-unit";
import { analysersOf, parameterNames, setupOf } from "./rows";

type Run = CalibrationRunDetails;

/** A message says only what it knows. An empty list is something; 0 and an empty text are not. */
export const withUpdate = (run: Run | undefined, update: Run): Run => ({
  ...run,
  ...pickBy(update, Boolean),
});

const typeNames: Record<string, string | undefined> = { span: "Span Calibration", zero: "Zero Calibration" };

export const titleOf = (id: string, run: Run | undefined) => `#${id} ${typeNames[run?.type ?? ""] ?? ""}`;

export const isWaiting = ({ rc_status }: Run) => !rc_status || rc_status === "pending";

export function getCalibrationGasKeys({ gas }: Run, thing: Thing | undefined): string[] {
  return gas && gas !== "all" ? [gas].flat() : listOf(analysersOf(thing)[0]?.parameters_measured);
}

/** No drift is not worth a line. */
export const driftsOf = (run: Run, thing: Thing | undefined): string[] =>
  getCalibrationGasKeys(run, thing).flatMap((key) => {
    const drift = numberOf(run.result?.drift_percent?.[key]);
    return drift ? `${parameterNames(thing, [key])[0] ?? key} : ${decimals(drift)}%` : [];
  });

export const getStages = ({ stages, triggered_by_user_name: user }: Run) =>
  listOf(stages).map(({ type, time }) => ({
    name: upperFirst(type) + (type === "triggered" && user ? ` by ${user}` : ""),
    time: time ? formatTime(time / 1000, "DD MMM YYYY, HH:mm") : "",
  }));

const palette = (
  "#7271d1 #07adb1 #c973c2 #f28f3d #e07575 #9ad8e3 #97e8d4 #85d6a2 " +
  "#f0e967 #80f24b #d46846 #c1db5e #b87a40 #8e75bd #59739c #f25a73"
).split(" ");

export const gasParameters = (run: Run, thing: Thing | undefined) =>
  getCalibrationGasKeys(run, thing).flatMap((key, place) => {
    const parameter = parameterOf(thing, key);
    return parameter
      ? { key, colour: palette.at(place), name: plainText(parameter.name), unit: plainUnit(parameter.unit) }
      : [];
  });

function readingOf(sample: CalibrationSample, key: string) {
  const reading = sample[key];
  return typeof reading === "object" && reading
    ? { value: numberOf(reading.v), deviation: numberOf(reading.d) }
    : undefined;
}

export function rawTableData(run: Run, thing: Thing | undefined) {
  const parameters = gasParameters(run, thing);
  const columns = parameters.flatMap(({ key, name, unit }) => [
    { title: `${name} (${unit})`, dataIndex: key },
    { title: `Deviation (${unit})`, dataIndex: `${key}_deviation` },
  ]);
  const rows = listOf(run.data).map((sample, place) => {
    const row: Record<string, string> = { key: String(place), time: formatTime(sample.t, "HH:mm:ss") };
    for (const { key } of parameters) {
      const reading = readingOf(sample, key);
      row[key] = decimals(reading?.value);
      row[`${key}_deviation`] = decimals(reading?.deviation);
    }
    return row;
  });
  return { columns: [{ title: "Time", dataIndex: "time" }, ...columns], rows };
}

/** Gases of one unit share an axis; a narrow chart has room to draw only the first two. A reading below 0 is a gap. */
export function makeFinalGraphData(run: Run, thing: Thing | undefined, drawnAxes = Infinity): GraphData {
  const parameters = gasParameters(run, thing);
  const units = uniq(parameters.map(({ unit }) => unit));
  const series = parameters.map(({ key, colour, name, unit }) => ({
    type: "area",
    name,
    yAxis: units.indexOf(unit),
    color: colour,
    tooltip: { valueSuffix: ` ${unit}` },
    data: listOf(run.data).flatMap((sample) => {
      const value = readingOf(sample, key)?.value;
      return value === undefined ? [] : [[sample.t * 1000, value >= 0 ? round(value, 2) : null]];
    }),
  }));
  const axes = units.map((unit, place) => ({
    title: { text: unit },
    opposite: place % 2 === 1,
    visible: place < drawnAxes,
  }));
  const look = { title: "Raw Trend", height: 230, timezone: userZone() };
  // With the unit, which tells the axis.
  const labelFormat = "{name},{userOptions.tooltip.valueSuffix}";
  const legend = { enabled: parameters.length > 1, margin: 0, padding: 0, labelFormat };
  return timeGraph(look, series, axes.length > 0 ? { yAxis: axes, legend } : undefined);
}

/** The analyser and the gas cylinder of a run. A list of gases has neither. */
export function equipmentOf(run: Run, thing: Thing | undefined) {
  const keys = Array.isArray(run.gas) ? [] : getCalibrationGasKeys(run, thing);
  const part = analysersOf(thing).find(({ parameters_measured }) =>
    listOf(parameters_measured).some((key) => keys.includes(key)),
  );
  const cylinders = setupOf(thing).calibration ?? {};
  const spanGas = keys.filter((key) => key !== "zero" && cylinders[key]).pop();
  const cylinder =
    run.type === "zero" ? cylinders.zero : run.type === "span" && spanGas ? cylinders[spanGas] : undefined;
  const concentration = numberOf(cylinder?.cyl_conc_in_ppm) * (numberOf(cylinder?.cyl_conc_factor) || 1);
  const due = Number(cylinder?.cyl_due);
  const filled = <Key extends string>(texts: Record<Key, string | number | undefined>) =>
    Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, String(text || "NA")])) as Record<
      Key,
      string
    >;
  return {
    analyzer: filled({
      make: part?.make,
      model: part?.model,
      serial: part?.serial_no,
      status: part?.status_flag,
      certification: part?.certification,
      parameters: parameterNames(thing, part?.parameters_measured).join(", "),
    }),
    cylinder: filled({
      Number: cylinder?.cyl_no,
      Concentration: Number(concentration.toPrecision(12)),
      "Due Date": due > 0 ? formatTime(pickedDay(due), "DD MMM YYYY, HH:mm") : "",
      Supplier: cylinder?.cyl_supl_by,
      Certification: cylinder?.cyl_cert?.name,
    }),
    certificateLink: cylinder?.cyl_cert?.link,
    docs: listOf(cylinder?.docs),
  };
}
