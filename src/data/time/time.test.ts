import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import {
  addTime,
  current,
  dayText,
  daysBetween,
  daysOf,
  disableDateBeyondTwoYears,
  endOf,
  formatClockTimeByPreference,
  formatDuration,
  formatRunTime,
  formatTime,
  formatTimeByPreference,
  getGraphTimeFormats,
  growsUntil,
  lastDays,
  minuteText,
  notePlatformTime,
  now,
  offsetAt,
  periodText,
  pickedDay,
  previous,
  readDay,
  readIsoTime,
  readPeriod,
  readStoredDate,
  reportRangePresets,
  setClockDifference,
  setCustomerZone,
  setUserZone,
  startOf,
  today,
  tripRangePresets,
} from ".";

const at = (text: string) => Date.parse(text) / 1000;
const shown = (instant: number) => formatTime(instant, "YYYY-MM-DD HH:mm:ss");

beforeEach(() => {
  vi.useFakeTimers({ toFake: ["Date"] });
});
afterEach(() => {
  vi.useRealTimers();
  setUserZone();
  setCustomerZone();
});

describe("the calendar of the user's zone", () => {
  test.each([
    ["Asia/Kolkata", "2024-03-31T12:00Z", "2024-03-30T18:30Z", "2024-03-31T18:29:59Z"],
    // 23 hours, 25 hours
    ["Europe/London", "2024-03-31T12:00Z", "2024-03-31T00:00Z", "2024-03-31T22:59:59Z"],
    ["America/New_York", "2024-11-03T12:00Z", "2024-11-03T04:00Z", "2024-11-04T04:59:59Z"],
    // The day begins at one o'clock; its first hour comes twice; its last hour comes twice.
    ["Africa/Cairo", "2024-04-26T12:00Z", "2024-04-25T22:00Z", "2024-04-26T20:59:59Z"],
    ["America/Havana", "2024-11-03T12:00Z", "2024-11-03T04:00Z", "2024-11-04T04:59:59Z"],
    ["America/Santiago", "2024-04-06T12:00Z", "2024-04-06T03:00Z", "2024-04-07T03:59:59Z"],
  ])("%s: the day of %s", (zone, noon, start, end) => {
    setUserZone(zone);
    expect([startOf("day", at(noon)), endOf("day", at(noon))]).toEqual([at(start), at(end)]);
  });

  test("an hour that comes twice when clocks go back is two hours", () => {
    setUserZone("Europe/Berlin");
    const hours = ["2026-10-25T00:30Z", "2026-10-25T01:30Z"].map(at);
    expect(hours.map((hour) => startOf("hour", hour))).toEqual(hours.map((hour) => hour - 1800));
    expect(hours.map((hour) => endOf("hour", hour))).toEqual(hours.map((hour) => hour + 1799));
    expect(hours.map((hour) => startOf("minute", hour + 59))).toEqual(hours);
    expect(hours.map((hour) => endOf("minute", hour))).toEqual(hours.map((hour) => hour + 59));
  });

  test("a day or a month later it is the same time of day", () => {
    setUserZone("Europe/London");
    expect(shown(addTime(at("2024-03-30T18:00Z"), 1, "day"))).toBe("2024-03-31 18:00:00");
    expect(shown(addTime(at("2024-01-31T18:00Z"), 1, "month"))).toBe("2024-02-29 18:00:00");
    expect(daysBetween(at("2024-03-30T18:00Z"), at("2024-03-31T17:00Z"))).toBe(1);
    // skipped by the clock change
    expect(shown(addTime(at("2024-03-30T01:30Z"), 1, "day"))).toBe("2024-03-31 02:30:00");
  });

  test("offsets are those of the platform's own formatter", () => {
    for (const zone of ["Europe/London", "Australia/Lord_Howe", "Africa/Casablanca", "Asia/Kathmandu"]) {
      const format = new Intl.DateTimeFormat("en-GB", {
        timeZone: zone,
        dateStyle: "short",
        timeStyle: "medium",
      });
      for (let instant = at("2023-01-01T00:10Z"); instant < at("2025-01-01"); instant += 123_456) {
        expect(formatTime(instant, "DD/MM/YYYY, HH:mm:ss", zone)).toBe(format.format(instant * 1000));
      }
    }
  });

  test.each([
    ["Asia/Dubai", "2024-05-14T18:30Z", "2024-05-15"],
    ["America/Los_Angeles", "2024-05-14T18:30Z", "2024-05-15"],
    ["America/New_York", "2024-05-15T00:00Z", "2024-05-15"],
    ["Asia/Kolkata", "2024-05-15T04:00Z", "2024-05-15"],
    ["Asia/Kolkata", "2024-05-15T12:00Z", "2024-05-15"],
    ["Pacific/Auckland", "2024-05-14T12:00Z", "2024-05-15"],
    // A time of day, and a date that isn't known.
    ["Asia/Dubai", "2024-05-14T20:11Z", "2024-05-15"],
    ["America/New_York", "1970-01-01T00:00Z", "1969-12-31"],
  ])("in %s, the date stored as %s is %s", (zone, stored, date) => {
    setUserZone(zone);
    expect(formatTime(pickedDay(at(stored)), "YYYY-MM-DD")).toBe(date);
  });

  test("an unknown zone gives the phone's", () => {
    expect(offsetAt(0, "Nowhere/City")).toBe(offsetAt(0));
  });

  test.each([
    ["2024-07-01T10:00:00+05:30", "2024-07-01T04:30Z"],
    ["2024-07-01T10:00:00.000Z", "2024-07-01T10:00Z"],
    ["2024-07-01T10:00:00", "2024-07-01T09:00Z"],
  ])("reads %s", (text, instant) => {
    setUserZone("Europe/London");
    expect(readIsoTime(text)).toBe(at(instant));
  });
  test("reads dates as machines and addresses hold them", () => {
    setUserZone("Asia/Kolkata");
    expect(["1719828000", "1719828000.5", "2024-07-01T10:00:00Z"].map(readStoredDate)).toEqual(
      Array(3).fill(at("2024-07-01T10:00Z")),
    );
    expect(readStoredDate("0")).toBeNaN();
    const days = ["01-07-2024", "31-06-2024", "2024-07-01", ""].map(readDay);
    expect(days).toEqual([at("2024-06-30T18:30Z"), undefined, undefined, undefined]);
  });

  test("each day of a period begins once, also where the clocks change", () => {
    setUserZone("Europe/London");
    const days = daysOf([at("2024-03-30T09:00Z"), at("2024-04-01T09:00Z")]);
    expect(days).toEqual(["2024-03-30T00:00Z", "2024-03-31T00:00Z", "2024-03-31T23:00Z"].map(at));
  });

  test.each(["NA", "", undefined])("%s is no time", (text) => {
    expect(formatTime(readIsoTime(text), "HH:mm")).toBe("");
  });
});

