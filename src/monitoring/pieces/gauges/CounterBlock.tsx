import type { ReactNode } from "react";
import { NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import type { Counter } from "./records";

/** Counters show whole units; times are texts already. */
function counterText(value: Counter["value"]): string {
  if (typeof value === "string" && value.includes(":")) return value;
  const number = numberOf(value);
  return Number.isNaN(number) ? NO_VALUE : String(Math.trunc(number));
}

/** An amount that only grows. */
export const CounterBlock = ({ counter, children }: { counter: Counter; children?: ReactNode }) => (
  <section className="gauge-block" aria-label={counter.name}>
    <FlipMeter value={counterText(counter.value)} />
    <span className="gauge-name">
      {counter.name} ({counter.unit})
    </span>
    {children}
  </section>
);
