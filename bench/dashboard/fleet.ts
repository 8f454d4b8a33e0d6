/*
 * Makes up the generators and the replies that the dashboard page runs on. Each thing starts with
 * the values of turn 0, and live messages take later turns from the same function, so both carry
 * the same keys. The replies are built once from a fleet, before the first request.
 */
import type { LatestDataRecord, Thing, ThingsListResponse } from "@/data/records";
import { now, startOf } from "@/data/time";

/** As many readings as a generator's controller sends. */
const readings = Array.from({ length: 40 }, (_, index) => `reading_${index}`);
const keys = ["mc_st", "rnhr", "fuel", "vbat", "temp", "press", "volt", "curr", "watt", "enrg", ...readings];

/**
 * With each turn mc_st flips and the others rise by one: id 3 at turn 1 has mc_st 0 and rnhr 3 + 1
 * + 1 = 5.
 */
export const valuesOf = (id: number, turn: number): LatestDataRecord["data"] =>
  Object.fromEntries(keys.map((key, index) => [key, key === "mc_st" ? (id + turn) % 2 : id + turn + index]));

function thingOf(id: number): Thing {
  const values = valuesOf(id, 0);
  return {
    id,
    name: `Generator ${(id * 7919) % 10_000}`,
    category: 18,
    status: "online",
    last_data_received_time: now(),
    latitude: 10 + ((id * 37) % 1800) / 100,
    longitude: 73 + ((id * 53) % 1500) / 100,
    address: "Pune, Maharashtra, India",
    thing_details: { kva: 125, capacity: 400, is_start_stop_control_enabled: "enable" },
    commands: { dg_start: { status: "allowed" }, dg_stop: { status: "allowed" } },
    parameters: keys.map((key) => ({ key, name: key, unit: "V", value: values[key] })),
  };
}

export const fleetOf = (count: number): ThingsListResponse => ({
  status: "success",
  things: Array.from({ length: count }, (_, index) => thingOf(index + 1)),
});

const sums = { calculated_runhour: { sum: 7200 }, fuel_consumption: { sum: 30 }, enrg: { sum: 90 } };

/** Answers what the page asks for besides its things: a month of daily sums, and no events. */
export function answerFor(fleet: ThingsListResponse) {
  // One row for each thing and day, today first: 2,000 things make 60,000 rows.
  const data = fleet.things!.flatMap(({ id }) =>
    Array.from({ length: 30 }, (_, day) => ({
      thing_id: id,
      time: startOf("day") - day * 86_400,
      parameter_values: sums,
    })),
  );
  const reply = { status: "success", data, response: { status: "success", events: [] } };
  return async () =>
    ({ status: 200, headers: new Headers(), json: async () => reply }) as unknown as Response;
}
