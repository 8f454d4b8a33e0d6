import type { ThingsDigest } from "@/data/digest";
import {
  energyUnitOf,
  figureText,
  fuelFlagsOf,
  hoursText,
  knownParameters,
  parameterOf,
  unitOf,
} from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import type { Thing } from "@/data/records";
import type { CardFigure } from "../panel-card/card-data";

/** What some time of running came to. */
export interface RunSum {
  seconds?: number;
  fuel?: number;
  energy?: number;
  /** Energy and fuel of the time that has both: the rest says nothing about efficiency. */
  energyWithFuel?: number;
  fuelWithEnergy?: number;
  /** Mean load in per cent. */
  load?: number;
  /** Mean engine speed. */
  rpm?: number;
}

export interface Units {
  hours: string;
  fuel: string;
  energy: string;
  rpm: string;
}

export function unitsOf(thing: Thing, digest: ThingsDigest, hours = "Hrs"): Units {
  const parameters = knownParameters(thing, digest);
  return {
    hours,
    fuel: unitOf(parameters, "fuel_consumption"),
    energy: energyUnitOf(thing),
    rpm: unitOf(parameters, "rpm"),
  };
}

export type RunFigure =
  | "rnhr"
  | "enrg"
  | "fuel_consumption"
  | "fuel_consumption_per_enrg"
  | "enrg_per_fuel_consumption"
  | "load_percentage"
  | "rpm";

const runFigureNames: Record<RunFigure, string> = {
  rnhr: "Total Runhour",
  enrg: "Total Energy Generated",
  fuel_consumption: "Fuel Consumed",
  fuel_consumption_per_enrg: "Fuel Consumed Per unit kWh",
  enrg_per_fuel_consumption: "Energy Generated Per unit Litre Fuel Consumed",
  load_percentage: "Load %",
  rpm: "Average RPM",
};

/** What a generator can tell of its runs depends on its sensors. */
export function shownRunFigures(thing: Thing): readonly RunFigure[] {
  const { isPanelOnlyFuel, isPanelMechanical, isWithoutFuel } = fuelFlagsOf(thing);
  if (isPanelOnlyFuel) return ["rnhr", "fuel_consumption"];
  if (isPanelMechanical) return ["rnhr"];
  if (isWithoutFuel && !parameterOf(thing, "fuel_consume")) return ["rnhr", "enrg", "load_percentage"];
  return (Object.keys(runFigureNames) as RunFigure[]).filter((key) => key !== "rpm");
}

/** A run may hold null for what its sensors didn't tell, and null by anything would be 0. */
const ratioText = (amount: number | undefined, by = 0, unit: string) =>
  figureText(by > 0 ? numberOf(amount) / by : "", unit);

export function namedRunFigures(
  shown: readonly RunFigure[],
  sum: RunSum,
  { hours, fuel, energy, rpm }: Units,
): CardFigure[] {
  const { energyWithFuel = sum.energy, fuelWithEnergy = sum.fuel } = sum;
  const texts: Record<RunFigure, string> = {
    rnhr: hoursText(sum.seconds, hours),
    enrg: figureText(sum.energy, energy),
    fuel_consumption: figureText(sum.fuel, fuel),
    fuel_consumption_per_enrg: ratioText(fuelWithEnergy, energyWithFuel, `${fuel}/${energy}`),
    enrg_per_fuel_consumption: ratioText(energyWithFuel, fuelWithEnergy, `${energy}/${fuel}`),
    load_percentage: figureText(sum.load, "%"),
    rpm: figureText(sum.rpm, rpm),
  };
  return shown.map((key) => ({ key, name: runFigureNames[key], value: texts[key] }));
}
