import type { ThingsDigest } from "@/data/digest";
import { fuelFlagsOf } from "@/data/generator-figures";
import type { LatestRow } from "@/data/live";
import type { Mission, Thing } from "@/data/records";
import { FuelTankGauge } from "@/kit/figures/FuelTankGauge";
import { CardFigures } from "../panel-card/CardFigures";
import { fuelFiguresOf, panelReadings } from "./panel-figures";
import { Section } from "./Section";
import type { Units } from "./run-figures";

interface Props {
  thing: Thing;
  row: LatestRow;
  digest: ThingsDigest;
  units: Units;
  /** Absent while they are asked for. */
  missions?: readonly Mission[] | "failed";
}

function Fuel({ thing, row, units, missions }: Props) {
  const runs = typeof missions === "object" ? missions : [];
  const { level, capacity, estimate, filled, fillNote } = fuelFiguresOf(thing, row, runs, units.hours);
  return (
    <div className="generator-fuel">
      <FuelTankGauge tankHeight={132} tankCapacity={capacity} tankLevel={level} />
      <dl>
        <dt>Estimated Runhour</dt>
        <dd>{missions ? estimate : "…"}</dd>
        <dt>Last Fuel Filled</dt>
        <dd>
          {filled}
          <small>{fillNote}</small>
        </dd>
      </dl>
    </div>
  );
}

/** How the generator is right now: its tank, and what its engine and alternator say. */
export function GeneratorPanel(props: Props) {
  const { isWithoutFuel, isPanelOnlyFuel } = fuelFlagsOf(props.thing);
  return (
    <Section className="generator-panel" title="Current values">
      {(isPanelOnlyFuel || !isWithoutFuel) && <Fuel {...props} />}
      {!isPanelOnlyFuel && <CardFigures figures={panelReadings(props.row, props.digest)} />}
    </Section>
  );
}