describe("formats", () => {
  const afternoon = at("2024-06-02T15:04:05Z");
  beforeEach(() => setUserZone("UTC"));

  test.each([
    ["DD MMM YYYY, HH:mm", "02 Jun 2024, 15:04"],
    ["dddd, Do MMMM, H:mm:ss", "Sunday, 2nd June, 15:04:05"],
    ["ddd D-MM-YY hh:mm A", "Sun 2-06-24 03:04 PM"],
    ["DD-MM-YYYY_HH-mm", "02-06-2024_15-04"],
  ])("%s", (pattern, text) => expect(formatTime(afternoon, pattern)).toBe(text));

  test.each([
    [11, "11th"],
    [12, "12th"],
    [21, "21st"],
    [23, "23rd"],
    [30, "30th"],
  ])("day %i is the %s", (day, text) => {
    expect(formatTime(at(`2024-06-${day}T00:00Z`), "Do")).toBe(text);
  });

  test("midnight and noon on a 12-hour clock", () => {
    expect(formatTime(at("2024-06-02T00:30Z"), "hh:mm A")).toBe("12:30 AM");
    expect(formatTime(at("2024-06-02T12:30Z"), "hh:mm A")).toBe("12:30 PM");
  });

  test.each([
    ["12_hr", "HH:mm, DD MMM YYYY", "03:04, 02 Jun 2024 PM", "03:04 PM, 02 Jun 2024"],
    ["12_hr", "DD MMM YYYY", "02 Jun 2024 PM", "02 Jun 2024"],
    ["24_hr", "HH:mm", "15:04", "15:04"],
    [undefined, "HH:mm", "15:04", "15:04"],
  ] as const)("preference %s, %s", (time_format, pattern, text, clockText) => {
    expect(formatTimeByPreference(time_format, afternoon, pattern)).toBe(text);
    expect(formatClockTimeByPreference(time_format, afternoon, pattern)).toBe(clockText);
  });

  test("a 12-hour clock tells noon from midnight on charts, too", () => {
    for (const pattern of Object.values(getGraphTimeFormats("12_hr"))) expect(pattern).toContain("%p");
  });

  test("what is no time has no text, and a text may hold one", () => {
    expect([null, undefined, "", "NA", Number.NaN, 1e18].map((value) => formatTime(value, "HH:mm"))).toEqual(
      Array(6).fill(""),
    );
    expect(formatTime(String(afternoon), "HH:mm")).toBe("15:04");
  });

  test("durations go on above a day", () => {
    const seconds = 100 * 3600 + 5 * 60 + 59;
    expect([formatDuration(seconds), formatRunTime(seconds + 0.9)]).toEqual(["100:05", "100:05:59"]);
  });

  test("a time that isn't set is no day in 1970", () => {
    expect([dayText(afternoon), minuteText(afternoon)]).toEqual(["02 Jun 2024", "02 Jun 2024, 15:04"]);
    expect([dayText(0), minuteText(0), minuteText(undefined, "Never")]).toEqual(["NA", "-", "Never"]);
  });
});

