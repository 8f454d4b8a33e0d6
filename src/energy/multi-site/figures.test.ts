/*
 * Checks the dashboard's figures from the rows up to the texts on the tiles, then the territory
 * breakup, the counts of work orders and their trend. The tests share three things at two sites,
 * and small builders make rows in the units that the sums expect: seconds of run time and
 * watt-hours of mains energy. Expected values are worked out from these fixtures, so a change to
 * one of them moves the results of several tests.
 */
import { pick } from "es-toolkit";
import { beforeAll, expect, test } from "vitest";
import type { ServiceTicket, SiteDataRow, Thing, ThingDataRow } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { getTerritoryBreakup, piesOf, type BreakupSources } from "./breakup";
import { consumptionBuckets, energyKpis, getEnergySetValues } from "./energy-kpis";
import { dgKpiParameters, generatorKpis, getDgSetValues } from "./generator-kpis";
import { chosenKpis, tilesOf, type KpiTile } from "./kpis";
import { summariseSiteThings } from "./site-things";
import { defaultTerritoryData, sitesBelow } from "./territories";
import { buildWorkorderTrend, countOpen, ordersOf } from "./work-orders";

// Days begin at midnight in the user's zone, so the zone has to be fixed before rows are grouped
// by day.
beforeAll(() => setUserZone("Asia/Kolkata"));

const DAY = 86_400;
/**
 * The fuel value is a percentage of the capacity: 50 % of 200 L and 25 % of 100 L give the 125 L
 * expected below.
 */
const tank = (value: number, capacity: number) => ({
  parameters: [
    { key: "fuel", name: "Fuel", value },
    { key: "volt", name: "Voltage", value: 230 },
    { key: "calculated_energy", name: "Energy", unit: "kWh" },
    { key: "fuel_consumption", name: "Fuel Consumption", unit: "L" },
  ],
  thing_details: { capacity },
});
/**
 * Device 7 hangs on both A and C, so the three things have three distinct devices and not four. C
 * has no compliance status, and device 8 has a state that is neither 0 nor 1; the tests of unclear
 * states rest on these two.
 */
const things: Thing[] = [
  {
    id: 1,
    name: "A",
    category: 18,
    site_id: 1,
    compliance_status: 1,
    devices: [{ id: 7, online_status: 1 }],
    ...tank(50, 200),
  },
  {
    id: 2,
    name: "B",
    category: 18,
    site_id: 2,
    compliance_status: 0,
    devices: [{ id: 8, online_status: 2 }],
    ...tank(25, 100),
  },
  {
    id: 3,
    name: "C",
    category: 80,
    site_id: 1,
    devices: [
      { id: 7, online_status: 1 },
      { id: 9, online_status: 0 },
    ],
  },
];
const generators = things.slice(0, 2);

const day = (thing_id: number, energy: number, fuel: number, hours: number, load?: number): ThingDataRow => ({
  thing_id,
  time: 0,
  parameter_values: {
    calculated_energy: { sum: energy },
    fuel_consumption: { sum: fuel },
    calculated_runhour: { sum: hours * 3600 },
    load_percentage: { avg: load },
  },
});
/**
 * Without kWh the sum stays undefined, which makes a row that reports nothing, unlike one that
 * reports 0.
 */
const siteDay = (site_id: number, days: number, kWh?: number): SiteDataRow => ({
  site_id,
  time: days * DAY,
  parameter_values: { calculated_mains_energy: { sum: kWh && kWh * 1000 } },
});
const texts = (tiles: KpiTile[]) =>
  tiles.map(({ value, unit = "" }) => `${value} ${unit}`.trim()).join(" | ");

