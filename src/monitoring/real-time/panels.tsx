import type { ReactNode } from "react";
import { CustomerSpecificIds } from "@/data/access";
import { fuelFlagsOf, hoursUnitOf } from "@/data/generator-figures";
import type { EventType, TimeFormat } from "@/data/records";
import { EngineGauges } from "../pieces/gauges/EngineGauges";
import { GeneratorGauges } from "../pieces/gauges/GeneratorGauges";
import { MainsGauges } from "../pieces/gauges/MainsGauges";
import { PhaseGauges } from "../pieces/gauges/PhaseGauges";
import { shownPower } from "../pieces/gauges/shown";
import { buildGauges, type DialTable } from "./records/builder";
import { engineParamData, type EngineTable } from "./records/engine";
import {
  currentScales,
  engineTable,
  generatorParamData,
  mainsTable,
  upTo,
  type Machine,
} from "./records/standard";
import { engineTabKeys, type TabKey } from "./records/tabs";
import { fixedEngineTable, fixedGeneratorTable, fixedMainsTable } from "./records/template-24";

/** How the real-time pages of generator sets differ. */
export interface TabsOptions {
  panels: Record<TabKey, (machine: Machine, time_format?: TimeFormat) => ReactNode>;
  /** A set that has one of these has an Engine tab. */
  engineKeys: readonly string[];
  /** Times follow the user's clock. */
  hasUserClock?: boolean;
  /** Whether only active faults are listed outlasts the page. */
  storesFaultChoice?: boolean;
  /** Dials change places when the window does; elsewhere they keep them. */
  followsWindow?: boolean;
  /** In place of those that the platform names. */
  event_types?: readonly EventType[];
}

function engine(machine: Machine, table: EngineTable) {
  const { thing } = machine;
  const hasFuel = !fuelFlagsOf(thing).isWithoutFuel || thing.thing_details?.dg_parameter_type === "fuel_only";
  return (
    <EngineGauges
      engine_obj={engineParamData(machine, table)}
      hasFuel={hasFuel}
      hasThermometer={table.isFixed}
    />
  );
}

const generator = (machine: Machine, currents = currentScales) => (
  <GeneratorGauges generator_obj={generatorParamData(machine, currents)} vendor_id={machine.vendor_id} />
);

const mains = (machine: Machine) => <MainsGauges mains_obj={buildGauges(machine, mainsTable(machine))} />;

const engineKeys = [...engineTabKeys, "fuel_press"];

export const genericTabs: TabsOptions = {
  panels: {
    engine: (machine) => engine(machine, engineTable(machine)),
    generator: (machine) => generator(machine),
    mains: (machine) => mains(machine),
  },
  engineKeys,
  event_types: [
    { id: 1, name: "Violations" },
    { id: 2, name: "Activity" },
  ],
};

export const template17Tabs: TabsOptions = {
  panels: {
    engine: (machine, time_format) =>
      engine(machine, { ...engineTable(machine), hoursUnit: hoursUnitOf(machine.vendor_id), time_format }),
    generator: (machine) =>
      generator(machine, {
        ...currentScales,
        [CustomerSpecificIds.highestCurrentVendor]: upTo(300, 280),
      }),
    mains: (machine) => mains(machine),
  },
  engineKeys,
  hasUserClock: true,
  storesFaultChoice: true,
};

const electrical = (machine: Machine, table: DialTable, energy: string, power: string) => (
  <PhaseGauges
    record={buildGauges(machine, table)}
    counters={[energy]}
    large={[power]}
    looks={{ [power]: { shownOf: shownPower } }}
  />
);

export const template24Tabs: TabsOptions = {
  panels: {
    engine: (machine) => engine(machine, fixedEngineTable(machine)),
    generator: (machine) => electrical(machine, fixedGeneratorTable(machine), "enrg", "watt"),
    mains: (machine) => electrical(machine, fixedMainsTable(machine), "mt_energy", "mt_power"),
  },
  engineKeys: engineTabKeys,
  storesFaultChoice: true,
  followsWindow: true,
};
