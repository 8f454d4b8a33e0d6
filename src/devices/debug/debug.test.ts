import { afterEach, expect, test, vi } from "vitest";
import * as endpoints from "@/data/endpoints/device-diagnostics";
import { setUserZone } from "@/data/time";
import { reportRows } from "@/kit/files/data-export/report-rows";
import { pieChartGraphData, strengthChart, trendCharts } from "./charts";
import { deviceErrorReport, rawLogReport } from "./csv-files";
import { filterConfigOf, namesOf, reducedFilter, summaryOf } from "./errors";
import { offlineLogRows, rawLogRows } from "./rows";
import { queryWithTab, tabOfAddress } from "./tabs";
import { firstWindows, getDeviceDebugRanges, readSelectedRange } from "./windows";

vi.mock("@/data/endpoints/device-diagnostics");
afterEach(() => vi.resetAllMocks());

// Far from India: none of this may follow the user's zone.
setUserZone("America/Los_Angeles");
const at = (text: string) => Date.parse(`2024-${text}+05:30`) / 1000;

test("the windows of a silent device end where it fell silent", () => {
  const [now, last] = [at("05-02T01:00:00"), at("04-30T10:00:00")];
  const dayOfLast = [at("04-30T00:00:00"), at("04-30T23:59:59")];
  expect(firstWindows(false, last, now)).toEqual({
    trend: [at("04-27T10:00:00"), last],
    months: [at("02-01T00:00:00"), last],
    raw: dayOfLast,
    areDated: true,
  });
  const fromNow = { months: [at("03-01T00:00:00"), at("05-02T23:59:59")] };
  const today = [at("05-02T00:00:00"), at("05-02T23:59:59")];
  expect(firstWindows(true, now - 7200, now)).toMatchObject({ ...fromNow, raw: today, areDated: false });
  expect(firstWindows(true, last, now)).toMatchObject({ ...fromNow, raw: dayOfLast });
  expect(firstWindows(false, 0, now)).toMatchObject({ ...fromNow, raw: [at("05-02T00:00:00"), now] });
  expect(firstWindows(false, now - 1800, now)).toMatchObject({
    months: [fromNow.months[0], now - 1800],
    areDated: false,
  });
});

test("the periods to choose from are whole days and months of the platform's staff", () => {
  const tonight = at("05-02T23:59:59");
  const now = at("05-02T01:00:00");
  expect(getDeviceDebugRanges(now)).toEqual({
    ranges: {
      "Last 3 Months": [at("03-01T00:00:00"), tonight],
      "This Month": [at("05-01T00:00:00"), tonight],
      "Last 15 Days": [at("04-17T00:00:00"), tonight],
    },
    offline_trend_ranges: { "Last 3 Days": [at("04-29T01:00:00"), now] },
  });
});

test("the address names a window and a tab, but no tab that the user isn't offered", () => {
  expect(readSelectedRange("?selected-range=01-03-2024to15-03-2024")).toEqual([
    at("03-01T00:00:00"),
    at("03-15T23:59:59"),
  ]);
  expect(readSelectedRange("?selected-range=01-03-2024to")).toBeUndefined();
  const viewers = [
    [12, 1],
    [17, 1819],
    [17, 1100],
    [16, 1819],
  ];
  expect(
    viewers.map(([application_id, client_id]) => tabOfAddress({ application_id, client_id }, "?tab=raw_log")),
  ).toEqual(["raw_log", "raw_log", "offline_trend", "offline_trend"]);
  expect(queryWithTab("?tab=raw_log&device_qr_code=A%26B", "offline_logs")).toBe(
    "?tab=offline_logs&device_qr_code=A%26B",
  );
});

const counted = (total: number, ...names: string[]) => ({
  total,
  chart: names.map((name) => ({ name, value: 1 })),
});

test("the filter follows the summary of a new window", () => {
  const summary = summaryOf({
    2: counted(2, "A", "B&C"),
    1: counted(3, "X", "W", "V"),
    4: counted(3, "O"),
    7: counted(5, "P"),
  });
  expect(Object.keys(filterConfigOf(summary))).toEqual([
    "Network Errors (2)",
    "Power Errors (3)",
    "Sensor Errors (0)",
    "Other Errors (8)",
  ]);
  const filter = reducedFilter(
    { Network_errors: ["all"], Power_errors: ["X", "Y", "W"], Sensor_errors: ["Z"] },
    summary,
  );
  expect(filter).toEqual({ Network_errors: ["all"], Power_errors: ["X", "W"] });
  expect(namesOf(filter, summary)).toEqual(["A", "B&C", "X", "W"]);
  expect(namesOf({}, summary)).toBeUndefined();
});

