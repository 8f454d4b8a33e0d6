import { figureText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import type { PhaseReading } from "./records";

/** The same value on each phase; phases without one step back. */
export function PhaseTiles({ readings = [] }: { readings?: readonly PhaseReading[] }) {
  if (readings.length === 0) return null;
  return (
    <ul className="phase-tiles">
      {readings.map(({ name, value }) => (
        <li key={name} className={classes(!numberOf(value) && "opacity-low")}>
          <strong>{figureText(value)}</strong>
          <span>{name.slice(name.lastIndexOf(" ") + 1)}</span>
        </li>
      ))}
    </ul>
  );
}
