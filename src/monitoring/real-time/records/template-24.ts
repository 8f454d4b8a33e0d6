import { minBy } from "es-toolkit";
import { PHONE_WIDTH } from "@/data/screen";
import type { DialLine, DialTable } from "./builder";
import { COUNTERS, type EngineTable } from "./engine";
import { inOrder, mainsMinorParam, named } from "./lines";
import { pressureScale, upTo, type Machine } from "./standard";

/* The same dials for every set; only current and power follow its rating. */

type Limits = readonly [kva: number, current: number, power: number];

// prettier-ignore
const kvaGaugeLimits: readonly Limits[] = [
  [7.5, 7.5, 40], [10, 10, 55], [12.5, 12, 70], [15, 15, 80], [18.5, 18, 100], [20, 20, 110],
  [22.5, 22, 120], [25, 24, 135], [30, 29, 160], [35, 34, 185], [40, 39, 210], [45, 44, 240],
  [50, 48, 90], [58.5, 57, 105], [62.5, 60, 110], [75, 72, 135], [82.5, 80, 145], [100, 96, 175],
  [125, 120, 220], [160, 154, 280], [180, 173, 320], [200, 192, 350], [250, 240, 440], [320, 308, 560],
];

const KVA_OF_UNREADABLE = 10;

/** Of the nearest rating; between two the lower counts. */
export function getCurrActpowValue(kva: string | number | undefined): Limits {
  const whole = Number.parseInt(String(kva || 0), 10);
  const rating = Number.isNaN(whole) ? KVA_OF_UNREADABLE : whole;
  return minBy(kvaGaugeLimits, ([listed]) => Math.abs(listed - rating))!;
}

/** From which width of the window on the dials stand in which order, the widest first. */
type Orders = readonly (readonly [from: number, keys: readonly string[]])[];

const engineOrders: Orders = [
  [1601, ["vbat", "temp", "fuel", "rpm", "press", COUNTERS]],
  [720, ["fuel", "vbat", "rpm", "temp", "press", COUNTERS]],
  [PHONE_WIDTH, ["rpm", COUNTERS, "fuel", "vbat", "temp", "press"]],
  [0, [COUNTERS, "fuel", "rpm", "press", "temp", "vbat"]],
];

const generatorOrders: Orders = [
  [800, ["load_percentage", "enrg", "hz", "curr", "watt", "volt"]],
  [PHONE_WIDTH, ["enrg", "hz", "load_percentage", "watt", "curr", "volt"]],
  [0, ["enrg", "load_percentage", "hz", "watt", "curr", "volt"]],
];

const mainsOrders: Orders = [
  [800, ["mvol", "mt_energy", "mvolt_p", "mt_pf", "mt_power", "mfreq"]],
  [PHONE_WIDTH, ["mvol", "mvolt_p", "mt_energy", "mt_power", "mt_pf", "mfreq"]],
  [0, ["mt_energy", "mt_pf", "mfreq", "mt_power", "mvol", "mvolt_p"]],
];

const orderAt = (orders: Orders, { width }: Machine) => orders.find(([from]) => width >= from)![1];

export const fixedEngineTable = (machine: Machine): EngineTable => ({
  lines: [
    { key: "rpm", defaultName: "Engine Speed", ...upTo(2000, 1600) },
    { key: "press", defaultName: "Pressure", ...pressureScale(machine) },
    { key: "temp", defaultName: "Temperature", max: 100 },
    { key: "vbat", defaultName: "Battery Voltage", ...upTo(30, 25) },
  ],
  order: orderAt(engineOrders, machine),
  isFixed: true,
  level: "smoothed",
  hoursUnit: "",
});

export function fixedGeneratorTable(machine: Machine): DialTable {
  const [, current, power] = getCurrActpowValue(machine.thing.thing_details?.kva);
  const lines: DialLine[] = [
    { ...named.enrg, fallback: "calculated_energy", defaultUnit: "kWh", decimals: 2 },
    {
      key: "load_percentage",
      defaultName: "Load Percentage",
      defaultUnit: "%",
      isSigned: true,
      ...upTo(100, 95),
    },
    { ...named.hz, defaultUnit: "hz", ...upTo(60, 50) },
    { ...named.watt, defaultUnit: "Watt", ...upTo(power, 0.8 * power) },
    { ...named.curr, defaultUnit: "A", ...upTo(current, 0.8 * current) },
    { ...named.volt, defaultUnit: "V", ...upTo(260, 240) },
  ];
  return {
    lines: inOrder(lines, orderAt(generatorOrders, machine)),
    minor: [named.volt_p, named.pf, named.apow, named.rpow, named.ga_energy, named.gr_energy],
    isFixed: true,
  };
}

const mainsLines: readonly DialLine[] = [
  { ...named.mt_energy, defaultUnit: "kWh", decimals: 2 },
  { ...named.mt_pf, ...upTo(2, 1.8) },
  { ...named.mfreq, defaultUnit: "Hz", ...upTo(60, 50) },
  { ...named.mt_power, defaultUnit: "Watt", ...upTo(200, 190) },
  { ...named.mvol, defaultUnit: "V", ...upTo(260, 250) },
  { ...named.mvolt_p, defaultUnit: "V", ...upTo(450, 440) },
];

export const fixedMainsTable = (machine: Machine): DialTable => ({
  lines: inOrder(mainsLines, orderAt(mainsOrders, machine)),
  minor: mainsMinorParam,
  isFixed: true,
  isZeroPhaseMissing: true,
});