test("rows are numbered over pages, and an outage without an end lasts until now", () => {
  const periods = [
    { offline_time: 1000, online_time: 1, duration: 360_000 },
    { offline_time: 1000 },
    { duration: 5 },
    { offline_time: 1000, online_time: 1090 },
  ];
  const rows = offlineLogRows(periods, 20, 1061).map(({ sl_no, offline_date, online_date, duration }) =>
    [sl_no, offline_date, online_date, duration].join(" | "),
  );
  expect(rows).toEqual([
    "21 | 1st Jan 1970, 05:46:40 | 1st Jan 1970, 05:30:01 | 100:00:00",
    "22 | 1st Jan 1970, 05:46:40 | - | 00:01:01",
    "23 | - | - | -",
    "24 | 1st Jan 1970, 05:46:40 | 1st Jan 1970, 05:48:10 | 00:01:30",
  ]);
  const timestamp = at("03-01T00:00:07") * 1000 + 999;
  const logs = [2, 3].map((raw_log_sent_by) => ({ timestamp, raw_log_sent_by }));
  expect(rawLogRows(logs)).toEqual([
    { sl_no: 1, date: "1st Mar 2024, 00:00:07", raw_log_sent_by: "server", message: "" },
    { sl_no: 2, date: "1st Mar 2024, 00:00:07", raw_log_sent_by: "info", message: "" },
  ]);
});

test("the trend draws what was reported: a status of 0 is a value, a signal or voltage of 0 is none", () => {
  const charts = trendCharts([
    { timestamp: 2, status: 0, signal_strength: 0, battery_voltage: 0 },
    { timestamp: 1, status: 1, signal_strength: 27 },
  ]);
  const drawn = charts.map(({ name, config, series_data }) => [name, config.timezone, series_data[0].data]);
  expect(drawn).toEqual([
    [
      "Device Status",
      "Asia/Kolkata",
      [
        [1000, 1],
        [2000, 0],
      ],
    ],
    [
      "Signal Strength",
      "Asia/Kolkata",
      [
        [1000, 27],
        [2000, null],
      ],
    ],
  ]);
  expect(charts[1].config.yAxis).toMatchObject({ tickPositions: [0, 6, 12, 20, 32] });
  // The tab then says that there is nothing to show.
  expect(trendCharts([{ timestamp: 1, signal_strength: 0 }])).toEqual([]);
});

test("a signal is drawn as that of the network it was measured in", () => {
  const [strength] = trendCharts([
    { timestamp: 1, signal_strength: 20, network_type: "wifi" },
    { timestamp: 2, signal_strength: 14, network_type: "gprs" },
  ]);
  expect(strength!.series_data.map(({ name, data }) => [name, ...data.map((point) => point[1])])).toEqual([
    ["GPRS", null, 14],
    ["WiFi", 20, null],
    ["Ethernet", null, null],
  ]);
});

test("the names that a device gives its errors can't change the page", () => {
  const [, power] = summaryOf({ 1: counted(1, "Low <img src=x onerror=alert(1)> battery") });
  const { series_data } = pieChartGraphData(power!);
  expect(JSON.stringify(series_data)).toContain("battery");
  expect(JSON.stringify(series_data)).not.toContain("<img");
});

test("the trend says in words when the device was online and its power off, and how good the signal was", () => {
  const charts = trendCharts([
    { timestamp: at("03-01T10:00:00"), status: 1, ac_power: 0, signal_strength: 13, battery_voltage: 11.8 },
  ]);
  const said = charts.map(({ name, config, series_data }) => {
    const [x, y] = series_data[0].data[0]!;
    const { formatter } = config.tooltip as { formatter(this: object): string };
    const { labels, tickPositions } = config.yAxis as {
      labels?: { formatter(tick: object): string };
      tickPositions?: number[];
    };
    const ticks = (tickPositions ?? []).map((value) => `${value} ${labels!.formatter({ value })}`);
    return [name, formatter.call({ x, y, series: { name } }), ticks.join(", ")];
  });
  expect(said).toEqual([
    ["Device Status", "01 Mar 2024, 10:00<br/>Device Status: <b>1</b>", "0 Offline, 1 Online"],
    [
      "Signal Strength",
      "01 Mar 2024, 10:00<br/>Signal Strength: <b>13</b>",
      "0 No Signal, 6 Poor, 12 Good, 20 Excellent",
    ],
    ["Device Power", "01 Mar 2024, 10:00<br/>Device Power: <b>Off</b>", "0 Off, 1 On"],
    ["Battery Voltage", "01 Mar 2024, 10:00<br/>Battery Voltage: <b>11.8</b>", ""],
  ]);
});

test("a network's signal is drawn in the order of time, and its chart says how good it was on which day", () => {
  const [later, earlier] = [at("03-02T00:30:00"), at("03-01T10:00:00")];
  const { config, series_data } = strengthChart({
    gprs: [
      { timestamp: later, strength: 8 },
      { timestamp: earlier, strength: 13 },
    ],
  });
  expect(series_data![0]).toMatchObject({
    name: "GPRS",
    data: [
      [earlier * 1000, 13],
      [later * 1000, 8],
    ],
  });
  const { formatter } = config!.tooltip as { formatter(this: object): string };
  expect(formatter.call({ x: later * 1000, y: 8, series: { name: "GPRS" } })).toBe(
    "Saturday, Mar 2, 2024<br/>GPRS strength <b>8 (Poor)</b>",
  );
});

