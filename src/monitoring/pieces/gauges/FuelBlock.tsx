import ExperimentOutlined from "@ant-design/icons/ExperimentOutlined";
import { range } from "es-toolkit";
import { figureText } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import type { FuelRecord } from "./records";

const tenths = range(10);

/** How full the tank is, from "E" to "F", and when it was filled. */
export function FuelBlock({ fuel }: { fuel: FuelRecord }) {
  const { value, date } = fuel.last_fuel_filled;
  const capacity = numberOf(fuel.capacity) || 0;
  const level = numberOf(fuel.level);
  const percent = capacity > 0 ? (100 * level) / capacity : 0;
  return (
    <section className="gauge-block fuel-block" aria-label="Fuel">
      <ExperimentOutlined aria-hidden />
      <div className="fuel-bars" aria-hidden>
        E
        {capacity > 0 &&
          tenths.map((tenth) => (
            <i
              key={tenth}
              className={classes(tenth * 10 < percent && "filled")}
              style={{ height: 8 + tenth * 4 }}
            />
          ))}
        F
      </div>
      <strong className="gauge-value">
        {figureText(level, "L")} / {figureText(capacity, "L")}
      </strong>
      <span className="gauge-name">
        Last Fuel Filled: {value || "NA"}
        {value && date && <small>(Filled on {date})</small>}
      </span>
    </section>
  );
}
