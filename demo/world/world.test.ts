import { expect, test, vi } from "vitest";
import { ThingCategoryId as Category, type AggregateValues, type DataWindow } from "@/data/records";
import { customerOf } from "../customers";
import type { Asset } from "./asset";
import { assetOf, assetsOf } from "./assets";
import { DAY, dayOf, HOUR, startOfDay } from "./calendar";
import { now } from "./clock";
import { finishCommands, giveCommand } from "./commands";
import { causeFault, eventsOf, faultsOf, newsOf } from "./events";
import { runsBegunIn } from "./missions";
import { rowsOf } from "./rows";
import { thingOf } from "./thing-records";

// The world depends on nothing but the time, so the tests take place on one afternoon for ever.
vi.hoisted(() => vi.useFakeTimers({ now: Date.UTC(2026, 5, 17, 9, 20), toFake: ["Date"] }));

const today = startOfDay("Asia/Kolkata", dayOf("Asia/Kolkata", now()));
const from = today - 30 * DAY;

const hospital = assetsOf(customerOf(3001)!);
const logistics = assetsOf(customerOf(3008)!);
/** Throughout the window: nobody knows what a silent machine does. */
const isHeardOf = (asset: Asset) => asset.connection.lastReport(now()) > today;
const generators = hospital.filter((asset) => asset.category === Category.generator && isHeardOf(asset));

const sums = (asset: Asset, period: DataWindow["aggregation_period"], key: string, from_time = from) =>
  rowsOf(asset, {
    data_type: "aggregate",
    aggregation_period: period,
    parameters: [key],
    parameter_attributes: ["sum"],
    from_time,
    upto_time: today,
  }).reduce((total, row) => total + ((row.parameter_values[key] as AggregateValues)?.sum ?? 0), 0);

test("days, hours and runs tell the same hours, energy and fuel", () => {
  expect(generators.length).toBeGreaterThan(15);
  for (const asset of generators) {
    for (const key of ["calculated_runhour", "calculated_energy", "fuel_consumption"]) {
      if (!asset.behaviour.parameters.some((parameter) => parameter.key === key)) continue;
      const byDay = sums(asset, DAY, key);
      const runs = asset.behaviour.runs!(from, today);
      const byRun = runs.reduce(
        (total, run) =>
          total + asset.behaviour.sum!(key, Math.max(run.start, from), Math.min(run.end, today))!,
        0,
      );
      // Each row is rounded to two digits.
      expect(Math.abs(sums(asset, HOUR, key) - byDay)).toBeLessThan(4);
      expect(Math.abs(byRun - byDay)).toBeLessThan(1);
    }
  }
});

test("a machine's state in the raw rows follows its runs", () => {
  for (const asset of generators.slice(0, 6)) {
    const window: DataWindow = {
      data_type: "raw",
      aggregation_period: 0,
      parameters: ["mc_st"],
      parameter_attributes: [],
      from_time: today - 2 * DAY,
      upto_time: today,
    };
    const rows = rowsOf(asset, window);
    const runs = asset.behaviour.runs!(window.from_time, today);
    expect(rows.length).toBe((2 * DAY) / 60);
    for (const { time, parameter_values } of rows) {
      const runsNow = runs.some((run) => run.start <= time && time < run.end);
      expect(parameter_values["mc_st"]).toBe(runsNow ? 1 : 0);
    }
  }
});

