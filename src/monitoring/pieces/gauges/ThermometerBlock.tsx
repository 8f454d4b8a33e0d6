import { clamp } from "es-toolkit";
import { figureText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { GaugeValue } from "./records";

/** Where the scale begins and ends in the drawing. */
const [BOTTOM, TOP] = [100, 12];

/** A temperature as a column; one that is missing leaves the glass empty. */
export function ThermometerBlock({ main: { name, value, unit, min, max } }: { main: GaugeValue }) {
  const degrees = numberOf(value);
  const heightOf = (mark: number) => BOTTOM - ((BOTTOM - TOP) * (clamp(mark, min, max) - min)) / (max - min);
  return (
    <section className="gauge-block" aria-label={name}>
      <svg className="thermometer" viewBox="0 0 100 140" aria-hidden>
        <path className="thermometer-glass" d="M41 12a9 9 0 0 1 18 0v95a16 16 0 1 1-18 0z" />
        {!Number.isNaN(degrees) && (
          <g className="thermometer-column">
            <circle cx="50" cy="120" r="11" />
            <rect x="46" y={heightOf(degrees)} width="8" height={120 - heightOf(degrees)} rx="2" />
          </g>
        )}
        {[min, (min + max) / 2, max].map((mark) => (
          <text key={mark} x="66" y={heightOf(mark) + 4}>
            {mark}
          </text>
        ))}
      </svg>
      <strong className="gauge-value">{figureText(value, unit)}</strong>
      <span className="gauge-name">{name}</span>
    </section>
  );
}
