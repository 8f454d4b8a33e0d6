import { mapValues, pick, range, sumBy } from "es-toolkit";
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import type { PlanDetails } from "@/data/access";
import { getApplicationThingCategories, getClientThingsList } from "@/data/endpoints/things";
import { getThingRows } from "@/data/live/requests";
import { type Thing, type ThingCategory, ThingCategoryId, type ThingDataRow } from "@/data/records";
import { formatTime, nearestDay, readDay, setUserZone } from "@/data/time";
import { describe as descriptionOf } from "@/kit/report/blocks";
import type { ReportDescriptor, TextData } from "@/kit/report/description";
import type { ReportProps } from "../framework/definition";
import { linesOf, readingOf } from "../framework/samples";
import { type Catalogue, dropAqiParameter, getTotalParamOptions, thingsOf } from "./catalogue";
import { customReportFile } from "./custom-report-file";
import { customReportJob } from "./custom-report-job";
import { downloadFormats } from "./download-formats";
import { changeDraft, type Draft, firstDraft, recordOf } from "./draft";
import { type CustomReportOptions, isComplete, keysOf, optionsOfHost, withKeysOfThing } from "./options";
import { fileOf } from "./order";
import { type ReportItem, requestGroups } from "./predefined/options";
import { predefinedReportJob, type PredefinedThingReport } from "./predefined/predefined-report-job";
import { attributesOf, loadCatalogue, loadRows } from "./requests";
import { namedRanges } from "./time-ranges";

vi.mock("@/data/live/requests", { spy: true });
vi.mock("@/data/endpoints/things");

const at = (clock: string) => Date.parse(`${clock}+05:30`) / 1000;

beforeEach(() => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: at("2024-11-13T10:20:00") * 1000, toFake: ["Date"] });
});
afterEach(() => vi.useRealTimers());

const co2 = { key: "co2", name: "CO<sub>2</sub>", unit: "ppm", allowed_visualizations: ["raw", "average"] };
const aqi = { key: "aqi", name: "AQI", allowed_visualizations: ["average"] };
const hours = {
  key: "calculated_runhour",
  name: "Runhour",
  unit: "Hrs",
  allowed_visualizations: ["cumulative"],
};
const dust = { key: "pm10", name: "PM10", allowed_visualizations: ["average"] };
const thing = (id: number, name: string, category = 22) =>
  ({ id, name, category, parameters: [co2, aqi, hours] }) as Thing;
const catalogue: Catalogue = {
  things: dropAqiParameter([
    thing(11_722, "Z", 42),
    ...[6, 5, 4, 3, 2, 1].map((id) => thing(id, `Site ${id}`)),
    { ...thing(7, "Site 7"), parameters: [co2, dust] },
  ]),
  things_categories: [{ id: 22, name: "Station", agg_intervals: [900, 3600] } as ThingCategory],
  applicationThings: [],
};

const after = (...changes: Partial<Draft>[]) =>
  changes.reduce<Draft>((draft, change) => changeDraft(catalogue, draft, change), firstDraft(catalogue));

