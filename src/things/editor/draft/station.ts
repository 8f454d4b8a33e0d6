import { difference, isPlainObject, mapValues, omit, pickBy, without } from "es-toolkit";
import { listOf } from "@/data/lenient";
import {
  type AnalyserPart,
  type BoardDataPush,
  type CalibrationEntry,
  type CpcbDataPush,
  type Fields,
  type StationAttributes,
  type ThingAttributes,
  ThingCategoryId as Category,
  type ThingInfo,
} from "@/data/records";
import { type ByGroup, listCheckedParams } from "../../shared/catalogue";
import { checkPollutionApplication } from "../../shared/systems";

/** Its id at the central board stays with it when its serial number, under which that is stored, is corrected. */
export type Analyser = AnalyserPart & { cpcb_id?: string };

/** What pollution stations and flow meters have beside, or instead of, machine information. */
export interface Station {
  analysers: Analyser[];
  camera_id: string;
  cpcb: CpcbDataPush;
  spcb: BoardDataPush;
  wrd: BoardDataPush;
  /** Durations stand in minutes and seconds. */
  calibration: Record<string, CalibrationEntry>;
  /** Gases that were unticked: their cylinders are dropped with the save. */
  uncalibrated: string[];
}

export const ZERO = "zero";

export const hasCalibration = (category?: number) =>
  category === Category.cemsStation || category === Category.aaqmsStation;

export const hasDataPush = (category?: number) =>
  checkPollutionApplication(category) || category === Category.flowMeter;

const blank = (...names: string[]) => Object.fromEntries(names.map((name) => [name, ""]));

export const emptyAnalyser = (): Analyser => ({
  ...blank("vendor", "make", "model", "certification", "serial_no", "status_flag"),
  parameters_measured: [],
});

const emptySpcb = blank(
  "station_name",
  "station_id",
  "industry_id",
  "organization_id",
  "station_long_name",
  "site_id",
  "aes_encryption_key",
  "data_push_token",
  "site_private_key",
  "site_public_key",
  "server_public_key",
);

function inMinutes({ check_duration, ...entry }: CalibrationEntry): CalibrationEntry {
  const seconds = Number(check_duration);
  if (!(seconds > 0)) return entry;
  return { ...entry, check_duration_min: Math.floor(seconds / 60), check_duration_sec: seconds % 60 };
}

export function stationOf(attributes: ThingAttributes): Station {
  const stored = attributes as StationAttributes;
  const parts = listOf(stored.parts).map((part) => ({
    ...part,
    parameters_measured: listOf(part.parameters_measured),
    cpcb_id: stored.cpcb_data_push_details?.analyzers?.[String(part.serial_no)],
  }));
  // Of a gas that was just taken out, a saved record still has the key.
  const calibration = pickBy({ ...stored.calibration }, (entry) => entry !== undefined);
  return {
    analysers: parts.length > 0 ? parts : [emptyAnalyser()],
    camera_id: String(attributes.camera_id ?? ""),
    cpcb: { industry_id: "", station_id: "", ...stored.cpcb_data_push_details },
    spcb: { ...emptySpcb, ...stored.spcb_data_push_details },
    wrd: { ...stored.wrd_data_push_details },
    calibration: mapValues(calibration, (entry) => inMinutes(entry ?? {})),
    uncalibrated: [],
  };
}

export const measuredKeys = ({ analysers }: Pick<Station, "analysers">) =>
  analysers.flatMap(({ parameters_measured }) => parameters_measured);

export const calibratedGases = ({ calibration }: Station) =>
  Object.keys(calibration).filter((key) => key !== ZERO);

/** The zero gas is of no use alone. */
function withoutGases(station: Station, keys: readonly string[]): Station {
  if (!keys.some((key) => key in station.calibration)) return station;
  const left = { ...station, calibration: omit(station.calibration, keys) };
  return calibratedGases(left).length > 0 ? left : { ...station, calibration: {} };
}

/** A gas that is ticked again stands last, with its cylinder as it was. */
export const withCalibration = (station: Station, gas: string, isTicked: boolean): Station => ({
  ...station,
  calibration: { ...omit(station.calibration, [gas]), [gas]: station.calibration[gas] ?? {} },
  uncalibrated: isTicked ? without(station.uncalibrated, gas) : [...station.uncalibrated, gas],
});

