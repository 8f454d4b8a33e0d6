import { mapValues, pick } from "es-toolkit";
import { expect, test, vi } from "vitest";
import { getThingsParameterData } from "@/data/endpoints/data";
import type { Thing } from "@/data/records";
import { fetchHourlyAqi, fetchNewestAir } from "./hourly-aqi";

vi.mock("@/data/endpoints/data", () => ({ getThingsParameterData: vi.fn() }));

const PELLMORA = 1819;
const ids = { client_id: 5, application_id: 16 };

test("each station has the air of its newest hour, and none where that could not be worked out", async () => {
  const stationOf = (id: number, category: number, key = "pm10"): Thing => ({
    id,
    name: `Station ${id}`,
    category,
    parameters: [{ key, name: key }],
  });
  const things = [
    stationOf(1, 89),
    stationOf(2, 89),
    stationOf(3, 22),
    stationOf(4, 89, "noise"),
    stationOf(5, 21),
  ];
  const hourOf = (thing_id: number, hour: number, value: number, aqi_subindex: number) => ({
    thing_id,
    time: hour * 3600,
    parameter_values: {
      aqi: { value, responsible_parameter: value < 0 ? undefined : "pm10" },
      pm10: { aqi_subindex },
    },
  });
  // Newest first, and -1 for what is unknown.
  const data = [
    hourOf(1, 2, 120, 120),
    hourOf(1, 1, 40, 40),
    hourOf(2, 2, -1, -1),
    hourOf(2, 1, 80, 80),
    hourOf(3, 2, 0, 0),
    hourOf(5, 2, 60, 60),
  ];
  // Like the platform, it gives what was asked for and no more.
  vi.mocked(getThingsParameterData).mockImplementation(async ({ client_id }, query) => {
    const { things: asked, parameters, parameter_attributes = [] } = query;
    const rows = data.filter(({ thing_id }) => client_id === 5 && asked.includes(thing_id));
    const answer = rows.map(({ parameter_values, ...row }) => ({
      ...row,
      parameter_values: mapValues(pick(parameter_values, parameters as []), (values: object) =>
        pick(values, parameter_attributes as []),
      ),
    }));
    return { status: "success", data: answer } as never;
  });
  expect(await fetchHourlyAqi(ids, things, undefined)).toEqual({ 1: 120, 2: undefined });
  expect(await fetchHourlyAqi(ids, things, PELLMORA)).toEqual({ 1: 120, 2: undefined, 3: 0 });
  const newest = { time: 7200, responsible_parameter: "pm10" };
  const ofBrand = {
    1: { ...newest, aqi: 120, subIndices: { pm10: 120 } },
    2: { time: 7200, subIndices: {} },
  };
  expect(await fetchNewestAir(ids, things, undefined)).toEqual(ofBrand);
  // Its own customers see the air of all their stations so.
  expect(await fetchNewestAir(ids, things, PELLMORA)).toEqual({
    ...ofBrand,
    3: { ...newest, aqi: 0, subIndices: { pm10: 0 } },
    5: { ...newest, aqi: 60, subIndices: { pm10: 60 } },
  });
});