// Each text lists the ten tiles in the order of generatorKpis. The load is weighted by run time:
// (3 h * 80 + 1 h * 40) / 4 h = 70 %. The day without a load reading still adds its hour to the
// divisor, hence 240 / 4 = 60 %. Remaining fuel comes from the things and not from the rows, so it
// stays at 125 L even with no rows.
test.each([
  [
    "two sites",
    [day(1, 300, 100, 3, 80), day(2, 100, 60, 1, 40)],
    "400.00 kWh | 200.00 kWh | 160.00 L | 80.00 L | 125.00 L | 4.00 Hrs | 2.00 Hrs | 2.50 kWh/L | 70.00 % | 0.40 L/kWh",
  ],
  [
    "a set whose sensors were out for a day",
    [day(1, 300, 100, 3, 80), day(1, 100, 0, 1)],
    "400.00 kWh | 400.00 kWh | 100.00 L | 100.00 L | 125.00 L | 4.00 Hrs | 4.00 Hrs | 4.00 kWh/L | 60.00 % | 0.25 L/kWh",
  ],
  [
    "sets without a load",
    [day(1, 0, 10, 1)],
    "0 kWh | 0 kWh | 10.00 L | 10.00 L | 125.00 L | 1.00 Hrs | 1.00 Hrs | 0 kWh/L | - | -",
  ],
  [
    "sets that stood still",
    [day(1, 0, 0, 0, 0)],
    "0 kWh | 0 kWh | 0 L | 0 L | 125.00 L | 0 Hrs | 0 Hrs | - | - | -",
  ],
  ["no rows", [], "- | - | - | - | 125.00 L | - | - | - | - | -"],
])("generator tiles of %s", (_, rows, shown) => {
  const entries = chosenKpis({}, "dg_set", generatorKpis);
  expect(texts(tilesOf(entries, generatorKpis, getDgSetValues(rows, generators)))).toBe(shown);
  // A user may have chosen any of them alone, which then asks for no more than it needs.
  const alone = entries.flatMap((entry) => {
    const asked = dgKpiParameters([entry]);
    // Rows are cut down to the parameters that the tile names. A tile that reads a key it does not
    // list would lose its value here and differ from the full table.
    const answered = rows.map((row) => ({ ...row, parameter_values: pick(row.parameter_values, asked) }));
    return tilesOf([entry], generatorKpis, getDgSetValues(answered, generators));
  });
  expect(texts(alone)).toBe(shown);
});

test("a user's own tiles are found by their keys, and ask for all that they need", () => {
  const dg_set = ["total_remaining_fuel", "unknown", "avg_load_per_site"].map((key) => ({
    key,
    title: "Mine",
  }));
  // An entry with an unknown key is kept: it shows a dash and asks for no parameter. The remaining
  // fuel needs none either, so the two keys expected below belong to the load alone.
  const entries = chosenKpis({ pages: { site_dashboard: { dg_set } } }, "dg_set", generatorKpis);
  expect(texts(tilesOf(entries, generatorKpis, getDgSetValues([], generators)))).toBe("125.00 L | - | -");
  expect(dgKpiParameters(entries)).toEqual(["load_percentage", "calculated_runhour"]);
});

test.each([
  ["sites with an energy asset count", [things[2]!], "600.00 kWh | 600.00 kWh | 200.00 kWh | 6000.00"],
  ["nothing is divided by no sites", [], "600.00 kWh | - | - | -"],
])("energy tiles: %s", (_, assets, shown) => {
  // The energy adds up to 600 kWh on 3 distinct days, as the row without a reading counts for
  // neither. Only site 1 has an asset, so the daily average is 600 / (1 * 3) = 200 and the cost
  // 600 * 10 = 6000. Without assets the divisor is 0, and only the total remains.
  const rows = [siteDay(1, 1, 100), siteDay(1, 2, 180), siteDay(1, 0), siteDay(2, 1, 300), siteDay(1, 3, 20)];
  const entries = chosenKpis({}, "energy_asset", energyKpis);
  expect(texts(tilesOf(entries, energyKpis, getEnergySetValues(rows, assets)))).toBe(shown);
});

test.each([
  [99.99, "<100"],
  [100, "150"],
  [150, "150"],
  [150.01, "200"],
  [400, "400"],
  [401, ">400"],
])("a site with %d kWh a day falls into %s", (kWh, range) => {
  // Two days of the same kWh average to that kWh, because the silent day between them is not
  // counted. Site 2 never reports and falls into no range.
  const buckets = consumptionBuckets([siteDay(1, 0, kWh), siteDay(1, 1), siteDay(1, 2, kWh), siteDay(2, 0)]);
  expect(buckets.filter(({ count }) => count > 0)).toEqual([{ range, count: 1 }]);
});

const territories = defaultTerritoryData("Stores");
/**
 * Orders 1, 2 and 4 are open. Order 1 is critical in spite of its capital letter, order 2 has a
 * due date of 0 that counts as none, and order 3 is critical and due but closed.
 */
