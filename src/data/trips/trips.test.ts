import { expect, test } from "vitest";
import { Values } from "../days";
import { tripNumbersOf, vehicleDayOf } from ".";

const truck = { id: 7, name: "Truck", category: 67, thing_details: { capacity: "200" } };

test("a trip tells how far and how long it went, how fast, and what it took out of tank and battery", () => {
  const values = new Values({
    distance_travelled: { sum: 42.5 },
    calculated_runhour: { sum: 3600 },
    fuel: { initial: 60, snapshot: 45 },
    fuel_consumption: { sum: 28 },
    speed: { avg: 42 },
    vbat_consumed: { sum: 3 },
  });
  expect(tripNumbersOf(values, truck)).toEqual({
    distance: 42.5,
    seconds: 3600,
    startFuel: 120,
    fuel: 28,
    endFuel: 90,
    speed: 42,
    battery: 3,
  });
});

test("what a trip doesn't tell is missing, but a tank that ended empty has 0 litres", () => {
  const values = new Values({ calculated_runhour: { sum: 0 }, fuel: { initial: 5, snapshot: 0 } });
  expect(tripNumbersOf(values, truck)).toEqual({ startFuel: 10, endFuel: 0 });
});

test("a vehicle's day tells the same, and takes the 0 of a sensor that was just switched on for no level", () => {
  const day = { day: 86_400, date: "02 Jan 1970" };
  const dayOf = (values: Values) =>
    vehicleDayOf({ ...day, began: 86_400, ended: 172_800, hasData: true, values }, truck);
  const driven = {
    distance_travelled: { sum: 120 },
    calculated_runhour: { sum: 7200 },
    fuel_consumption: { sum: 28 },
    speed: { avg: 60 },
  };
  expect(dayOf(new Values(driven, { fuel: { initial: 60, snapshot: 45 } }))).toEqual({
    ...day,
    distance: 120,
    seconds: 7200,
    fuel: 28,
    speed: 60,
    startFuel: 120,
    endFuel: 90,
  });
  expect(dayOf(new Values({ speed: { avg: -1 }, fuel: { initial: 0, snapshot: 0 } }))).toEqual({
    ...day,
    endFuel: 0,
  });
});
