import { mapValues, pick } from "es-toolkit";
import { beforeAll, expect, test, vi } from "vitest";
import { getThingRows } from "@/data/live";
import type { LatestDataRecord, Thing, ThingDataRow } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { Highcharts, type Options } from "@/kit/charts/library";
import { energyOf, mainsKeys } from "./meters";
import { isChosen, type Choice } from "./panel-view/cards";
import { comparisonGraph, loadTrends, summaryWithUnit } from "./pop-up/comparison";
import { generatorParameters, offeredParameters } from "./pop-up/parameters";
import { withReadings } from "./today";
import { siteDataFunc, siteSectionFromUptoTime } from "./warehouse/consumption";
import { siteDailyGraphObj, siteTotalGraphObj } from "./warehouse/graphs";

vi.mock(import("@/data/live"), async (original) => ({
  ...(await original()),
  getThingRows: vi.fn<typeof getThingRows>(),
}));
beforeAll(() => setUserZone("Europe/London"));

const ids = { client_id: 1, application_id: 16 };
const thing = (id: number, category: number): Thing => ({ id, category, name: `Thing ${id}` });
const at = (date: string) => readIsoTime(date);
const day = (thing_id: number, date: string, sum: number): ThingDataRow => ({
  thing_id,
  time: at(date),
  parameter_values: { calculated_mains_energy: { sum }, calculated_energy: { sum } },
});

test("only the main meter counts watt-hours", () => {
  const rows = [day(9114, "2026-03-01", 800), day(9117, "2026-03-01", 800)];
  const energies = [9114, 9117, 9118].map((id) => energyOf({ thing: thing(id, 79), keys: mainsKeys }, rows));
  expect(energies).toEqual([0.8, 800, undefined]);
});

test.each<[Partial<Choice>, number[]]>([
  [{}, [9122, 2]],
  [{ selectedSite: "all" }, [9122, 1, 2, 3]],
  [{ selectedSite: "all", selectedThingCat: 79 }, [9122, 1]],
  [{ search: "tHING 9" }, [9122]],
])("the choice %j shows %j", (choice, shown) => {
  const things = [thing(9122, 79), thing(1, 79), thing(2, 83), thing(3, 18)];
  const whole: Choice = { selectedSite: "site", selectedThingCat: "all", search: "", ...choice };
  expect(things.filter((one) => isChosen(one, whole)).map(({ id }) => id)).toEqual(shown);
});

test("a live 0 joins the trend of its thing", () => {
  const message = { thing_id: 1, time: 2, data: { temp: 0, humid: 40 } } as unknown as LatestDataRecord;
  expect(withReadings({ kind: "done", reply: { 1: { temp: [[1000, 1]] } } }, [message])).toEqual({
    kind: "done",
    reply: {
      1: {
        temp: [
          [1000, 1],
          [2000, 0],
        ],
      },
    },
  });
});

test("days find their columns across a change of the clocks, and a day of 0 is a gap", () => {
  const rows = [
    day(9114, "2026-03-28", 2000),
    day(9114, "2026-03-30", 0),
    day(9114, "2026-04-01", 5000),
    day(8066, "2026-03-31", 3),
  ];
  const window: [number, number] = [at("2026-03-28"), at("2026-04-01T23:59:59")];
  expect(siteDataFunc(rows, window, "daily")).toMatchObject({
    mains: [2, null, null, null, 5],
    dg: [null, null, null, 3, null],
  });
  expect(siteDataFunc(rows, window, "monthly")).toEqual({
    labels: ["Mar 2026", "Apr 2026"],
    mains: [2, 5],
    dg: [3, null],
    total: { dg: 3, mains: 7 },
  });
  const shares = JSON.stringify(
    siteTotalGraphObj(siteDataFunc([day(9114, "2026-03-30", 0)], window, "daily")),
  );
  expect(shares).toContain("DG 0.00% (0.00 kWh)");
  expect(shares).toContain("Mains 0.00% (0.00 kWh)");
});