const orders: ServiceTicket[] = [
  { id: 1, status: 0, site_id: 1, entity_id: 1, priority: "Critical" as "critical", due_at: 5 },
  { id: 2, status: 0, site_id: 1, entity_id: 3, due_at: 0 },
  { id: 3, status: 1, site_id: 2, entity_id: 2, priority: "critical", due_at: 5 },
  // It is about the whole site, and no thing of it.
  { id: 4, status: 0, site_id: 1 },
];
const sources: BreakupSources = {
  territories,
  things,
  types: [],
  orders,
  metrics: {
    dg: [day(1, 300, 100, 3, 80)],
    energy: [day(3, 12, 0, 0, 0)],
    sites: [siteDay(1, 0, 100), siteDay(2, 0, 50)],
  },
};

test("only open work orders count; without priority or due date they are neither critical nor overdue", () => {
  expect(countOpen(orders)).toEqual({ open_tickets: 3, critical_overdue: 1, critical: 1, overdue: 1 });
});

test("a territory is the sum of its sites, and unclear states count otherwise than in the widgets", () => {
  // The breakup gives a row for each child of the territory asked for, here "All Sites" alone. Its
  // cost is the mains energy of both sites times the price: (100 + 50) * 10 = 1500.
  const rows = getTerritoryBreakup(1, sources);
  expect(rows).toMatchObject([
    {
      total_things: 3,
      total_devices: 3,
      open_tickets: 3,
      fuel_remaining: 125,
      total_runhour: 3,
      cost_per_facility: 1500,
    },
  ]);
  // And so is what lies above several of them.
  expect(getTerritoryBreakup(0, sources)).toMatchObject([
    { territory: "Stores", total_things: 3, open_tickets: 3, fuel_remaining: 125 },
  ]);
  // Without things the fuel is unknown and therefore NaN, while energy and run time are sums over
  // nothing and stay 0.
  const nothing = { total_things: 0, fuel_remaining: Number.NaN, total_energy: 0, total_runhour: 0 };
  expect(getTerritoryBreakup(1, { ...sources, things: [] })).toMatchObject([nothing]);
  const { devices, things: compliance } = piesOf(rows);
  expect([...devices, ...compliance].map(({ y }) => y)).toEqual([2, 1, 1, 1]);
  const { deviceValues, thingValues } = summariseSiteThings(things);
  // The widgets count whatever is not clearly good as bad: 3 devices less 1 online leave 2
  // offline, and 3 things less 1 compliant leave 2 that are not. No thing has a status, so none is
  // offline.
  expect([...deviceValues, ...thingValues].map(({ value }) => value)).toEqual([3, 1, 2, 3, 0, 2, 1]);
});

// Once types are chosen, the 100 kWh of the site's own meter no longer count: type 80 leaves the
// 12 kWh of thing 3, which cost 12 * 10 = 120. Order 4 names no thing and drops out, so one open
// order remains for either type.
test.each([
  [
    [80],
    { total_things: 1, open_tickets: 1, total_energy: 0, energy_consumption: 12, cost_per_facility: 120 },
  ],
  [
    [18],
    { total_things: 1, open_tickets: 1, total_energy: 300, energy_consumption: 0, cost_per_facility: 0 },
  ],
])("with the types %j a site's energy is that of those things", (types, first) => {
  expect(getTerritoryBreakup(2, { ...sources, types })[0]).toMatchObject(first);
});

test("the trend goes by the user's days, and a closed work order by the day when it was raised", () => {
  const at = (time: string) => readIsoTime(`2026-03-${time}+05:30`);
  // Order 1 was raised ten minutes after midnight in the user's zone, when it was still 1 March in
  // UTC. Order 2 is closed on the 5th but counts as closed on the 1st, the day it was raised.
  // Order 3 belongs to site 2, which does not lie below territory 3.
  const raised: ServiceTicket[] = [
    { id: 1, site_id: 1, generated_at: at("02T00:10") },
    { id: 2, site_id: 1, generated_at: at("01T23:50"), submit_time: at("05T10:00") },
    { id: 3, site_id: 2, generated_at: at("01T12:00") },
  ];
  expect(buildWorkorderTrend(ordersOf(raised, sitesBelow(territories, 3), [], things))).toEqual([
    { day: at("01T00:00"), ticket_created: 1, ticket_closed: 1 },
    { day: at("02T00:00"), ticket_created: 1, ticket_closed: 0 },
  ]);
});
