import { mapValues, omit, xor } from "es-toolkit";
import type { CalibrationRecord, CalibrationSet } from "@/data/socket";
import { holdsEdits } from "@/data/edits";
import { laidOver } from "@/data/laid-over";

/** A number as the devices read it: no comma, and no point at either end. */
export function isCalibrationValue(value: unknown): boolean {
  const text = String(value ?? "").trim();
  return text !== "" && Number.isFinite(Number(text)) && !/^\.|\.$/.test(text);
}

/** One parameter's new record; without a record it is deleted. */
export interface CalibrationChange {
  key: string;
  record?: CalibrationRecord;
}

/**
 * The service takes only whole sets, and somebody else may have changed this one since it was `seen`. A new parameter
 * is sent by the device; a stored one without a flag is not.
 */
export function changedSet(
  stored: CalibrationSet,
  { key, record }: CalibrationChange,
  seen = stored,
): Required<CalibrationSet> {
  const before = stored.calibrations ?? {};
  const calibrations = record
    ? { ...before, [key]: laidOver(before[key] ?? record, seen.calibrations?.[key], record) }
    : omit(before, [key]);
  const isOn = (name: string) => !(name in before) || stored.data_sending_configs?.[name] === "on";
  return {
    calibrations,
    data_sending_configs: mapValues(calibrations, (_, name) => (isOn(name) ? "on" : "off")),
  };
}

/** Whether a message holds the set that was sent. */
export function isEchoOf(sent: Required<CalibrationSet>, answer: CalibrationSet): boolean {
  const heard = answer.calibrations ?? {};
  const keys = Object.keys(sent.calibrations);
  return (
    xor(keys, Object.keys(heard)).length === 0 &&
    keys.every((key) => holdsEdits(heard[key]!, sent.calibrations[key]!))
  );
}
