import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { mapValues } from "es-toolkit";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import * as endpoints from "@/data/endpoints/device-diagnostics";
import type { DeviceDebugDetails } from "@/data/records";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { choose, chosenIn, enterDate, press, textsOf } from "@/kit/fake-user";
import { PageAt } from "@/kit/PageAt";
import { openNotification } from "@/kit/feedback/open-notification";
import { phone } from "@/phone";
import { DeviceDebug } from "./DeviceDebug";

vi.mock("@/data/endpoints/device-diagnostics");
vi.mock("@/kit/feedback/open-notification", () => ({ openNotification: vi.fn() }));
interface Chart {
  graphData?: { series_data: { name: string; data: unknown }[] };
}
vi.mock("@/kit/charts/GraphHighcharts", () => ({
  GraphHighcharts: ({ graphData }: Chart) => (
    <output>{JSON.stringify(graphData?.series_data.map(({ name, data }) => [name, data]))}</output>
  ),
}));

const NOW = Date.parse("2026-03-10T15:30+05:30") / 1000;
const HOUR = 3600;
const status = "success";

const details: DeviceDebugDetails = {
  device_is_online: true,
  device_last_data_received_time: NOW - 60,
  device_qr_code: "KQ7",
  firmware_current: "2.1.0",
  mode_of_operation: "ac",
  ac_status: true,
  battery_percent: 87.5,
  battery_charging: true,
  current_operating_network: "gprs",
  current_signal_strength: 21,
  config_template: "DG standard",
} as DeviceDebugDetails;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW * 1000 });
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue({ status, ...details });
  vi.mocked(endpoints.getDeviceOfflineTrend).mockResolvedValue({ status, trends_graph_data: [] });
  vi.mocked(endpoints.getDeviceNetworkDetails).mockResolvedValue({
    status,
    network_usage_data: { gprs: 30, wifi: 10 },
    network_strength: { gprs: [{ timestamp: NOW, strength: 21 }] },
    historical_data_count: 12,
    realtime_data_count: 345,
  });
  vi.mocked(endpoints.getDeviceErrorSummary).mockResolvedValue({
    status,
    error_cumulative: {
      1: { total: 2, chart: [{ name: "Low battery", value: 2 }] },
      3: { total: 1, chart: [{ name: "No reading", value: 1 }] },
    },
  });
  vi.mocked(endpoints.getDeviceErrorLogs).mockResolvedValue({
    status,
    total_errors: 1,
    error_logs: [
      { timestamp: NOW - HOUR, error_type: 1, error_name: "Low battery", error_message: "11.2 V" },
    ],
  });
  vi.mocked(endpoints.getDeviceDataFiles).mockImplementation(async (_, { page_size }) =>
    // Who asks for no files gets their count, under a name of its own.
    page_size === 0
      ? { status, total_count: 11 }
      : {
          status,
          total_files: 11,
          data_file_details: [
            {
              timestamp: NOW,
              name: "KQ7.txt",
              size: 20,
              status: "Processed",
              location: "https://files.example/KQ7.txt",
            },
            {
              timestamp: NOW - 24 * HOUR,
              name: "KQ7b.txt",
              size: 31,
              status: "Pending",
              // No address of a file, and never a link.
              location: "javascript:alert(1)",
            },
          ],
        },
  );
  vi.mocked(endpoints.getDeviceOfflineLogs).mockResolvedValue({
    status,
    total_count: 1,
    offline_data: [{ offline_time: NOW - 3 * HOUR, online_time: NOW - HOUR, duration: 2 * HOUR }],
  });
  vi.mocked(endpoints.getDeviceRawLogs).mockResolvedValue({
    status,
    total_data_count: 1,
    raw_logs: [{ timestamp: NOW * 1000, raw_log_sent_by: 1, message: '{"a":1}' }],
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

const settle = () => act(() => vi.advanceTimersByTimeAsync(100));
/** Returns the way to another device. */
async function open(tab: string, facts: Partial<PageProps> = {}, is_rental_asset = false) {
  const location = { pathname: "/debug", search: `?tab=${tab}`, hash: "" };
  const page = {
    client_id: 1,
    vendor_id: 9,
    application_id: 12,
    location,
    history: { location },
    ...facts,
  } as unknown as PageProps;
  const debugOf = (device_id: string) => (
    <DeviceDebug page={page} deviceDetails={{ device_id }} is_rental_asset={is_rental_asset} />
  );
  const { rerender } = render(debugOf("7"));
  await settle();
  return async (device_id: string) => {
    rerender(debugOf(device_id));
    await settle();
  };
}

test("a device tells at a glance how it runs, to whoever has it in stock", async () => {
  await open("device_error", { application_id: 16, client_id: 30, vendor_id: 5 });
  // What it has sent is its customer's.
  expect(vi.mocked(endpoints.getDeviceDataFiles).mock.calls.map(([ids]) => ids)).toEqual([
    { client_id: 30, device_id: 7 },
  ]);
  expect(vi.mocked(endpoints.getDeviceDebugDetails).mock.calls[0]![0]).toEqual({
    client_id: 5,
    device_id: "7",
  });
  expect(textsOf(".debug-facts > *")).toEqual([
    " Online",
    "Last Data Received at : 10th Mar 2026, 15:29",
    "Firmware : 2.1.0",
    "Power Status :  ON",
    "Battery (87.50%)",
    "Network Mode : GPRS",
    "Signal Strength: 21 (Excellent)",
    "Template : DG standard",
  ]);
  screen.getByLabelText("Charging");
});

test.each([
  ["the platform's staff", 12],
  ["a partner", 17],
])("%s who go on to another device read that one's state and log", async (_, application_id) => {
  const goTo = await open("offline_logs", { application_id });
  const other = { status, ...details, firmware_current: "3.0.0" } as const;
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue(other);
  await goTo("8");
  expect(vi.mocked(endpoints.getDeviceDebugDetails).mock.lastCall![0]).toEqual({
    client_id: 1,
    device_id: "8",
  });
  screen.getByText("3.0.0", { exact: false });
  expect(vi.mocked(endpoints.getDeviceOfflineLogs).mock.lastCall![0]).toBe(8);
});

/** Also a template's line that names none, which nobody should read. */
const ofItsRun = /^(Online|Offline|Last Data|Firmware|Power|Battery|Network|Signal|Template :$)/;

test.each<[string, Partial<DeviceDebugDetails>, facts: string[]]>([
  [
    "was never heard of",
    {},
    [
      "Offline",
      "Last Data Received at : No data received",
      "Firmware : N/A",
      "Power Status :  NA",
      "Network Mode : Unavailable",
      "Signal Strength: No Signal",
    ],
  ],
  [
    "has been silent since yesterday",
    {
      device_is_online: false,
      device_last_data_received_time: NOW - 24 * HOUR,
      firmware_current: "1.0.0",
      mode_of_operation: "ac",
      ac_status: false,
      battery_percent: 40,
      current_operating_network: "wifi",
      current_signal_strength: 0,
    },
    [
      "Offline",
      "Last Data Received at : 9th Mar 2026, 15:30",
      "Firmware : 1.0.0",
      "Power Status :  OFF",
      "Battery (40.00%)",
      "Network Mode : Wi-Fi",
      "Signal Strength: No Signal",
    ],
  ],
  [
    "runs on its battery, by cable",
    {
      device_is_online: true,
      device_last_data_received_time: NOW,
      firmware_current: "1.0.0",
      mode_of_operation: "dc",
      ac_status: true,
      battery_percent: 5,
      current_operating_network: "ethernet",
    },
    [
      "Online",
      "Last Data Received at : 10th Mar 2026, 15:30",
      "Firmware : 1.0.0",
      "Power Status :  NA",
      "Battery (5.00%)",
      "Network Mode : Ethernet",
      "Signal Strength: 30",
    ],
  ],
])("a device that %s", async (_, record, facts) => {
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue({ status, ...record } as never);
  await open("offline_trend");
  const told = textsOf(".debug-facts > *").map((fact) => fact.trim());
  expect(told.filter((fact) => ofItsRun.test(fact))).toEqual(facts);
  expect(screen.queryAllByLabelText("Not charging")).toHaveLength(record.battery_percent ? 1 : 0);
});

/** As the platform counts: from January's first to this midnight, in India. */
const months = {
  from_time: Date.parse("2026-01-01T00:00+05:30") / 1000,
  upto_time: Date.parse("2026-03-10T23:59:59+05:30") / 1000,
  rental: false,
};
const today = { ...months, from_time: Date.parse("2026-03-10T00:00+05:30") / 1000 };

const counts = { ...months, page_number: 1, page_size: 0 };
const firstPage = { ...months, page_number: 1, page_size: 10 };
const ofClient = { client_id: 1, device_id: 7 };
/** What was asked for since the page has come, by name. */
const asked = () =>
  Object.fromEntries(
    Object.entries(endpoints).flatMap(([name, endpoint]) => {
      const calls = vi.isMockFunction(endpoint) ? endpoint.mock.calls : [];
      return calls.length > 0 && name !== "getDeviceDebugDetails" ? [[name, calls]] : [];
    }),
  );

test.each<[string, questions: object, texts: string[]]>([
  [
    "network_details",
    { getDeviceNetworkDetails: [[7, months]] },
    [
      'Last 3 Months Network Usage[["Network Used",[{"name":"GPRS","y":30},{"name":"WiFi","y":10},{"name":"Ethernet","y":0}]]]',
      `Last 3 Months Network Strength[["GPRS",[[${NOW * 1000},21]]],["WiFi",[]],["Ethernet",[]]]`,
    ],
  ],
  [
    "device_error",
    {
      getDeviceErrorSummary: [[7, months]],
      getDeviceErrorLogs: [[7, firstPage]],
      getDeviceNetworkDetails: [[7, months]],
      getDeviceDataFiles: [[ofClient, counts]],
    },
    [
      "12 Historical Data Count",
      "345 Realtime Data Count",
      "11  Data Files Received",
      "Network Errors - 0No chart data to show",
      'Power Errors - 2[["Power Errors",[{"name":"Low battery","y":2}]]]',
      'Sensor Errors - 1[["Sensor Errors",[{"name":"No reading","y":1}]]]',
      "Other Errors - 0No chart data to show",
      "10th Mar 2026, 14:30:00",
      "Power ErrorLow battery",
      "Power Error : 11.2 V",
    ],
  ],
  [
    "raw_log",
    { getDeviceRawLogs: [[ofClient, { ...today, page_no: 1, results_per_page: 100 }]] },
    ["1", "10th Mar 2026, 15:30:00", "Device", '{"a":1}'],
  ],
  [
    "offline_logs",
    { getDeviceOfflineLogs: [[7, firstPage]] },
    ["1", "10th Mar 2026, 12:30:00", "10th Mar 2026, 14:30:00", "02:00:00"],
  ],
])("the tab %s tells what it asks for", async (tab, questions, texts) => {
  await open(tab);
  expect(asked()).toEqual(questions);
  const parts = screen.getByRole("tabpanel").querySelectorAll(".debug-count, figure, td");
  const textOf = (part: Element) => part.textContent || part.querySelector("[aria-label]")!.ariaLabel;
  expect([...parts].map(textOf)).toEqual(texts);
});

/** What a tab tells, part by part. */
const partsShown = () => textsOf(".debug-count, figure, td", screen.getByRole("tabpanel"));
/** Each with how the parts begin that are missing meanwhile. */
test.each([
  ["offline_trend", "trend", endpoints.getDeviceOfflineTrend, []],
  [
    "network_details",
    "network",
    endpoints.getDeviceNetworkDetails,
    ["Last 3 Months Network Usage", "Last 3 Months Network Strength"],
  ],
  [
    "device_error",
    "counts",
    endpoints.getDeviceNetworkDetails,
    ["12 Historical Data Count", "345 Realtime Data Count"],
  ],
  ["device_error", "files", endpoints.getDeviceDataFiles, ["11  Data Files Received"]],
  [
    "device_error",
    "charts",
    endpoints.getDeviceErrorSummary,
    ["Network Errors - 0", "Power Errors - 2", "Sensor Errors - 1", "Other Errors - 0"],
  ],
  [
    "device_error",
    "log",
    endpoints.getDeviceErrorLogs,
    ["10th Mar 2026, 14:30:00", "Power ErrorLow battery", "Power Error : 11.2 V"],
  ],
  ["raw_log", "log", endpoints.getDeviceRawLogs, ["1", "10th Mar 2026, 15:30:00", "", '{"a":1}']],
  [
    "offline_logs",
    "log",
    endpoints.getDeviceOfflineLogs,
    ["1", "10th Mar 2026, 12:30:00", "10th Mar 2026, 14:30:00", "02:00:00"],
  ],
])("the tab %s without its %s says so, has the rest, and asks again", async (tab, _, endpoint, missing) => {
  vi.mocked(endpoint).mockRejectedValueOnce(new RequestFailure("failed", "No network"));
  await open(tab);
  expect(textsOf("[role=alert]")).toEqual(["No networkTry again"]);
  const rest = partsShown();
  await press("Try again");
  expect(textsOf("[role=alert]")).toEqual([]);
  const whole = partsShown();
  const wasMissing = (part: string | null) => missing.some((start) => part!.startsWith(start));
  expect(whole.filter(wasMissing)).toHaveLength(missing.length);
  expect(rest).toEqual(whole.filter((part) => !wasMissing(part)));
});

test("of a device that is refused nothing is shown but the reason", async () => {
  const refusal = { status: "403", message: "Not your device" } as never;
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue(refusal);
  await open("device_error");
  expect(document.querySelector(".device-debug")!.textContent).toBe("Access DeniedNot your device");
  expect(asked()).toEqual({});
});

test("a press on a tab stays with the device, the address follows, and a tab keeps its days and page size", async () => {
  const address: string[] = [];
  const deviceDetails = { device_id: "7" };
  render(
    <PageAt
      Page={(page) => {
        address.push(page.location.pathname + page.location.search);
        return <DeviceDebug page={page} deviceDetails={deviceDetails} />;
      }}
      start="/iot-platform/devices/assigned/7/debug?device_qr_code=KQ7&tab=offline_logs"
      application_id={12}
    />,
  );
  await settle();
  await choose("Page Size", "20 / page");
  await choose("Date range", "This Month");
  fireEvent.click(screen.getByRole("tab", { name: "Raw Log" }));
  await settle();
  expect(address.at(-1)).toBe("/iot-platform/devices/assigned/7/debug?device_qr_code=KQ7&tab=raw_log");
  expect(textsOf("[role=tab][aria-selected=true]")).toEqual(["Raw Log"]);
  expect(screen.getByRole("tabpanel").textContent).toContain('{"a":1}');
  vi.mocked(endpoints.getDeviceOfflineLogs).mockClear();
  fireEvent.click(screen.getByRole("tab", { name: "Offline Logs" }));
  await settle();
  expect(chosenIn("Date range")).toBe("This Month");
  expect(vi.mocked(endpoints.getDeviceOfflineLogs).mock.calls).toEqual([
    [7, { ...firstPage, from_time: march, page_size: 20 }],
  ]);
});

const march = Date.parse("2026-03-01T00:00+05:30") / 1000;
const november = Date.parse("2025-11-01T00:00+05:30") / 1000;
test.each([
  ["offline_trend", "Last 3 Days", "26-Jan-2026", NOW - 43 * 24 * HOUR, endpoints.getDeviceOfflineTrend],
  ["network_details", "Last 3 Months", "01-Nov-2025", november, endpoints.getDeviceNetworkDetails],
  ["device_error", "Last 3 Months", "01-Nov-2025", november, endpoints.getDeviceErrorLogs],
  ["offline_logs", "Last 3 Months", "01-Nov-2025", november, endpoints.getDeviceOfflineLogs],
])("the tab %s shows the %s, and of a silent device as many before its last data", async (...row) => {
  const [tab, name, day, from_time, endpoint] = row;
  await open(tab);
  expect(chosenIn("Date range")).toBe(name);
  cleanup();
  const fellSilent = { device_is_online: false, device_last_data_received_time: NOW - 40 * 24 * HOUR };
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue({ status, ...details, ...fellSilent });
  await open(tab);
  const shown = ["From", "To"].map((edge) => screen.getByPlaceholderText<HTMLInputElement>(edge).value);
  expect(shown).toEqual([day, "29-Jan-2026"]);
  expect(vi.mocked(endpoint).mock.lastCall![1]).toMatchObject({
    from_time,
    upto_time: fellSilent.device_last_data_received_time,
  });
  // What it did since is a press away.
  await press("Back to the named ranges");
  expect(chosenIn("Date range")).toBe(name);
  expect(Number(vi.mocked(endpoint).mock.lastCall![1].upto_time)).toBeGreaterThan(NOW - HOUR);
});

test("the trend is drawn in the order of time, and where nothing is known a chart says so", async () => {
  const trends_graph_data = [
    { timestamp: NOW, ac_power: 1 },
    { timestamp: NOW - HOUR, ac_power: 0 },
  ];
  vi.mocked(endpoints.getDeviceOfflineTrend).mockResolvedValueOnce({ status, trends_graph_data });
  await open("offline_trend");
  const [from, upto] = [NOW - HOUR, NOW].map((time) => time * 1000);
  expect(textsOf("output")).toEqual([`[["Device Power",[[${from},0],[${upto},1]]]]`]);
  await choose("Date range", "Last 3 Days");
  expect(textsOf("output")).toEqual([""]);
});

test("another period and a chosen error narrow the log, also of a device that has long been silent", async () => {
  const silent = { device_is_online: false, device_last_data_received_time: NOW - 40 * 24 * HOUR };
  vi.mocked(endpoints.getDeviceDebugDetails).mockResolvedValue({ status, ...details, ...silent });
  vi.mocked(endpoints.getDeviceErrorLogs).mockResolvedValue({ status, total_errors: 11, error_logs: [] });
  await open("device_error");
  await press("Page 2");
  await press("Back to the named ranges");
  await choose("Date range", "This Month");
  const ofMarch = { from_time: march, upto_time: months.upto_time, page_number: 1 };
  expect(vi.mocked(endpoints.getDeviceErrorLogs).mock.lastCall![1]).toMatchObject(ofMarch);
  expect(chosenIn("Date range")).toBe("This Month");
  await choose("Filter", "Power Errors (2)");
  await choose("Values of Power Errors (2)", "Low battery (2)");
  expect(vi.mocked(endpoints.getDeviceErrorLogs).mock.lastCall![1]).toMatchObject({
    ...ofMarch,
    error_name: ["Low battery"],
  });
  // The charts and the counts above it are of the same days.
  for (const calls of Object.values(asked()))
    expect(calls.at(-1)![1]).toMatchObject({ from_time: march, upto_time: months.upto_time });

  // The chosen error stays for other days, and in sight.
  await choose("Date range", "Last 3 Months");
  expect(vi.mocked(endpoints.getDeviceErrorLogs).mock.lastCall![1].error_name).toEqual(["Low battery"]);
  expect(textsOf(".debug-heading + *")[0]).toContain("Low battery (2)");

  // Of days without that error all the others are shown.
  const error_cumulative = { 1: { total: 3, chart: [{ name: "No mains", value: 3 }] } };
  vi.mocked(endpoints.getDeviceErrorSummary).mockResolvedValue({ status, error_cumulative });
  vi.mocked(endpoints.getDeviceNetworkDetails).mockResolvedValue({ status, historical_data_count: 0 });
  vi.mocked(endpoints.getDeviceDataFiles).mockResolvedValue({ status, total_count: 0 });
  await choose("Date range", "Last 15 Days");
  // None isn't the same as not known.
  expect(textsOf(".debug-count > b").map((count) => count!.trim())).toEqual(["0", "-", "0"]);
  expect(vi.mocked(endpoints.getDeviceErrorLogs).mock.lastCall![1]).toMatchObject({
    from_time: Date.parse("2026-02-23T00:00+05:30") / 1000,
    error_name: undefined,
  });
});

test.each([
  [
    "network_details",
    endpoints.getDeviceNetworkDetails,
    "This Month",
    march,
    months.upto_time,
    ["01/03/2026 - 10/03/2026 Network Usage", "01/03/2026 - 10/03/2026 Network Strength"],
  ],
  ["offline_logs", endpoints.getDeviceOfflineLogs, "This Month", march, months.upto_time, []],
])("the tab %s follows a period that is chosen later", async (tab, endpoint, period, from, upto, titles) => {
  await open(tab);
  vi.setSystemTime((NOW + HOUR) * 1000);
  await choose("Date range", period);
  const { from_time, upto_time } = vi.mocked(endpoint).mock.lastCall![1];
  expect(from_time).toBeCloseTo(from, -1);
  expect(upto_time).toBeCloseTo(upto, -1);
  expect(textsOf("figcaption")).toEqual(titles);
  // It stays chosen when a new day begins, and holds that day, too.
  vi.setSystemTime((today.upto_time + 10) * 1000);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  await settle();
  expect(chosenIn("Date range")).toBe(period);
  const goneOn = { from_time: from, upto_time: upto + 24 * HOUR };
  expect(vi.mocked(endpoint).mock.lastCall![1]).toMatchObject(goneOn);
});

test("days that are picked up to today end now, not at midnight", async () => {
  await open("network_details");
  await choose("Date range", "Custom");
  for (const [edge, day] of Object.entries({ From: "01-Mar-2026", To: "10-Mar-2026" })) {
    enterDate(screen.getByPlaceholderText(edge), day);
    await settle();
  }
  const { from_time, upto_time } = vi.mocked(endpoints.getDeviceNetworkDetails).mock.lastCall![1];
  expect([from_time, Math.round(Number(upto_time) / HOUR)]).toEqual([march, Math.round(NOW / HOUR)]);
  expect(textsOf("figcaption")[0]).toBe("01/03/2026 - 10/03/2026 Network Usage");
});

test("the last three days end now, also when they are chosen again an hour later", async () => {
  await open("offline_trend");
  const asked = [];
  for (const later of [1, 2]) {
    vi.setSystemTime((NOW + later * HOUR) * 1000);
    await choose("Date range", "Last 3 Days");
    const { from_time, upto_time } = vi.mocked(endpoints.getDeviceOfflineTrend).mock.lastCall![1];
    asked.push([Number(from_time) - NOW, Number(upto_time) - NOW].map((time) => Math.round(time / HOUR)));
  }
  expect(asked).toEqual([
    [-71, 1],
    [-70, 2],
  ]);
});

test("a page that is left open goes on to the new day", async () => {
  await open("raw_log");
  vi.setSystemTime((today.upto_time + 10) * 1000);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  await settle();
  expect(vi.mocked(endpoints.getDeviceRawLogs).mock.lastCall![1]).toMatchObject({
    from_time: today.from_time + 24 * HOUR,
    upto_time: today.upto_time + 24 * HOUR,
  });
});

test("the listed files are those of the chosen days, also once a new day begins", async () => {
  await open("device_error");
  await choose("Date range", "This Month");
  await press("Data Files Received");
  await press("Page 2");
  vi.mocked(endpoints.getDeviceDataFiles).mockClear();
  vi.setSystemTime((today.upto_time + 10) * 1000);
  await act(() => vi.advanceTimersByTimeAsync(20_000));
  await settle();
  expect(textsOf("[role=dialog] p")).toEqual(["Historical Files From 01 Mar 2026 To 11 Mar 2026"]);
  const days = { from_time: march, upto_time: months.upto_time + 24 * HOUR };
  expect(vi.mocked(endpoints.getDeviceDataFiles).mock.calls).toContainEqual([
    ofClient,
    { ...firstPage, ...days },
  ]);
});

test("a log can be had as a file, of what is chosen, and of no more than a day of raw messages", async () => {
  const saveFile = vi.spyOn(phone, "saveFile").mockResolvedValue("saved");
  const told = () => vi.mocked(openNotification).mock.lastCall;
  await open("device_error");
  await choose("Date range", "This Month");
  await choose("Filter", "Power Errors (2)");
  await choose("Values of Power Errors (2)", "Low battery (2)");
  vi.mocked(endpoints.getDeviceErrorLogs).mockResolvedValueOnce({ status: "failure", message: "Too many" });
  await press("Download CSV");
  expect(told()).toEqual(["error", "Too many"]);
  // A file that couldn't be stored can be had by another press.
  saveFile.mockRejectedValueOnce(new Error("No room"));
  await press("Download CSV");
  await vi.waitFor(() => expect(saveFile).toHaveBeenCalledOnce());
  await settle();
  expect(openNotification).toHaveBeenCalledOnce();
  await press("Download CSV");
  await vi.waitFor(() => expect(saveFile).toHaveBeenCalledTimes(2));
  const [name, file] = saveFile.mock.lastCall!;
  expect(name).toBe("Device_Error_Data 01-03-2026_00-00_10-03-2026_23-59.csv");
  const text = await (file as Blob).text();
  expect(text).toContain("Device QR - KQ7");
  expect(text).toContain('"Power_errors","Low battery"');
  expect(text).toContain('"10th Mar 2026, 14:30:00","Power Error,Low battery","11.2 V"');
  await vi.waitFor(() =>
    expect(told()).toEqual(["success", "CSV Report Downloaded for Device Error Log Data."]),
  );
  expect(screen.getByLabelText("Download CSV").hasAttribute("disabled")).toBe(false);

  cleanup();
  await open("raw_log");
  const pick = async (from: string, to: string) => {
    for (const [edge, at] of Object.entries({ From: from, To: to })) {
      enterDate(screen.getByPlaceholderText(edge), at);
      await settle();
    }
  };
  await pick("08 Mar 2026, 00:00", "09 Mar 2026, 12:00");
  const picked = ["2026-03-08T00:00+05:30", "2026-03-09T12:00+05:30"].map((at) => Date.parse(at) / 1000);
  const { from_time, upto_time } = vi.mocked(endpoints.getDeviceRawLogs).mock.lastCall![1];
  expect([from_time, upto_time]).toEqual(picked);
  await press("Download CSV");
  expect(told()).toEqual(["warning", "Please select range between 24 hours"]);
  await pick("08 Mar 2026, 00:00", "08 Mar 2026, 12:00");
  await press("Download CSV");
  await vi.waitFor(() => expect(saveFile).toHaveBeenCalledTimes(3));
  expect(saveFile.mock.lastCall![0]).toBe("Device_Raw_Log_Data 08-03-2026_00-00_08-03-2026_12-00.csv");
});

test("on a phone each row of a log stands in one cell, with all that it tells", async () => {
  const width = vi.spyOn(window, "innerWidth", "get").mockReturnValue(390);
  const cells: (string | null)[] = [];
  for (const tab of ["raw_log", "offline_logs", "device_error"]) {
    cleanup();
    await open(tab);
    cells.push(...textsOf("td"));
  }
  await press("Data Files Received");
  cells.push(...textsOf("[role=dialog] td"));
  const links = [...document.querySelectorAll("[role=dialog] td a")];
  expect(links.map((link) => link.getAttribute("href"))).toEqual(["https://files.example/KQ7.txt"]);
  width.mockRestore();
  expect(cells).toEqual([
    '1 · 10th Mar 2026, 15:30:00 · Device{"a":1}',
    "Offline Date Time10th Mar 2026, 12:30:00Online Date Time10th Mar 2026, 14:30:00Offline Duration02:00:00",
    "10th Mar 2026, 14:30:00Power ErrorLow batteryPower Error : 11.2 V",
    "KQ7.txt10-03-2026 · 20  Processed",
    "KQ7b.txt09-03-2026 · 31  Pending",
  ]);
});

test("the files that came late can be had one by one", async () => {
  await open("device_error&selected-range=01-03-2026to02-03-2026");
  await press("Data Files Received");
  const days = {
    from_time: Date.parse("2026-03-01T00:00+05:30") / 1000,
    upto_time: Date.parse("2026-03-02T23:59:59+05:30") / 1000,
  };
  // Their count, and then the files themselves.
  expect(vi.mocked(endpoints.getDeviceDataFiles).mock.calls).toMatchObject([
    [ofClient, days],
    [ofClient, days],
  ]);
  const drawer = screen.getByRole("dialog");
  expect(textsOf(".ant-drawer-title, p", drawer)).toEqual([
    "Historical Data File Received - 2",
    "Historical Files From 01 Mar 2026 To 02 Mar 2026",
  ]);
  expect([...drawer.querySelectorAll("tbody tr")].map((row) => textsOf("td", row))).toEqual([
    ["10-03-2026", "KQ7.txt", "20", " Processed", ""],
    ["09-03-2026", "KQ7b.txt", "31", " Pending", ""],
  ]);
  const links = [...drawer.querySelectorAll("td a")].map((link) => link.getAttribute("href"));
  expect(links).toEqual(["https://files.example/KQ7.txt"]);
  await press("Page 2");
  expect(vi.mocked(endpoints.getDeviceDataFiles).mock.lastCall).toEqual([
    ofClient,
    { ...days, rental: false, page_number: 2, page_size: 10 },
  ]);
  await choose("Page Size", "50 / page");
  expect(vi.mocked(endpoints.getDeviceDataFiles).mock.lastCall).toEqual([
    ofClient,
    { ...days, rental: false, page_number: 1, page_size: 50 },
  ]);
  await press("Close");
  expect(document.querySelector(".ant-drawer-open")).toBeNull();
});

/** A log of 160 entries. The text of each ends with its number. */
const entries = Array.from({ length: 160 }, (_, index) => index + 1);
const pageOf = (page = 1, size: unknown = 0) => entries.slice((page - 1) * Number(size), page * Number(size));
test.each([
  { tab: "device_error", column: 3, secondPage: [11, 20], lastRowBegins: "10th Mar 2026, 15:29:40" },
  // These rows are numbered, on from page to page.
  { tab: "offline_logs", column: 4, secondPage: [11, 20], lastRowBegins: "20" },
  { tab: "raw_log", column: 4, secondPage: [101, 160], lastRowBegins: "160" },
])(
  "each page of the log $tab has its own entries, also after a lost network",
  async ({ tab, column, secondPage, lastRowBegins }) => {
    let isLost = false;
    /** Later pages come later. */
    const wait = async (page = 1) => {
      await new Promise((resolve) => setTimeout(resolve, 20 + 10 * page));
      if (isLost) throw new RequestFailure("failed", "No network");
    };
    vi.mocked(endpoints.getDeviceErrorLogs).mockImplementation(async (_, { page_number, page_size }) => {
      await wait(page_number);
      const error_logs = pageOf(page_number, page_size).map((entry) => ({
        timestamp: NOW - entry,
        error_type: 1,
        error_name: "Low battery",
        error_message: String(entry),
      }));
      return { status, total_errors: entries.length, error_logs };
    });
    vi.mocked(endpoints.getDeviceOfflineLogs).mockImplementation(async (_, { page_number, page_size }) => {
      await wait(page_number);
      const offline_data = pageOf(page_number, page_size).map((duration) => ({
        offline_time: NOW - HOUR,
        online_time: NOW,
        duration,
      }));
      return { status, total_count: entries.length, offline_data };
    });
    vi.mocked(endpoints.getDeviceRawLogs).mockImplementation(async (_, { page_no, results_per_page }) => {
      await wait(page_no);
      const raw_logs = pageOf(page_no, results_per_page).map((entry) => ({
        timestamp: NOW * 1000,
        raw_log_sent_by: 1,
        message: String(entry),
      }));
      return { status, total_data_count: entries.length, raw_logs };
    });
    await open(tab);
    await settle();
    isLost = true;
    await press("Page 2");
    screen.getByText("No network");
    isLost = false;
    fireEvent.click(screen.getByText("Try again"));
    // What is on its way isn't missing.
    expect(screen.queryByText("No Error")).toBeNull();
    await settle();
    const firstAndLast = () => {
      const shown = textsOf(`tbody td:nth-child(${column})`).map((text) => Number(/\d+$/.exec(text)));
      return [shown[0], shown.at(-1)];
    };
    expect(firstAndLast()).toEqual(secondPage);
    expect(textsOf("tbody td:first-child").at(-1)).toBe(lastRowBegins);
    await choose("Page Size", "20 / page");
    expect(firstAndLast()).toEqual([21, 40]);
    // Who turns on and back at once stays on the page that he asked for last.
    for (const page of ["Page 3", "Page 2"]) fireEvent.click(screen.getByLabelText(page));
    await settle();
    expect(firstAndLast()).toEqual([21, 40]);
  },
);

test("a rental asset's device is asked for as one, on each tab", async () => {
  const trends_graph_data = [{ timestamp: NOW, ac_power: 1 }];
  vi.mocked(endpoints.getDeviceOfflineTrend).mockResolvedValue({ status, trends_graph_data });
  await open("raw_log", { client_id: 5, application_id: 16 }, true);
  expect(textsOf("output")).toEqual([`[["Device AC Power",[[${NOW * 1000},1]]]]`]);
  const tabs = ["Network Details", "Device Error", "Offline Logs"];
  for (const tab of [...tabs, ...tabs]) {
    fireEvent.click(screen.getByRole("tab", { name: tab }));
    await settle();
  }
  expect(vi.mocked(endpoints.getDeviceDebugDetails).mock.calls).toMatchObject([
    [{ client_id: 5 }, { rental: true }],
  ]);
  // Its template is nothing to those who rent it.
  expect(textsOf(".debug-facts > *").at(-1)).toBe("Signal Strength: 21 (Excellent)");
  const questions = asked();
  // Each part of a tab is asked for anew with every visit.
  expect(mapValues(questions, (calls) => calls.length)).toEqual({
    getDeviceOfflineTrend: 1,
    getDeviceNetworkDetails: 4,
    getDeviceErrorSummary: 2,
    getDeviceErrorLogs: 2,
    getDeviceDataFiles: 2,
    getDeviceOfflineLogs: 2,
  });
  for (const calls of Object.values(questions))
    for (const [, question] of calls) expect(question).toMatchObject({ rental: true });
});
