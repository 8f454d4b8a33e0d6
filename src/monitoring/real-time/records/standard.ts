import { CustomerSpecificIds } from "@/data/access";
import { isCorvane, NO_VALUE } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { isDesk } from "@/data/screen";
import type { PhaseGaugeRecord } from "../../pieces/gauges/records";
import {
  buildGauges,
  describe,
  green,
  has,
  red,
  type DialLine,
  type DialTable,
  type Source,
} from "./builder";
import { COUNTERS, type EngineTable } from "./engine";
import { inOrder, mainsMinorParam, mainsPowerFactorPhases, named } from "./lines";

/* The dials that follow a thing: it gets those that it has, on scales that fit its maker and its size. */

export interface Machine extends Source {
  vendor_id?: number;
  /** Of the window: it decides which dials come first. */
  width: number;
}

type Scale = Pick<DialLine, "min" | "max" | "limit">;

const WIDE = 1440;
const AMPERES_PER_KVA = 1.3917;
const KILOWATTS_PER_KVA = 0.8;

export const upTo = (max: number, redFrom: number): Scale => ({ max, limit: [red(redFrom, max)] });

/** One maker's dials follow the rating, where a set has one. */
function ratedScale({ thing, vendor_id }: Machine, perKva: number): Scale | undefined {
  const full = perKva * numberOf(thing.thing_details?.kva);
  return isCorvane(vendor_id) && full > 0 ? upTo(full * 1.2, full * 0.9) : undefined;
}

const phaseVoltage: Scale = { max: 300, limit: [green(207, 253), red(253, 300)] };

function engineOrder(width: number): string[] {
  if (!isDesk(width)) return ["fuel", COUNTERS, "rpm", "vbat", "temp", "press", "fuel_press"];
  if (width <= WIDE) return ["fuel", "vbat", "rpm", "temp", "press", "fuel_press", COUNTERS];
  return ["vbat", "rpm", "press", "fuel_press", "fuel", "temp", COUNTERS];
}

/** Oil pressure comes in bar or in psi. */
export const pressureScale = (machine: Machine): Scale =>
  describe(machine, "press")?.unit === "psi" ? { max: 100, limit: [red(0, 35)] } : upTo(10, 8);

export function engineTable(machine: Machine): EngineTable {
  const ofMaker: DialLine[] = isCorvane(machine.vendor_id)
    ? [
        { key: "vbat", ...upTo(32, 29) },
        { key: "press", max: 800, limit: [red(0, 275)] },
        { key: "fuel_press", max: 900, limit: [red(0, 530)] },
      ]
    : [
        { key: "vbat", max: numberOf(machine.thing.thing_details?.["battery_voltage"]) === 12 ? 20 : 40 },
        { key: "press", ...pressureScale(machine) },
        { key: "fuel_press", max: 100, limit: [red(0, 20)] },
      ];
  return {
    lines: [...ofMaker, { key: "rpm", ...upTo(2000, 1600) }, { key: "temp", ...upTo(120, 100) }],
    order: engineOrder(machine.width),
    level: "sensor",
    hoursUnit: "Hr",
  };
}

/** By the id of the partner whose sets carry more than others. */
export type CurrentScales = Partial<Record<number, Scale>>;
export const currentScales: CurrentScales = { [CustomerSpecificIds.highCurrentVendor]: upTo(300, 250) };

function generatorTable(machine: Machine, currents: CurrentScales): DialTable {
  const corvane = isCorvane(machine.vendor_id);
  const isSinglePhase = named.volt_p.phases.filter((key) => has(machine, key)).length === 1;
  const voltage: DialLine = corvane
    ? { ...named.volt_p, max: isSinglePhase ? 300 : 500, limit: [red(440, 500)] }
    : { ...named.volt, ...phaseVoltage };
  const current = currents[Number(machine.vendor_id)] ?? ratedScale(machine, AMPERES_PER_KVA);
  const lines: DialLine[] = [
    { key: "load_percentage", isSigned: true, ...upTo(120, 90) },
    { ...named.enrg, fallback: "calculated_energy" },
    {
      ...named.hz,
      ...(corvane ? upTo(60, 55) : { min: 40, max: 60, limit: [green(47.5, 52.5), red(52.6, 60)] }),
    },
    { ...named.pf, max: 2 },
    { ...named.curr, ...(current ?? upTo(150, 140)) },
    { ...named.watt, ...(ratedScale(machine, KILOWATTS_PER_KVA) ?? upTo(200, 190)) },
  ];
  const narrow = ["enrg", "pf", "watt", "load_percentage", "hz", "curr"];
  return {
    lines: [...(isDesk(machine.width) ? lines : inOrder(lines, narrow)), voltage],
    minor: corvane
      ? [named.volt, named.apow, named.rpow, named.ga_energy]
      : [named.volt_p, named.apow, named.rpow, named.ga_energy, named.gr_energy],
  };
}

export function generatorParamData(machine: Machine, currents = currentScales): PhaseGaugeRecord {
  const record = buildGauges(machine, generatorTable(machine, currents));
  const { hz, pf } = record.main;
  const { OnOffStatus, data } = machine.row;
  if (hz) hz.on_off_status = OnOffStatus;
  if (pf) {
    pf.on_off_status = OnOffStatus;
    pf.pf_lag = data["pf_lag"];
    // Lagging factors lie on the second half of the scale.
    if (numberOf(pf.pf_lag) === 1 && pf.value !== NO_VALUE) pf.value = 1 + numberOf(pf.value);
  }
  return record;
}

export function mainsTable({ vendor_id, width }: Machine): DialTable {
  const corvane = isCorvane(vendor_id);
  const lines: DialLine[] = [
    { ...named.mvol, ...(corvane ? { max: 260, limit: [red(250, 300)] } : phaseVoltage) },
    { ...named.mt_energy, fallback: "calculated_energy" },
    { ...named.mfreq, ...upTo(60, 50) },
    { ...named.mt_pf, max: 1 },
    {
      ...named.mvolt_p,
      ...(corvane ? upTo(450, 440) : { max: 500, limit: [green(360, 440), red(440, 500)] }),
    },
    { ...named.mt_power, ...upTo(200, 190) },
  ];
  const narrow = ["mt_energy", "mt_pf", "mt_power", "mvol", "mfreq", "mvolt_p"];
  return { lines: isDesk(width) ? lines : inOrder(lines, narrow), minor: mainsMinorParam };
}

const ofElectricalMachines: Partial<Record<string, Partial<DialLine>>> = {
  mt_power: upTo(1000, 800),
  mt_pf: { phases: mainsPowerFactorPhases },
};

/** A machine that runs on the mains takes more than a generator's changeover sees, and tells its current. */
export function electricalMachineTable(machine: Machine): DialTable {
  const { lines, minor } = mainsTable(machine);
  const current = { ...named.mcurr, ...(ratedScale(machine, AMPERES_PER_KVA) ?? upTo(150, 140)) };
  return {
    lines: [...lines.map((line) => ({ ...line, ...ofElectricalMachines[line.key] })), current],
    minor,
  };
}