test("a tank's level is what was filled less what was burnt and stolen, as the events say", () => {
  const tanked = [...hospital, ...logistics].filter(({ behaviour }) =>
    behaviour.parameters.some((parameter) => parameter.key === "fuel_litre"),
  );
  let filled = 0;
  let stolen = 0;
  for (const asset of tanked) {
    const level = (time: number) => asset.behaviour.values(["fuel_litre"], time)[0] as number;
    const sum = (key: string) => asset.behaviour.sum!(key, from, today)!;
    const expected = level(from) + sum("fuel_filled") - sum("fuel_consumption") - sum("fuel_theft");
    expect(Math.abs(level(today) - expected)).toBeLessThan(0.1);

    const happened = asset.behaviour.happenings!(from, today);
    const told = (field: string) =>
      happened.reduce((total, { data }) => total + Number(data?.[field] ?? 0), 0);
    expect(Math.abs(told("fuel_filled") - sum("fuel_filled"))).toBeLessThan(3);
    filled += told("fuel_filled");
    stolen += told("fuel_theft");
  }
  expect(filled).toBeGreaterThan(1000);
  expect(stolen).toBeGreaterThan(10);
});

test("a fault that is set now is listed as present and was told by an event", () => {
  let present = 0;
  // A fault is rare enough that only a large fleet is sure to have some at any moment.
  const fleet = assetsOf(customerOf(3006)!).slice(0, 300).filter(isHeardOf);
  for (const asset of [...fleet, ...logistics]) {
    const set = thingOf(asset).parameters!.filter(({ type, value }) => type === "fault" && value === 1);
    const listed = faultsOf([asset], from, now()).filter((fault) => fault.end_time === 0);
    expect(listed.map((fault) => fault.fault).toSorted()).toEqual(set.map(({ key }) => key).toSorted());
    for (const { start_time, fault } of listed) {
      const events = eventsOf([asset], start_time!, start_time! + 1);
      expect(events.some(({ tags }) => tags!.includes("Fault") && tags!.includes(fault))).toBe(true);
      present++;
    }
  }
  expect(present).toBeGreaterThan(0);
});

test("a fault that is told to be over is over", () => {
  const over = eventsOf(hospital, from, now()).filter(({ tags }) => tags!.includes("Fault OK"));
  const lasting = over.filter(({ entity_id, generated_at, tags }) =>
    assetOf(Number(entity_id))!.behaviour.values([tags![1]!], generated_at).includes(1),
  );
  expect(over.length).toBeGreaterThan(10);
  expect(lasting).toEqual([]);
});

test("days begin at the customer's midnight, also where clocks change", () => {
  const station = assetsOf(customerOf(3010)!)[0]!;
  const march = Date.UTC(2026, 2, 27) / 1000;
  const rows = rowsOf(station, {
    data_type: "aggregate",
    aggregation_period: DAY,
    parameters: ["temp"],
    parameter_attributes: ["avg"],
    from_time: march,
    upto_time: march + 4 * DAY,
  });
  const starts = rows.map(({ time }) => new Date(time * 1000).toISOString().slice(5, 16));
  expect(starts).toEqual(["03-27T00:00", "03-28T00:00", "03-29T00:00", "03-29T23:00", "03-30T23:00"]);
});

test("a vehicle drives its distance without jumping", () => {
  const truck = logistics.find((asset) => asset.category === Category.vehicle)!;
  const { run } = runsBegunIn([truck], today - 2 * DAY, today)[0]!;
  const position = (time: number) => truck.behaviour.values(["lat", "long"], time) as [number, number];
  let driven = 0;
  for (let time = run.start; time < run.end; time += 10) {
    const [[south, west], [north, east]] = [position(time), position(Math.min(time + 10, run.end))];
    driven += Math.hypot(north - south, (east - west) * Math.cos((south * Math.PI) / 180)) * 111.2;
  }
  const told = truck.behaviour.sum!("distance_travelled", run.start, run.end)!;
  expect(driven / told).toBeGreaterThan(0.9);
  expect(driven / told).toBeLessThan(1.02);
});

