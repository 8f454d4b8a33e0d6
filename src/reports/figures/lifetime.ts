import { lifetimeSecondsOf, parameterOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { Thing } from "@/data/records";

/** 0 for what a thing never had; nothing where the platform has a record without a sum. */
function lifetimeSumOf(thing: Thing, key: string): number | undefined {
  const lifetime = parameterOf(thing, key)?.aggregated_value?.lifetime;
  const sum = lifetime ? numberOf(lifetime.sum) : 0;
  return Number.isFinite(sum) ? sum : undefined;
}

/** Seconds, litres and kWh of a thing's whole life. Its own counters go before the platform's sums. */
export function lifetimeOf(thing: Thing) {
  const counted = numberOf(parameterOf(thing, "enrg")?.value);
  return {
    seconds: lifetimeSecondsOf(thing) || lifetimeSumOf(thing, "calculated_runhour"),
    fuel: lifetimeSumOf(thing, "fuel_consumption"),
    energy: counted > 0 ? counted : lifetimeSumOf(thing, "calculated_energy"),
  };
}
