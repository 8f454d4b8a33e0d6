import { range } from "es-toolkit";
import { figureText, litresOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import type { FuelRecord } from "./records";

const tenths = range(10);

/** How full the tank is, from "E" to "F", and when it was filled. */
export function FuelBlock({ fuel }: { fuel: FuelRecord }) {
  const { value, date } = fuel.last_fuel_filled;
  const { capacity, percent } = fuel;
  const litres = litresOf(percent, capacity);
  const isRated = numberOf(capacity) > 0;
  return (
    <section className="gauge-block fuel-block" aria-label="Fuel">
      <FigureIcon name="fuel" />
      <div className="fuel-bars" aria-hidden>
        E
        {tenths.map((tenth) => (
          <i
            key={tenth}
            className={classes(tenth * 10 < (percent ?? 0) && "filled")}
            style={{ height: 8 + tenth * 4 }}
          />
        ))}
        F
      </div>
      <strong className="gauge-value">
        {isRated ? `${figureText(litres, "L")} / ${figureText(capacity, "L")}` : figureText(percent, "%")}
      </strong>
      <span className="gauge-name">
        Last Fuel Filled: {value || "NA"}
        {value && date && <small>(Filled on {date})</small>}
      </span>
    </section>
  );
}
