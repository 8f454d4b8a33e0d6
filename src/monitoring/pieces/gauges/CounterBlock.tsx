import type { ReactNode } from "react";
import { figureText } from "@/data/generator-figures";
import { wholeOf } from "@/data/lenient";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import type { Counter } from "./records";

/** Counters show whole units; times are texts already. */
function counterText({ value, decimals }: Counter): string {
  if (typeof value === "string" && value.includes(":")) return value;
  return figureText(decimals ? value : wholeOf(value), "", { decimals: decimals ?? 0 });
}

/** An amount that only grows. */
export const CounterBlock = ({ counter, children }: { counter: Counter; children?: ReactNode }) => (
  <section className="gauge-block counter-block" aria-label={counter.name}>
    <FlipMeter value={counterText(counter)} />
    <span className="gauge-name">{counter.unit ? `${counter.name} (${counter.unit})` : counter.name}</span>
    {children}
  </section>
);
