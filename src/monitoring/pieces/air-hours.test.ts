import { expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import { indexColumns, loadAirHours } from "./air-hours";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));

test("a pollutant's columns have its name without markup, the height of its own values, and the colour of its index", () => {
  const hours: [number, number][] = [
    [0, 120],
    [1, 15],
  ];
  const indices: [number, number][] = [
    [0, 50.5],
    [1, 51],
  ];
  const { name, data } = indexColumns("PM<sub>10</sub>", { hours, indices });
  expect([name, ...data]).toEqual(["PM10", [0, 120, "#00B050"], [1, 15, "#92D050"]]);
});

// The first hour is asked for whole, as the platform has no part of one.
test.each([
  ["pm10", "a pollutant's hours come with what each counts on the index", { avg: 120, aqi_subindex: 230 }],
  ["aqi", "the index is its own", { value: 230 }],
])("of %s, %s", async (key, _, values) => {
  vi.mocked(getThingsParameterData).mockResolvedValue({
    status: "success",
    data: [{ thing_id: 7, time: 3600, parameter_values: { [key]: values } }],
  } as never);
  const { hours, indices } = await loadAirHours({ client_id: 5, application_id: 16 }, 7, key, [600, 5000]);
  expect({ hours, indices }).toEqual({
    hours: [
      [0, null],
      [3_600_000, Object.values(values)[0]],
    ],
    indices: [
      [0, null],
      [3_600_000, 230],
    ],
  });
  expect(vi.mocked(getThingsParameterData).mock.lastCall![1]).toMatchObject({
    parameters: [key],
    parameter_attributes: Object.keys(values),
    aggregation_period: 3600,
    from_time: 0,
    upto_time: 5000,
  });
});