describe("the builder", () => {
  test.each<[string, Partial<Draft>[], Partial<CustomReportOptions>]>([
    [
      "starts with five things",
      [],
      { device_id_list: [1, 2, 3, 4, 5], tpara: ["co2", "aqi"], tinterval: 900 },
    ],
    [
      "keeps the interval for another type",
      [{ tinterval: 3600 }, { pcategory: 42 }],
      { device_id_list: [11_722], tpara: ["co2"], tinterval: 3600 },
    ],
    [
      "has no interval and no months for raw data",
      [{ drva: 5 }, { dtype: "raw" }],
      { drva: 1, tinterval: 0, from_time: at("2024-11-12T10:20:00") },
    ],
    ["has only a grid for totals", [{ dtype: "cumulative" }], { r_view: ["grid"], tpara: [hours.key] }],
    [
      "remembers what a format overruled",
      [{ drva: 5 }, { dtype: "cumulative" }, { dtype: "raw" }, { dtype: "average" }],
      { drva: 5, tinterval: 900, r_view: ["grid", "graph"] },
    ],
    [
      "keeps a thing's parameters when another joins",
      [{ thing_wise_param_selection: { 1: ["aqi"] } }, { device_id_list: [1, 6] }],
      { thing_wise_param_selection: { 1: ["aqi"], 6: ["co2", "aqi"] } },
    ],
    [
      "offers what any of its things measures, and each thing its own",
      [{ device_id_list: [1, 7] }],
      {
        tpara: ["co2", "aqi", "pm10"],
        thing_wise_param_selection: { 1: ["co2", "aqi"], 7: ["co2", "pm10"] },
      },
    ],
    [
      "chooses all parameters of other things",
      [{ tpara: ["aqi"] }, { device_id_list: [1, 6] }],
      { tpara: ["co2", "aqi"] },
    ],
    [
      "chooses all parameters of another format, also on the way back",
      [{ tpara: ["aqi"] }, { dtype: "raw" }, { dtype: "average" }],
      { tpara: ["co2", "aqi"] },
    ],
    [
      "begins with five things of another type, also on the way back",
      [{ device_id_list: [6] }, { pcategory: 42 }, { pcategory: 22 }],
      { device_id_list: [1, 2, 3, 4, 5] },
    ],
  ])("%s", (_, changes, record) => {
    expect(recordOf(catalogue, after(...changes))).toMatchObject(record);
  });

  const picked: Draft["picked"] = [at("2024-11-01T12:00:00"), at("2024-11-03T12:00:59")];
  test.each<[Partial<Draft>, number, Draft["picked"]]>([
    [{ dtype: "cumulative" }, 900, picked],
    [{}, 86_400, [at("2024-11-01T00:00:00"), at("2024-11-03T23:59:59")]],
  ])("by day, %j of noon to noon comes from intervals of %i seconds", (format, tinterval, range) => {
    const record = recordOf(catalogue, after({ tinterval: 86_400, drva: 10, picked }, format));
    expect([record.tinterval, [record.from_time, record.upto_time]]).toEqual([tinterval, range]);
  });

  test("only the chosen mode's parameters are ticked and tested", () => {
    const draft = after({ param_type_radio: "thing_wise" }, { device_id_list: [1] });
    const emptied = recordOf(catalogue, { ...draft, ...withKeysOfThing(draft, 1, []) });
    expect([emptied.tpara, keysOf(emptied), isComplete(emptied)]).toEqual([["co2", "aqi"], [], false]);
    expect(isComplete(recordOf(catalogue, { ...draft, tpara: [] }))).toBe(true);
  });

  test.each([
    ["2024-11-08T09:59:00", true],
    ["2024-11-08T10:00:00", false],
  ])("raw data from 1 November, 10:00, to %s: %s", (upto, isAllowed) => {
    const draft = after({ dtype: "raw" }, { drva: 10, picked: [at("2024-11-01T10:00:00"), at(upto)] });
    expect(isComplete(recordOf(catalogue, draft))).toBe(isAllowed);
  });

  test.each([
    [1, "Last 7 days", "06 Nov 00:00:00", "13 Nov 10:20:00"],
    [2, "This week", "10 Nov 00:00:00", "13 Nov 10:20:00"],
    [3, "Last week", "03 Nov 00:00:00", "09 Nov 23:59:59"],
    [4, "Last 30 days", "14 Oct 00:00:00", "13 Nov 10:20:00"],
    [5, "Last month", "01 Oct 00:00:00", "31 Oct 23:59:59"],
    [6, "This month", "01 Nov 00:00:00", "13 Nov 10:20:00"],
    [7, "This quarter (Oct-Dec)", "01 Oct 00:00:00", "31 Dec 23:59:59"],
    [8, "Last quarter (Jul-Sep)", "01 Jul 00:00:00", "30 Sep 23:59:59"],
    [9, "This year", "01 Jan 00:00:00", "13 Nov 10:20:00"],
  ])("range %i is %s", (code, ...texts) => {
    const { label, range } = namedRanges("average").find(({ value }) => value === code)!;
    expect([label, ...range.map((time) => formatTime(time, "DD MMM HH:mm:ss"))]).toEqual(texts);
  });

  test.each<[PlanDetails | undefined, string[], onPhone?: string[]]>([
    [undefined, ["pdf", "csv", "xlsx"]],
    [{ reports: { download_format: ["xls", "pdf"] } }, ["xlsx", "pdf"], ["xlsx"]],
    [{ reports: { download_format: ["csv"] } }, ["csv"]],
    [{ reports: { download_format: [] } }, ["pdf"]],
  ])("the plan %j offers files as %j", (plan, formats, onPhone = formats) => {
    vi.stubGlobal("innerWidth", 1440);
    expect(downloadFormats(plan)).toEqual(formats);
    vi.stubGlobal("innerWidth", 390);
    expect(downloadFormats(plan)).toEqual(onPhone);
    vi.unstubAllGlobals();
  });

  test("parameters are named without markup, in the order of their type", () => {
    const parameter_details = [
      { key: "co2", order: 2 },
      { key: "aqi", order: 1 },
    ];
    const ordered = { ...catalogue, applicationThings: [{ id: 22, parameter_details } as ThingCategory] };
    expect(getTotalParamOptions(ordered, after()).map(({ label }) => label)).toEqual(["AQI", "CO2"]);
  });

  test("offers the things of the hub's customer, but for types without this report", async () => {
    const things = [31, 32, 31].map((current_assigned_customer, place) => ({
      ...thing(place + 1, `Site ${place + 1}`, place < 2 ? 22 : 44),
      current_assigned_customer,
    }));
    vi.mocked(getClientThingsList).mockResolvedValue({ status: "success", things } as never);
    vi.mocked(getApplicationThingCategories).mockResolvedValue({ status: "success" } as never);
    const page = { client_id: 5, application_id: 16, report_disabled_cats: [44] } as ReportProps;
    const offered = async (hub: Partial<ReportProps>) =>
      (await loadCatalogue({ ...page, ...hub })).things.map(({ id }) => id);
    expect(await offered({})).toEqual([1, 2]);
    const asked = [getClientThingsList, getApplicationThingCategories].map(
      (one) => vi.mocked(one).mock.lastCall,
    );
    expect(asked).toEqual([[{ client_id: 5, application_id: 16 }], [16]]);
    expect(await offered({ dg_in_iot_mode: true, filter_client_id: 32 })).toEqual([2]);
  });

  test("a host's record may write numbers as texts, and names only what it needs", () => {
    const asked = {
      device_id_list: ["7"],
      tpara: ["co2"],
      tinterval: "3600",
      from_time: "100",
      upto_time: "200",
    };
    expect(optionsOfHost(asked as never)).toEqual({
      device_id_list: [7],
      dtype: "average",
      tinterval: 3600,
      param_type_radio: "total",
      tpara: ["co2"],
      thing_wise_param_selection: {},
      drva: 1,
      r_view: ["grid"],
      graph_view: "different",
      from_time: 100,
      upto_time: 200,
    });
  });

  test("a thing that is chosen without its namesake is told from it", () => {
    const things = [thing(1, "DG 1"), thing(2, "DG 1"), thing(3, "DG 1", 42)];
    const namesOf = (...ids: number[]) => thingsOf({ ...catalogue, things }, ids).map(({ name }) => name);
    expect([namesOf(2), namesOf(3)]).toEqual([["DG 1 #2"], ["DG 1"]]);
  });
});