describe("periods to choose from", () => {
  test("follow the user's day, also after midnight", () => {
    setUserZone("Asia/Kolkata");
    // Wednesday, the 20th, 23:50 in Kolkata
    vi.setSystemTime("2024-11-20T18:20:00Z");
    const rangesOf = ({ ranges }: { ranges: typeof reportRangePresets.ranges }) =>
      Object.fromEntries(Object.entries(ranges()).map(([name, range]) => [name, range.map(shown)]));
    const day = (from: string, upto: string) => [`2024-${from} 00:00:00`, `2024-${upto} 23:59:59`];

    const weeks = { "This Week": day("11-17", "11-20"), "Last Week": day("11-10", "11-16") };
    const shared = {
      ...weeks,
      "Last 30 Days": day("10-21", "11-20"),
      "Last Month": day("10-01", "10-31"),
      "Last 3 Months": day("08-20", "11-20"),
      "Last 120 Days": day("07-23", "11-20"),
    };
    expect(rangesOf(reportRangePresets)).toEqual({
      ...shared,
      Today: day("11-20", "11-20"),
      Yesterday: day("11-19", "11-19"),
      "Last 7 days": day("11-14", "11-20"),
      "This Month": day("11-01", "11-20"),
    });
    // Trips have a day more in a week, and the whole month.
    const lastDays = { "Last 7 days": day("11-13", "11-20") };
    expect(rangesOf(tripRangePresets.trips)).toEqual({
      ...shared,
      ...lastDays,
      "This Month": day("11-01", "11-30"),
    });
    expect(rangesOf(tripRangePresets.daily)).toEqual({ ...weeks, ...lastDays });
    vi.setSystemTime("2024-11-20T18:40:00Z");
    expect(rangesOf(reportRangePresets).Today).toEqual(day("11-21", "11-21"));
  });

  test("follow the clock of a page that keeps one of its own", () => {
    setUserZone("America/New_York");
    vi.setSystemTime("2024-11-20T20:00:00Z");
    const zone = "Asia/Kolkata";
    const ranges = [today(zone), lastDays(6, zone), current("month", zone), previous("day", zone)];
    // Where it is the 21st already.
    expect(ranges.map((range) => range.map((at) => formatTime(at, "DD HH:mm:ss", zone)))).toEqual([
      ["21 00:00:00", "21 23:59:59"],
      ["15 00:00:00", "21 23:59:59"],
      ["01 00:00:00", "21 23:59:59"],
      ["20 00:00:00", "20 23:59:59"],
    ]);
  });

  test("stand in addresses by their name, or as two times", () => {
    const read = (text?: string) => readPeriod(text, reportRangePresets.ranges);
    expect([periodText("Last 30 Days"), periodText([100, 200]), periodText(undefined)]).toEqual([
      "Last_30_Days",
      "100-200",
      "",
    ]);
    expect(["Last_30_Days", "100-200", "Next_Week", "", undefined].map(read)).toEqual([
      "Last 30 Days",
      [100, 200],
      undefined,
      undefined,
      undefined,
    ]);
  });

  test("begin and end by the platform's clock, whatever the phone's shows", () => {
    setUserZone("UTC");
    vi.setSystemTime("2024-11-18T10:00:00Z");
    notePlatformTime("Wed, 20 Nov 2024 12:00:00 GMT");
    const times = [startOf("day"), now()].map(shown);
    notePlatformTime("Sat, 16 Nov 2024 12:00:00 GMT");
    times.push(shown(now()));
    setClockDifference(0);
    expect(times).toEqual(["2024-11-20 00:00:00", "2024-11-20 12:00:00", "2024-11-16 12:00:00"]);
  });

  test.each([
    ["America/New_York", "2024-11-20T23:59:59-05:00"],
    ["Asia/Kolkata", "2024-11-20T23:59:59+05:30"],
    ["Asia/Singapore", "2024-11-20T23:59:59+05:30"],
  ])("for a customer in India today grows in %s until %s", (zone, end) => {
    vi.setSystemTime("2024-11-20T15:00:00Z");
    setUserZone(zone);
    setCustomerZone("Asia/Kolkata");
    expect(growsUntil(reportRangePresets.ranges()["Today"]!)).toBe(at(end));
  });

  test.each([
    ["tomorrow", 0, 1, true],
    ["today", 0, 0, false],
    ["730 days before the end", 0, -730, false],
    ["731 days before the end", 0, -731, true],
    ["730 days after the start", -800, -70, false],
    ["731 days after the start", -800, -69, true],
  ])("of a period that is picked anew, %s", (_, picked, days, disabled) => {
    vi.setSystemTime("2024-11-20T12:00:00Z");
    const daysFromNow = (count: number) => addTime(at("2024-11-20T12:00:00Z"), count, "day");
    const page = { state: { from_time: daysFromNow(picked), upto_time: daysFromNow(picked) } };
    expect(disableDateBeyondTwoYears.call(page, daysFromNow(days))).toBe(disabled);
  });
});