const device = { device_id: 7, device_qr_code: "KQ7", clientId: 1, is_rental_asset: false };
const day: [number, number] = [at("03-01T00:00:00"), at("03-01T23:59:59")];
/** The platform's answers, page by page, of which the last may be short. */
function errorFile(...counts: (number | object)[]) {
  vi.mocked(endpoints.getDeviceErrorSummary).mockResolvedValue({ status: "success" });
  vi.mocked(endpoints.getDeviceErrorLogs).mockImplementation(async (_, { page_number }) => {
    const count = counts[page_number - 1] ?? 0;
    if (typeof count === "object") return count;
    const error_logs = Array.from({ length: count }, (_, place) => ({
      timestamp: day[0],
      error_type: 5,
      error_name: "E",
      error_message: `${page_number}-${place}`,
    }));
    return { status: "success", total_errors: 1234, error_logs };
  });
  return deviceErrorReport(device, day, {});
}

test("the error file holds each error of all pages once, on India's clock", async () => {
  const report = await errorFile(500, 500, 234);
  const rows = reportRows(report);
  expect(report.file_name).toBe("Device_Error_Data 01-03-2024_00-00_01-03-2024_23-59");
  expect(rows.slice(0, 2)).toEqual([["Device Error Data : Device QR - KQ7"], ["From:", "01 Mar 2024 00:00"]]);
  const errors = rows.filter((row) => row[1] === "Other Error,E").map((row) => row[2]);
  expect(new Set(errors).size).toBe(1234);
  expect([errors[0], errors[500], errors.at(-1)]).toEqual(["1-0", "2-0", "3-233"]);
});

test("the files hold the counts, the filter and each row under its title", async () => {
  const error_cumulative = { 2: counted(3, "No SIM"), 1: counted(4, "Low battery", "No mains") };
  vi.mocked(endpoints.getDeviceErrorSummary).mockResolvedValue({ status: "success", error_cumulative });
  vi.mocked(endpoints.getDeviceErrorLogs).mockResolvedValue({
    status: "success",
    total_errors: 1,
    error_logs: [{ timestamp: day[0], error_type: 1, error_name: "Low battery", error_message: "11.2 V" }],
  });
  const errors = await deviceErrorReport(device, day, { Power_errors: ["Low battery", "No mains"] });
  const window = { from_time: day[0], upto_time: day[1], rental: false };
  expect(vi.mocked(endpoints.getDeviceErrorSummary).mock.calls).toEqual([[7, window]]);
  expect(vi.mocked(endpoints.getDeviceErrorLogs).mock.calls).toEqual([
    [7, { ...window, page_number: 1, page_size: 500, error_name: ["Low battery", "No mains"] }],
  ]);
  const linesOf = (report: typeof errors) =>
    reportRows(report).flatMap((cells) => (cells.length > 0 ? cells.join(" | ") : []));
  expect(linesOf(errors).slice(3)).toEqual([
    "Network Error - 3",
    "Type | Count",
    "No SIM | 1",
    "Power Error - 4",
    "Type | Count",
    "Low battery | 1",
    "No mains | 1",
    "Sensor Error - 0",
    "Type | Count",
    "- | -",
    "Other Error - 0",
    "Type | Count",
    "- | -",
    "Device Error",
    "Error Category | Error Sub-category",
    "Power_errors | Low battery,No mains",
    "Time Stamp | Tags | Errors",
    "1st Mar 2024, 00:00:00 | Power Error,Low battery | 11.2 V",
  ]);

  const raw_logs = [{ timestamp: day[0] * 1000, raw_log_sent_by: 1, message: "{}" }];
  vi.mocked(endpoints.getDeviceRawLogs).mockResolvedValue({
    status: "success",
    raw_logs,
    total_data_count: 1,
  });
  expect(linesOf(await rawLogReport(device, day)).slice(3)).toEqual([
    "Device QR - KQ7",
    "Sl No | Date&Time | Message By | Data Packet",
    "1 | 1st Mar 2024, 00:00:00 | device | {}",
  ]);
  expect(vi.mocked(endpoints.getDeviceRawLogs).mock.calls).toEqual([
    [
      { client_id: 1, device_id: 7 },
      { from_time: day[0], upto_time: day[1], rental: false, page_no: 1, results_per_page: "all" },
    ],
  ]);
});

test("a file that would lack rows is a failure", async () => {
  await expect(errorFile(500, { status: 403, message: "Not yours" })).rejects.toThrow("Not yours");
  await expect(errorFile(500, 20)).rejects.toThrow("520 of 1234");
  vi.mocked(endpoints.getDeviceRawLogs).mockResolvedValue({
    status: "success",
    raw_logs: [],
    total_data_count: 3,
  });
  await expect(rawLogReport(device, day)).rejects.toThrow("0 of 3");
});
