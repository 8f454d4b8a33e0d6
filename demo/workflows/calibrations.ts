/*
 * Keeps a list of gas calibrations and works out how far each has come. The list is built once and
 * its objects are shared, so a start set on one shows in every later lookup. No progress is
 * stored: runOf and calibrationOrdersOf derive it from the start time and the clock.
 */
import { once } from "es-toolkit";
import type { CalibrationRunDetails, ServiceTicket } from "@/data/records";
import { customers } from "../customers";
import { analysersOf } from "../world/analysers";
import type { Asset } from "../world/asset";
import { assetsOf } from "../world/assets";
import { DAY, HOUR } from "../world/calendar";
import { now, startedAt } from "../world/clock";
import { between, round } from "../world/noise";

/**
 * The ending is settled when the list is built, but runOf reveals it only after the run is over.
 */
export interface Calibration {
  id: number;
  asset: Asset;
  type: string;
  gas: string;
  raised_at: number;
  start?: { at: number; by: string };
  ending: "success" | "failed" | "aborted";
}

/** Short enough to be watched. */
const DURATION = 12;

const stages = [
  ["triggered", 0],
  ["purging", 1],
  ["measuring", 3],
] as const;

const results = {
  success: { status: 1, stage: "completed", message: "The drift is within its limit." },
  failed: { status: 2, stage: "failed", message: "The drift is beyond its limit." },
  aborted: { status: 3, stage: "aborted", message: "The analyser stopped answering." },
};

/** Every third day each station was checked; the newest check waits for its start. */
export const calibrations = once((): Calibration[] =>
  customers
    .filter(({ features }) => features.includes("RemoteCalibration:RemoteCalibration"))
    .flatMap(assetsOf)
    .filter((asset) => analysersOf(asset).parts)
    .flatMap((asset) =>
      Array.from({ length: 14 }, (_, age) => {
        // Age 0 is the newest check and age 13 lies 39 days before it. Each station is an hour
        // earlier than the one before, so their checks don't coincide.
        const raised_at = startedAt - age * 3 * DAY - (asset.index + 1) * HOUR;
        // The endings repeat every six checks: ages 3 and 9 failed, 5 and 11 were aborted.
        const endings = ["success", "success", "success", "failed", "success", "aborted"] as const;
        // Ages 2, 6 and 10 cover all gases, the others just the first one.
        return {
          asset,
          type: age % 2 ? "span" : "zero",
          gas: age % 4 === 2 ? "all" : analysersOf(asset).parts![0]!.parameters_measured[0]!,
          raised_at,
          start: age > 0 ? { at: raised_at + 600, by: "Asha Menon" } : undefined,
          ending: endings[age % endings.length]!,
        };
      }),
    )
    .map((calibration, place) => ({ ...calibration, id: place + 1 })),
);

/**
 * Accepts an id as text, too; what isn't a number becomes NaN and finds nothing.
 */
export const calibrationOf = (id: unknown) => calibrations().find((one) => one.id === Number(id));

const gasesOf = ({ asset, gas }: Calibration) =>
  gas === "all" ? analysersOf(asset).parts![0]!.parameters_measured : [gas];

const hasEnded = ({ start }: Calibration) => start !== undefined && now() >= start.at + DURATION;

/** A run is a function of the time since its start. */
export function runOf(calibration: Calibration): CalibrationRunDetails {
  const { id, type, gas, start, ending } = calibration;
  if (!start) return { type, gas, duration: DURATION, rc_status: "pending", stages: [], data: [] };
  const elapsed = Math.min(now() - start.at, DURATION);
  const target = type === "span" ? 250.5 : 0;
  // Depends on the calibration and the gas but not on the time, so the drift stays the same
  // through the run and in its result.
  const driftOf = (place: number) => between(0.2, 1.5, id, place) + (ending === "failed" ? 5 : 0);
  const readingsAt = (second: number) =>
    gasesOf(calibration).map((key, place) => {
      // The reading starts near 60, or 20 more for each further gas, and halves its distance every
      // second. With target 0 and drift 1 the first gas reads 62.5, 32.5, 17.5 and ends close to
      // 2.5.
      const v = target + driftOf(place) * 2.5 + (60 + 20 * place - target) * 0.5 ** second;
      return [key, { v: round(v), d: round(v - target) }] as const;
    });
  const reached = stages.filter(([, second]) => second <= elapsed);
  const { stage, message } = results[ending];
  const drift_percent = Object.fromEntries(gasesOf(calibration).map((key, place) => [key, driftOf(place)]));
  // Stage times are in milliseconds, the readings' in seconds. The closing stage and the result
  // appear only after 12 seconds, and the result is the sign by which the socket side stops
  // following a run. An aborted run gives no drift.
  return {
    type,
    gas,
    duration: DURATION,
    rc_status: hasEnded(calibration) ? ending : "ongoing",
    triggered_by_user_name: start.by,
    stages: [...reached, ...(hasEnded(calibration) ? [[stage, DURATION] as const] : [])].map(
      ([name, second]) => ({
        type: name,
        time: (start.at + second) * 1000,
      }),
    ),
    data: Array.from({ length: elapsed }, (_, second) => ({
      t: start.at + second,
      ...Object.fromEntries(readingsAt(second)),
    })),
    ...(hasEnded(calibration) && { result: { message, ...(ending !== "aborted" && { drift_percent }) } }),
  };
}

const ONGOING = 4;

/**
 * Status 0 waits for its start and 4 is under way; 1 to 3 are the endings. The end is tested
 * first, because an ended run has a start as well.
 */
export const calibrationOrdersOf = (assets: readonly Asset[]): ServiceTicket[] =>
  calibrations()
    .filter(({ asset }) => assets.includes(asset))
    .toSorted((one, other) => other.raised_at - one.raised_at)
    .map((calibration) => ({
      id: calibration.id,
      type: "calibration",
      status: hasEnded(calibration) ? results[calibration.ending].status : calibration.start ? ONGOING : 0,
      customer_id: calibration.asset.customer.id,
      entity_id: calibration.asset.id,
      generated_at: calibration.raised_at,
      ticket_data: { type: calibration.type, duration: DURATION, param: gasesOf(calibration) },
    }));