/** A station with the parameters that are recorded. */
export interface Measuring {
  station: Station;
  selection: ByGroup<string[]>;
}

const unrecorded = ({ station, selection }: Measuring) =>
  difference(measuredKeys(station), listCheckedParams(selection));
const unmeasured = (station: Station) => difference(calibratedGases(station), measuredKeys(station));

/**
 * What is shown and saved. A parameter that isn't recorded has no analyser, and a gas that isn't measured no
 * cylinder; but the draft keeps both, for whoever ticks them again. What was stored so `before` stays.
 */
export function recordedStation(now: Measuring, before?: Measuring): Station {
  const gone = difference(unrecorded(now), before ? unrecorded(before) : []);
  const analysers = now.station.analysers.map((analyser) => ({
    ...analyser,
    parameters_measured: difference(analyser.parameters_measured, gone),
  }));
  const station = { ...now.station, analysers };
  const idle = difference(unmeasured(station), before ? unmeasured(before.station) : []);
  return withoutGases(station, [...station.uncalibrated, ...idle]);
}

function trimmed<Value>(value: Value): Value {
  if (typeof value === "string") return value.trim() as Value;
  if (Array.isArray(value)) return value.map(trimmed) as Value;
  return isPlainObject(value) ? (mapValues(value, trimmed) as Value) : value;
}

function getDataPushDetails(station: Station): StationAttributes {
  const { cpcb, spcb, analysers } = station;
  const measured = measuredKeys(station);
  const analyzers = Object.fromEntries(
    analysers.flatMap(({ serial_no, cpcb_id }) => (serial_no && cpcb_id ? [[serial_no, cpcb_id]] : [])),
  );
  const parameter_details = listOf(spcb.parameter_details).filter(({ name }) => measured.includes(name));
  return trimmed({
    cpcb_data_push_details: { ...cpcb, analyzers },
    spcb_data_push_details: { ...spcb, parameter_details },
  });
}

/** The board's ids stand under the analysers' serial numbers: of two under one number, one would be lost. */
export function losesBoardId({ analysers }: Station) {
  const known = analysers.filter(({ serial_no, cpcb_id }) => serial_no && cpcb_id);
  return known.some(({ serial_no, cpcb_id }) =>
    known.some((other) => other.serial_no === serial_no && other.cpcb_id !== cpcb_id),
  );
}

/** Without the blanks around a pasted number, under which the board's id would stand, too. A stored number is known as it is. */
export function withTidySerials(station: Station, stored?: Pick<ThingInfo, "thing_details">) {
  const { parts } = (stored?.thing_details ?? {}) as StationAttributes;
  const known = listOf(parts).map(({ serial_no }) => serial_no);
  const analysers = station.analysers.map((analyser) =>
    known.includes(analyser.serial_no) ? analyser : { ...analyser, serial_no: analyser.serial_no?.trim() },
  );
  return { ...station, analysers };
}

const wholeOf = (typed: unknown) => Number.parseInt(String(typed), 10);

function storedCalibration({ check_duration_min, check_duration_sec, ...entry }: CalibrationEntry) {
  const [minutes, seconds] = [check_duration_min, check_duration_sec].map((part) =>
    Math.max(wholeOf(part) || 0, 0),
  );
  const numbers = {
    check_duration: 60 * minutes! + seconds! || Number.NaN,
    cyl_channel_no: wholeOf(entry["cyl_channel_no"]),
    cyl_conc_in_ppm: Number.parseFloat(String(entry["cyl_conc_in_ppm"])),
    cyl_conc_factor: Number.parseFloat(String(entry["cyl_conc_factor"])),
  };
  return pickBy({ ...entry, ...numbers }, (value) => !Number.isNaN(value));
}

/** What a thing of this category stores of it. */
export function stationAttributes(station: Station, category?: number): Fields {
  if (category === Category.flowMeter) return { wrd_data_push_details: station.wrd };
  if (!checkPollutionApplication(category)) return {};
  return {
    parts: station.analysers.map((analyser) => omit(analyser, ["cpcb_id"])),
    camera_id: category === Category.eqmsStation ? station.camera_id : "",
    ...getDataPushDetails(station),
    ...(hasCalibration(category) && { calibration: mapValues(station.calibration, storedCalibration) }),
  };
}