test("a started machine runs, burns and is listed until it is stopped", () => {
  const asset = generators.find(
    ({ behaviour }) =>
      behaviour.values(["mc_st"], now())[0] === 0 && behaviour.runs!(now(), now() + HOUR).length === 0,
  )!;
  const later = now() + 60;
  const runtime = () => asset.behaviour.sum!("calculated_runhour", later, later + 2 * HOUR);
  expect(runtime()).toBe(0);
  expect(giveCommand(asset, "dg_stop")).toBe("The DG is not running.");
  expect(giveCommand(asset, "dg_start")).toBeUndefined();
  expect(thingOf(asset).commands!.dg_start!.status).toBe("in_process");
  expect(giveCommand(asset, "dg_lock")).toBe("Another command is running.");

  expect(finishCommands(later, assetOf)).toEqual([asset]);
  expect(asset.behaviour.values(["mc_st"], later + 60)).toEqual([1]);
  expect(runtime()).toBe(HOUR);

  asset.behaviour.command!("dg_stop", later + 600);
  expect(runtime()).toBe(600);
  expect(asset.behaviour.runs!(later, later + HOUR)).toEqual([{ start: later, end: later + 600 }]);

  asset.behaviour.command!("dg_lock", later + 700);
  expect(asset.behaviour.sum!("calculated_runhour", later + 700, later + 30 * DAY)).toBe(0);
  asset.behaviour.command!("dg_unlock", later + 700);
  expect(asset.behaviour.sum!("calculated_runhour", later + 700, later + 30 * DAY)).toBeGreaterThan(0);
});

test("a machine that is locked after it was stopped in mid-run owes nothing and stands until its next run", () => {
  // Not the one that is started above: what machines are told stays.
  const asset = generators.findLast(
    ({ behaviour }) => behaviour.runs!(now() + DAY, now() + 2 * DAY).length > 0,
  )!;
  const { runs, sum, command } = asset.behaviour;
  const run = runs!(now() + DAY, now() + 2 * DAY).at(-1)!;
  const part = (run.end - run.start) / 4;
  const ran = (from: number, upto: number) => sum!("calculated_runhour", from, upto);
  command!("dg_stop", run.start + part);
  command!("dg_lock", run.start + 2 * part);
  expect(ran(run.start, run.end + 9 * DAY)).toBe(part);
  command!("dg_unlock", run.start + 3 * part);
  expect(ran(run.start, run.end)).toBe(part);
  expect(ran(run.end, run.end + 9 * DAY)).toBeGreaterThan(0);
});

test("a fault that is caused is told once, and ends when the machine is stopped", () => {
  const [key, time] = ["debug_f_oload_w", now()];
  const asset = generators.findLast(
    ({ behaviour }) => behaviour.values([key, "mc_st"], time).join() === "0,1",
  )!;
  const told = (from: number, upto: number) =>
    newsOf([asset], time + from, time + upto).flatMap(({ tags }) => (tags!.includes(key) ? tags![0] : []));
  causeFault(asset, key);
  expect(told(0, 1)).toEqual(["Fault"]);
  asset.behaviour.command!("dg_stop", time + 3);
  asset.connection.report(time + 3);
  expect(told(2, 3)).toEqual(["Fault OK"]);
});

test("a supply is available for the seconds in which it says so", () => {
  const { behaviour } = logistics.find(({ category }) => category === Category.dcEnergyMeter)!;
  let up = 0;
  for (let time = from; time < today; time += 60) up += 60 * Number(behaviour.values(["avl_st"], time)[0]);
  expect(up).toBeLessThan(today - from - HOUR);
  expect(Math.abs(behaviour.sum!("calculated_avl", from, today)! - up)).toBeLessThan(HOUR / 2);
});

test("of a set that never reported nothing is known", () => {
  const silent = assetOf(30_140_005)!;
  const { last_data_received_time, parameters } = thingOf(silent);
  expect(last_data_received_time).toBe(0);
  expect(parameters!.every(({ value }) => value === null)).toBe(true);
  expect(sums(silent, DAY, "calculated_runhour")).toBe(0);
  expect([
    eventsOf([silent], from, now()),
    faultsOf([silent], from, now()),
    runsBegunIn([silent], from, now()),
  ]).toEqual([[], [], []]);
});
