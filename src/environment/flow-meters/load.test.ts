import { sortBy, sum } from "es-toolkit";
import { beforeEach, expect, test, vi } from "vitest";
import { Values } from "@/data/days";
import { getThingsParameterData } from "@/data/endpoints/data";
import { setUserZone } from "@/data/time";
import { loadVolumes } from "./load";
import { customPeriod } from "./ranges";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));

const HOUR = 3600;

beforeEach(() => {
  setUserZone("UTC");
  // A cubic metre an hour, told by the hour or day.
  vi.mocked(getThingsParameterData).mockImplementation(
    async (_, { from_time, upto_time, aggregation_period: period }) => ({
      status: "success",
      data: Array.from({ length: Math.ceil((upto_time - from_time) / period) }, (_, place) => ({
        thing_id: 1,
        time: from_time + place * period,
        parameter_values: { t_flow: { sum: period / HOUR } },
      })),
    }),
  );
});

test.each([
  ["two days from noon to noon", "20T12:00:00", "22T12:00:00", [12, 24, 12]],
  ["a day and two hours", "20T23:00:00", "22T01:00:00", [1, 24, 1]],
  ["whole days until midnight", "20T00:00:00", "22T00:00:00", [24, 24]],
  ["whole days until their last second", "20T00:00:00", "21T23:59:59", [24, 24]],
  ["hours of one day", "20T12:00:00", "20T14:00:00", [1, 1]],
])("%s hold what flowed in them", async (_name, from, upto, volumes) => {
  const at = (time: string) => Date.parse(`2026-12-${time}Z`) / 1000;
  const rows = await loadVolumes(
    { client_id: 1, application_id: 16 },
    [1],
    customPeriod([at(from), at(upto)]),
  );
  const inOrder = sortBy(rows, ["time"]);
  expect(inOrder.map(({ parameter_values }) => new Values(parameter_values).sum("t_flow"))).toEqual(volumes);
  expect(sum(volumes)).toBe(Math.round((at(upto) - at(from)) / HOUR));
});