describe("the report", () => {
  const ten = at("2024-01-01T10:00:00");
  const row = (seconds: number, parameter_values: ThingDataRow["parameter_values"]) => ({
    thing_id: 1,
    time: ten + seconds,
    parameter_values,
  });
  const optionsOf = (own: Partial<CustomReportOptions>) => ({
    ...recordOf(catalogue, after()),
    from_time: ten,
    upto_time: ten + 10_799,
    ...own,
  });
  const reportOf = (own: Partial<CustomReportOptions>, rows: ThingDataRow[], of = thing(1, "Site 1")) =>
    customReportJob({
      things: [of],
      options: optionsOf(own),
      rows,
      time_format: "24_hr",
      makeNames: {},
      hoursUnit: "Hrs",
    })[0]!;
  const pointsOf = ({ charts }: ReturnType<typeof reportOf>) =>
    (charts[0]!.series![0] as { data: [number, number | null][] }).data.map(([time, value]) => [
      time / 1000 - ten,
      value,
    ]);

  /** Each chart with its title and its lines. Of these the name, what was measured, and the unit of their scale. */
  const drawnIn = ({ charts }: ReturnType<typeof reportOf>) =>
    charts.map(({ title, yAxis, series }) => {
      const scales = [yAxis].flat() as { title: { text: string } }[];
      const lines = series as { name: string; yAxis?: number; data: [number, ...(number | null)[]][] }[];
      const told = lines.map((line) => {
        const values = line.data.flatMap(([, ...all]) => (all[0] === null ? [] : all.join("-")));
        return `${line.name}: ${values.join(", ")} ${scales[line.yAxis ?? 0]!.title.text}`.trim();
      });
      return [...(title ? [(title as { text: string }).text] : []), ...told];
    });

  test.each<[string, Partial<CustomReportOptions>, string[][]]>([
    ["one graph of averages", { graph_view: "one" }, [["CO<sub>2</sub>: 5, 7 ppm", "AQI: 80, 90"]]],
    [
      "one graph of raw data",
      { graph_view: "one", dtype: "raw", tinterval: 0 },
      [["CO<sub>2</sub>: 4, 6 ppm", "AQI: 70, 75"]],
    ],
    [
      "one graph without tables",
      { graph_view: "one", r_view: ["graph"] },
      [["CO<sub>2</sub>: 5, 7 ppm", "AQI: 80, 90"]],
    ],
    ["tables without a graph", { r_view: ["grid"] }, []],
    [
      "a graph of raw data for each",
      { dtype: "raw", tinterval: 0 },
      [
        ["CO2", "CO2: 4, 6 ppm"],
        ["AQI", "AQI: 70, 75"],
      ],
    ],
  ])("has all parameters in %s", (_, own, charts) => {
    const averages = [
      { co2: { avg: 5 }, aqi: { value: 80 } },
      { co2: { avg: 7 }, aqi: { value: 90 } },
    ];
    const readings = [
      { co2: "4", aqi: 70 },
      { co2: "6", aqi: 75 },
    ];
    const rows = (own.dtype ? readings : averages).map((values, place) => row(3600 * place, values));
    expect(drawnIn(reportOf({ tinterval: 3600, ...own }, rows))).toEqual(charts);
  });

  test.each([
    [["aqi"], ["value"]],
    [["co2"], ["min", "max", "avg"]],
    [
      ["co2", "aqi"],
      ["min", "max", "avg", "value"],
    ],
  ])("averages of %j ask for %j", (tpara, attributes) => {
    expect(attributesOf(optionsOf({ tpara }))).toEqual(attributes);
  });

  test("of raw run times never passes their seconds for hours, nor a changed controller for a run", () => {
    const rows = [0, 58.4, -54_321].map((seconds, place) => row(60 * place, { [hours.key]: seconds }));
    const { tables, charts } = reportOf({ dtype: "raw", tinterval: 0, tpara: [hours.key] }, rows);
    expect(tables[0]!.rows).toMatchObject([
      { parameter: "Runhour (HH:mm:ss)", avg: "00:00:58", min: "00:00:00", max: "00:00:58" },
    ]);
    expect(charts).toMatchObject([{ yAxis: { title: { text: "Seconds" } } }]);
  });

  test("of raw readings leaves zeros out of the average, and breaks its line at a silence", () => {
    const rows = [row(601, { co2: "8" }), row(0, { co2: 0 }), row(300, { co2: 4 }), row(660, { co2: "" })];
    const report = reportOf({ dtype: "raw", tinterval: 0, tpara: ["co2", "unknown"] }, rows);
    expect(report.charts).toMatchObject([{ timezone: "Asia/Kolkata" }]);
    expect(report.tables[0]!.rows).toEqual([
      {
        parameter: "CO2 (ppm)",
        avg: "6.00",
        min: "0.00",
        minAt: "01 Jan 2024, 10:00",
        max: "8.00",
        maxAt: "01 Jan 2024, 10:10",
      },
    ]);
    expect(report.tables[1]!.rows[0]).toEqual({ time: "01 Jan 2024, 10:11:00", co2: "-" });
    expect(pointsOf(report)).toEqual([
      [0, null],
      [0, 0],
      [300, 4],
      [600, null],
      [601, 8],
      [660, null],
      [10_799, null],
    ]);
  });

  test("of raw readings of an air station breaks its line after 70 seconds", () => {
    const rows = [0, 70, 141].map((seconds) => row(seconds, { co2: 4 }));
    const report = reportOf({ dtype: "raw", tinterval: 0, tpara: ["co2"] }, rows, thing(1, "Site 1", 42));
    expect(pointsOf(report).slice(1, -1)).toEqual([
      [0, 4],
      [70, 4],
      [140, null],
      [141, 4],
    ]);
  });

  test("of averages counts a silent hour as one without data, and a mean of degrees as no direction", () => {
    const keys = ["data_availability", "wdir"];
    const values = { data_availability: { avg: 90, min: 81, max: 99 }, wdir: { avg: 180, min: 0, max: 359 } };
    const station = { ...thing(1, "Site 1"), parameters: keys.map((key) => ({ key, name: key })) };
    const { tables } = reportOf({ tinterval: 3600, tpara: keys }, [row(3600, values)], station);
    expect(tables[0]!.rows).toMatchObject([
      { avg: "30.00", min: "0.00", minAt: "01 Jan 2024, 10:00", max: "99.00", maxAt: "01 Jan 2024, 11:00" },
      { avg: "-", min: "0.00", max: "359.00" },
    ]);
  });

  test("of averages takes no hour before the thing's subscription for a silent one", () => {
    const key = "data_availability";
    const subscribed = {
      ...thing(1, "Site 1"),
      parameters: [{ key, name: key }],
      subscription_start_time: ten,
    };
    const rows = [row(0, { [key]: { avg: 90, min: 81, max: 99 } })];
    // From two hours earlier to an hour later, which was silent.
    const own = { tinterval: 3600 as const, tpara: [key], from_time: ten - 7200, upto_time: ten + 7199 };
    expect(reportOf(own, rows, subscribed).tables[0]!.rows).toMatchObject([
      { avg: "45.00", min: "0.00", minAt: "01 Jan 2024, 11:00", max: "99.00" },
    ]);
  });

  test("of averages by day counts each silent day, also one before the clocks change", () => {
    setUserZone("Europe/Berlin");
    const [from_time, last, end] = ["30-03-2024", "01-04-2024", "02-04-2024"].map((day) => readDay(day)!);
    const key = "data_availability";
    const station = { ...thing(1, "Site 1"), parameters: [{ key, name: key }] };
    const rows = [row(last! - ten, { [key]: { avg: 90, min: 81, max: 99 } })];
    const own = { tinterval: 86_400 as const, tpara: [key], from_time, upto_time: end! - 1 };
    expect(reportOf(own, rows, station).tables[0]!.rows).toMatchObject([
      { avg: "30.00", min: "0.00", minAt: "30 Mar 2024, 00:00" },
    ]);
  });

  test("of averages doesn't take the hour that still runs for a silent one", () => {
    vi.setSystemTime((ten + 9000) * 1000);
    const key = "data_availability";
    const station = { ...thing(1, "Site 1"), parameters: [{ key, name: key }] };
    const rows = [0, 3600].map((seconds) => row(seconds, { [key]: { avg: 98, min: 97, max: 99 } }));
    const { tables } = reportOf({ tinterval: 3600, tpara: [key] }, rows, station);
    expect(tables[0]!.rows).toMatchObject([{ avg: "98.00", min: "97.00" }]);
  });

  test("of raw data has the extremes of its availability, but no mean, as silence has no reading", () => {
    const key = "data_availability";
    const station = { ...thing(1, "Site 1"), parameters: [{ key, name: key }] };
    const rows = [row(0, { [key]: 97.5 }), row(60, { [key]: 90 })];
    const { tables } = reportOf({ dtype: "raw", tinterval: 0, tpara: [key] }, rows, station);
    expect(tables[0]!.rows).toMatchObject([
      { avg: "-", min: "90.00", minAt: "01 Jan 2024, 10:01", max: "97.50", maxAt: "01 Jan 2024, 10:00" },
    ]);
  });

  test("of averages has each once, on the platform's intervals, wherever the range begins", () => {
    const rows = [row(9000, { co2: { avg: 7 }, aqi: { value: 90 } }), row(5400, { co2: { avg: 5 } })];
    const report = reportOf({ tinterval: 3600, graph_view: "one" }, rows);
    expect(report.charts).toMatchObject([{ timezone: "Asia/Kolkata" }]);
    expect(pointsOf(report)).toEqual([
      [1800, null],
      [5400, 5],
      [9000, 7],
    ]);
    expect(report.tables[1]!.rows[0]).toEqual({
      time: "01 Jan, 12:30 - 01 Jan 2024 , 13:30",
      co2: "7.00",
      aqi: "90.00",
    });
  });

  test.each([
    ["Asia/Kolkata", "2024-01-01T00:00:00", "2024-11-13T10:15:00"],
    ["Asia/Kolkata", "2024-11-12T07:30:00", "2024-11-12T20:00:00"],
    ["America/New_York", "2024-11-01T13:30:00", "2024-11-08T08:00:00"],
    ["Asia/Singapore", "2024-11-01T13:30:00", "2024-11-08T08:00:00"],
  ])(
    "of totals read in %s counts each second from %s to %s once, and asks for little",
    async (zone, ...ends) => {
      setUserZone(zone);
      const [from_time, end] = ends.map(at) as [number, number];
      vi.mocked(getThingRows).mockImplementation(async (_ids, _things, [first, last], period) =>
        range(at("2023-12-31T00:00:00"), end + 3600, period)
          .map((began) => ({ began, time: period === 86_400 ? nearestDay(began) : began }))
          .filter(({ time }) => time >= first && time <= last)
          .map((row) => ({ ...row, thing_id: 1, parameter_values: { [hours.key]: { sum: period } } })),
      );
      // As a picked range has it.
      const upto_time = end + 59;
      const own = { dtype: "cumulative" as const, tpara: [hours.key], from_time, upto_time };
      const rows = await loadRows({ client_id: 1, application_id: 1 }, optionsOf(own));
      const sumOf = (row: ThingDataRow) => (row.parameter_values[hours.key] as { sum: number }).sum;
      expect(sumBy(rows, sumOf)).toBe(end - from_time);
      expect(rows.length).toBeLessThan(500);
    },
  );

  test("of totals is one row, and its file has the brand's name", () => {
    const volume = { key: "volume", name: "Volume" };
    const totalsOf = (category?: number) => {
      const site = thing(1, "Site 1", category);
      return reportOf(
        own,
        // The last one is that of a counter that was reset.
        [1830.5, 1830.5, -54_000].map((sum, place) =>
          row(900 * place, { [hours.key]: { sum }, co2: { sum: 0 }, [volume.key]: { sum } }),
        ),
        { ...site, parameters: [...site.parameters!, volume] },
      );
    };
    const own = { dtype: "cumulative" as const, tpara: [hours.key, "co2", "aqi", volume.key] };
    const report = totalsOf();
    const totals = { [hours.key]: "01:01:01", co2: "NA", aqi: "NA" };
    expect([report.tables[0]!.rows, report.charts]).toEqual([[{ ...totals, [volume.key]: "3661.00" }], []]);
    // What flows through a meter may flow back.
    expect(totalsOf(ThingCategoryId.flowMeter).tables[0]!.rows).toEqual([
      { ...totals, [volume.key]: "-50339.00" },
    ]);
    const askedAt = at("2024-11-13T09:20:00");
    const owner = { isPellmora: true, vendor_name: "Pellmora", time_format: "12_hr" as const, askedAt };
    const file = customReportFile([report], optionsOf(own), owner);
    expect([file.file_name, ...readingOf(file)]).toEqual(
      linesOf(`Pellmora - Cumulative Report, 13 Nov 2024, 09:20 AM
        CUMULATIVE Report - | From: 01 Jan 2024, 10:00 AM to 01 Jan 2024, 12:59 PM
        Generated on: 13 Nov 2024, 09:20 AM | * All the times are in 12 Hours time format
        Asset: Site 1 | Make - NA | Model - NA
        Runhour (Hrs): 01:01:01 | CO2 (ppm): NA | AQI: NA | Volume: 3661.00`),
    );
  });

  test("of averages asks for what was chosen, and tells it in its file", async () => {
    const hourly = [
      { co2: { min: 4, max: 9, avg: 5 }, aqi: { value: 80 } },
      { co2: { min: 6, max: 8, avg: 7 }, aqi: { value: 90 } },
      { co2: { min: 1, max: 99, avg: 50 }, aqi: { value: 10 } },
    ];
    vi.mocked(getThingRows).mockImplementation(async (_ids, ids, [from, upto], period, keys, attributes) =>
      ids
        .flatMap((thing_id) =>
          hourly.map((values, place) => ({
            thing_id,
            time: ten + place * period,
            parameter_values: mapValues(pick(values, keys as []), (all) => pick(all, attributes as [])),
          })),
        )
        .filter(({ time }) => time >= from && time <= upto),
    );
    const options = optionsOf({ device_id_list: [2], tinterval: 3600, upto_time: ten + 7259 });
    const rows = await loadRows({ client_id: 1, application_id: 1 }, options);
    const report = reportOf(options, rows, thing(2, "Site 2"));
    expect(drawnIn(report)).toEqual([
      ["CO2", "Avg: 5, 7 ppm", "Min-max range: 4-9, 6-8 ppm"],
      ["AQI", "Avg: 80, 90", "Min-max range: 80-80, 90-90"],
    ]);
    const page = { client_name: "Millbrook", user_preferences: { time_format: "12_hr" } } as ReportProps;
    const timeTitle = "Date & time (DD MMM, HH:mm - DD MMM YYYY, HH:mm)";
    const file = fileOf({ page, catalogue, options }, [report], at("2024-11-13T09:20:00"));
    expect(file).toMatchObject({ look: { isPortrait: true, isPellmora: true } });
    const { description } = file as { description: ReportDescriptor };
    expect([description.file_name, ...readingOf(description)]).toEqual(
      linesOf(`KELVRA - 1 Hr Average Report, 13 Nov 2024, 09:20 AM
        AVERAGE Report - Millbrook | From: 01 Jan 2024, 10:00 AM to 01 Jan 2024, 12:00 PM
        Generated on: 13 Nov 2024, 09:20 AM | * All the times are in 12 Hours time format
        Asset: Site 2 | Make - NA | Model - NA
        Summary Data
        Parameter: CO2 (ppm) | Avg: 6.00 | Min: 4.00 | Min at.: 01 Jan 2024, 10:00
        Max: 9.00 | Max at.: 01 Jan 2024, 10:00
        Parameter: AQI | Avg: 85.00 | Min: 80.00 | Min at.: 01 Jan 2024, 10:00
        Max: 90.00 | Max at.: 01 Jan 2024, 11:00
        Detailed Data
        ${timeTitle}: 01 Jan, 11:00 - 01 Jan 2024 , 12:00 | CO2 (ppm): 7.00 | AQI: 90.00
        ${timeTitle}: 01 Jan, 10:00 - 01 Jan 2024 , 11:00 | CO2 (ppm): 5.00 | AQI: 80.00`),
    );
  });

  test.each([
    ["an air-quality station", 42, 5, "Pellmora"],
    ["a generator of the air-quality brand's customers", 18, 1819, "Pellmora"],
    ["any other generator", 18, 5, "KELVRA"],
  ])("of %s has a file under its brand", (_, category, vendor_id, brand) => {
    const page = { vendor_id, vendor_name: "Pellmora" } as ReportProps;
    const own = { ...catalogue, things: [thing(1, "Site 1", category)] };
    const file = fileOf({ page, catalogue: own, options: optionsOf({}) }, [], at("2024-11-13T09:20:00"));
    expect(file).toMatchObject({
      description: { file_name: `${brand} - 15 Min Average Report, 13 Nov 2024, 09:20` },
      look: { isPellmora: brand === "Pellmora" },
    });
  });

  test.each<[CustomReportOptions["table_type"], string[], string[]]>([
    [undefined, ["Summary Data", "Detailed Data"], ["\nSummary Data", "Detailed Data"]],
    [["detailed_table"], ["Detailed Data"], ["Detailed Data"]],
  ])("has the tables that a host names (%j), on screen and in its file", (table_type, titles, texts) => {
    const options = optionsOf({ table_type });
    const report = reportOf(options, [row(0, { co2: { avg: 1 } })]);
    const file = customReportFile([report], options, { isPellmora: false, time_format: "24_hr", askedAt: 0 });
    const written = file.data.flat().flatMap((data) => (data as TextData).textData?.join("\n") ?? []);
    expect(report.tables.map(({ title }) => title)).toEqual(titles);
    expect(written.slice(-1 - texts.length)).toEqual([`\n${report.info.join("  |  ")}`, ...texts]);
  });

  test("that is pre-defined asks once for each period, and keeps its texts out of the file", () => {
    const daily = { type: "aggregate", aggr_period: 86_400 };
    const items: ReportItem[] = [
      {
        id: 1,
        api: [{ ...daily, params: "co2", param_attr: ["sum"] }],
        view: [
          { type: "Text", name: "Make", value: { dynamic: "thing_details::make" } },
          { type: "Text", name: "Rating", value: { dynamic: "thing_details::kva" } },
          { type: "Text", name: "Name", value: { dynamic: "thing::name" } },
          { type: "Table", value: "summary_table", columns: "value" },
        ],
      },
      { id: 2, api: [{ ...daily, aggr_period: "86400", params: ["aqi"], param_attr: ["avg"] }], view: [] },
    ];
    expect(requestGroups(items)).toMatchObject([{ params: ["co2", "aqi"], attributes: ["sum", "avg"] }]);
    const replies = {
      aggregate_86400: [row(0, { co2: { sum: 2, avg: 50 } }), row(86_400, { co2: { sum: 3 } })],
    };
    const site = { ...thing(1, "Site 1"), thing_details: { make: "Halden" } };
    const { screen, file } = predefinedReportJob({ items, things: [site], replies })[0]!;
    expect(screen.flat().map(([, data]) => data)).toEqual([
      { textData: ["Make: Halden"] },
      { textData: ["Rating: -"] },
      { textData: ["Name: Site 1"] },
      [{ name: "CO2 (ppm)", value: "5.00" }],
    ]);
    expect(file).toEqual(screen.slice(3));
  });

  test("that is pre-defined has extremes with their times, and readings of one time in one line", () => {
    const raw = { type: "raw", aggr_period: 0, params: ["co2"] };
    const hourly = {
      type: "aggregate",
      aggr_period: 3600,
      params: "aqi",
      param_attr: ["min" as const, "avg" as const],
    };
    const daily = { ...hourly, aggr_period: 86_400, params: "co2", param_attr: ["sum" as const] };
    const items: ReportItem[] = [
      { id: 1, api: [raw], view: [{ type: "Table", value: "summary_table", columns: "avg,min,max" }] },
      { id: 2, api: [raw, hourly], view: [{ type: "Table", value: "detailed_table" }] },
      { id: 3, api: [daily], view: [{ type: "Table", value: "detailed_table" }] },
    ];
    const replies = {
      raw_0: [row(0, { co2: 4 }), row(60, { co2: "9" })],
      aggregate_3600: [row(0, { aqi: { min: 70, avg: 80 } }), row(3600, { aqi: { min: 75, avg: 85 } })],
      aggregate_86400: [row(-36_000, { co2: { sum: 50 } }), row(50_400, { co2: { sum: 60 } })],
    };
    const things = [thing(1, "Site 1"), thing(2, "Site 2")];
    const [{ file }, silent] = predefinedReportJob({ items, things, replies }) as [
      PredefinedThingReport,
      PredefinedThingReport,
    ];
    expect(readingOf(descriptionOf(silent.file))).toEqual(
      linesOf("Parameters: CO2 (ppm) | Avg: - | Min: - | Min At: - | Max: - | Max At: -"),
    );
    expect(readingOf(descriptionOf(file))).toEqual(
      linesOf(`Parameters: CO2 (ppm) | Avg: 6.50 | Min: 4.00 | Min At: 01 Jan 2024, 10:00:00
        Max: 9.00 | Max At: 01 Jan 2024, 10:01:00
        Date & Time: 01 Jan 2024, 11:00:00 | CO2: - | AQI: 85.00
        Date & Time: 01 Jan 2024, 10:01:00 | CO2: 9.00 | AQI: -
        Date & Time: 01 Jan 2024, 10:00:00 | CO2: 4.00 | AQI: 80.00
        Date & Time: 02 Jan 2024 | CO2: 60.00
        Date & Time: 01 Jan 2024 | CO2: 50.00`),
    );
  });
});
