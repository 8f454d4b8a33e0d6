import { expect, test } from "vitest";
import type { Thing } from "../records";
import type { LatestRow } from "./run-state";
import { urgentOf } from "./urgent";

const things: Thing[] = [
  {
    id: 7,
    name: "DG 7",
    category: 18,
    parameters: [
      { key: "volt", name: "volt" },
      { key: "f_trip", name: "f_trip", type: "fault" },
    ],
  },
];
const data = { mc_st: 1, volt: 230, f_trip: 0, dg_lock_status: 0 };
const rowOf = (OnOffStatus: string): LatestRow => ({ thing_id: 7, time: 100, data, OnOffStatus });

test.each([
  ["a reading", "1", { mc_st: 1, volt: 231, f_trip: 0 }, false],
  ["a stop", "1", { mc_st: 0, volt: 0 }, true],
  ["a fault", "1", { mc_st: 1, f_trip: 1 }, true],
  ["a lock", "1", { mc_st: 1, dg_lock_status: 1 }, true],
  ["the first word after a silence", "2", data, true],
  ["a stop that was stored", "1", { mc_st: 0, volt: 0 }, false, 90],
])("%s", (_what, status, values, isUrgent, time = 110) => {
  const messages = [
    { thing_id: 7, time, data: values },
    { thing_id: 8, time: 110, data: values },
  ];
  expect(urgentOf(messages, [rowOf(status)], things)).toEqual(isUrgent ? [messages[0]] : []);
});
