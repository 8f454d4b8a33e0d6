import { pick } from "es-toolkit";
import { expect, test } from "vitest";
import { Values } from "../days";
import { tripNumbersOf, vehicleDayKeys, vehicleDayOf } from ".";

const truck = { id: 7, name: "Truck", category: 67, thing_details: { capacity: "200" } };

test("what a trip doesn't tell is missing, but a tank that ended empty has 0 litres", () => {
  const values = new Values({ calculated_runhour: { sum: 0 }, fuel: { initial: 5, snapshot: 0 } });
  expect(tripNumbersOf(values, truck)).toEqual({ startFuel: 10, endFuel: 0 });
});

test("the platform is asked for all that a vehicle's day tells: its kilometres, hours, speed and fuel", () => {
  const happened = {
    calculated_runhour: { sum: 7200 },
    distance_travelled: { sum: 90 },
    fuel_consumption: { sum: 12 },
    speed: { avg: 45 },
    // Per cent of 200 litres.
    fuel: { initial: 50, snapshot: 44 },
  };
  const asked = [...vehicleDayKeys.sums, ...vehicleDayKeys.levels] as (keyof typeof happened)[];
  const day = { day: 86_400, date: "02 Jan 1970", began: 86_400, ended: 172_800, hasData: true };
  expect(vehicleDayOf({ ...day, values: new Values(pick(happened, asked)) }, truck)).toEqual({
    day: 86_400,
    date: "02 Jan 1970",
    distance: 90,
    seconds: 7200,
    fuel: 12,
    speed: 45,
    startFuel: 100,
    endFuel: 88,
  });
});

test("a vehicle's day has no speed below 0, and no first level from a sensor that was just switched on", () => {
  const day = { day: 86_400, date: "02 Jan 1970" };
  const values = new Values({ speed: { avg: -1 }, fuel: { initial: 0, snapshot: 0 } });
  expect(vehicleDayOf({ ...day, began: 86_400, ended: 172_800, hasData: true, values }, truck)).toEqual({
    ...day,
    endFuel: 0,
  });
});
