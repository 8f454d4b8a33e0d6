import { figureText, isCorvane, NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { RunStatus } from "@/data/records";
import type { GaugeValue } from "./records";

/** A value as a dial shows it. */
export interface Shown {
  needle: number | "NA";
  text: string;
  /** The machine stands: the needle would point at what nobody measures. */
  isIdle?: boolean;
  /** The needle is grey: nothing is delivered. */
  isPowerless?: boolean;
}

export function shownValue({ value }: GaugeValue): Shown {
  const number = numberOf(value);
  return Number.isNaN(number)
    ? { needle: NO_VALUE, text: NO_VALUE }
    : { needle: number, text: figureText(number) };
}

export const shownPower = (main: GaugeValue): Shown => ({
  ...shownValue(main),
  isPowerless: !numberOf(main.value),
});

const isStanding = ({ on_off_status }: GaugeValue) =>
  on_off_status === "" || on_off_status === RunStatus.stopped;

/**
 * Leading power factors arrive as they are, lagging ones one higher. The dial has 1 at its top and
 * falls to 0 on both sides.
 */
export function shownPowerFactor(main: GaugeValue): Shown {
  const shown = shownValue(main);
  const isIdle = isStanding(main);
  if (shown.needle === "NA") return { ...shown, isIdle };
  const isLagging = shown.needle > 1 || (shown.needle === 1 && numberOf(main.pf_lag) === 1);
  const factor = isLagging ? shown.needle - 1 : shown.needle;
  // A load that only lags takes no power at all: a bare 0.
  const text = isLagging && factor === 0 ? "0" : figureText(factor);
  return { needle: isLagging ? 2 - factor : factor, text, isIdle };
}

/** A set that stands has no frequency; this maker wants to see the last one. */
export function shownFrequency(main: GaugeValue, vendor_id: unknown): Shown {
  return isStanding(main) && !isCorvane(vendor_id)
    ? { needle: "NA", text: "--", isIdle: true }
    : shownValue(main);
}