test("the highest day of a warehouse ends below a line with its number", () => {
  const total = { dg: 115, mains: 1615 };
  const { config, series_data } = siteDailyGraphObj({
    labels: ["1", "2"],
    dg: [115, 0],
    mains: [825, 790],
    total,
  });
  const chart = Highcharts.chart(document.createElement("div"), {
    ...(config as Options),
    chart: { type: "column", width: 700, height: 240, margin: 40 },
    legend: { enabled: false },
    accessibility: { enabled: false },
    series: series_data as Options["series"],
  });
  // Without a screen, a chart only knows its height when it is drawn again.
  chart.series[0]!.setData([115, 0]);
  expect(chart.yAxis[0]!.tickPositions!.at(-1)).toBe(1000);
  expect(chart.xAxis[0]!.categories).toEqual(["1", "2"]);
  chart.destroy();
});

test("the months go back to the same day of last year, whose month is the first of thirteen", () => {
  vi.useFakeTimers({ now: at("2026-03-15T10:00") * 1000 });
  const window = siteSectionFromUptoTime("monthly");
  vi.useRealTimers();
  expect(window).toEqual([at("2025-03-15"), at("2026-03-15T23:59:59")]);
  const { labels } = siteDataFunc([], window, "monthly");
  expect([labels.length, labels[0], labels[12]]).toEqual([13, "Mar 2025", "Mar 2026"]);
});

test("a generator offers its main values, its phases and the rest that can be drawn, each once", () => {
  const drawn = ["rpm", "gvol_r", "rnhr", "volt", "fuel"].map((key) => ({
    key,
    name: key,
    allowed_visualizations: ["raw"],
  }));
  const parameters = [...drawn, { key: "hidden", name: "" }, { ...drawn[0]!, key: "low_oil", type: "fault" }];
  const generator = { ...thing(1, 18), parameters } as Thing;
  const offered = offeredParameters(generator, generatorParameters(generator));
  expect(offered.map(({ key }) => key)).toEqual(["fuel", "volt", "gvol_r", "rpm"]);
});

test.each([
  ["readings up to a week", 604_800, (value?: number) => value],
  ["averages of whole days beyond", 604_801, (avg?: number) => ({ avg, sum: 900 })],
])("the pop-up sums up %s, and skips what has no value", async (_, length, valueOf) => {
  const rows = [10, undefined, 20].map((value, place) => ({
    thing_id: 1,
    time: at(`2026-01-0${place + 1}`),
    parameter_values: { volt: valueOf(value) },
  }));
  // Nobody gets what he hasn't asked for.
  vi.mocked(getThingRows).mockImplementation(async (_ids, _things, _range, _period, _keys, attributes = []) =>
    rows.map((row) => ({
      ...row,
      parameter_values: mapValues(row.parameter_values, (value) =>
        typeof value === "object" ? pick(value, attributes as never[]) : value,
      ),
    })),
  );
  const from = at("2026-01-01T15:00");
  const trends = await loadTrends(ids, 1, ["volt"], [from, from + length]);
  const voltage = { key: "volt", name: "Voltage", unit: "V" };
  const power = { key: "watt", name: "Power", unit: "kW" };
  const { config, series_data } = comparisonGraph(trends, [voltage, power], thing(1, 80));
  // Each line has a scale of its own.
  expect(series_data).toMatchObject([
    { name: "Voltage", yAxis: 0 },
    { name: "Power", yAxis: 1 },
  ]);
  expect(config!.yAxis).toMatchObject([
    { title: { text: "Voltage (V)" } },
    { title: { text: "Power (kW)" } },
  ]);
  expect(summaryWithUnit(trends, voltage)).toMatchObject({
    average: "15.00 V",
    minimum: { value: "10.00 V" },
    maximum: { value: "20.00 V" },
  });
});
