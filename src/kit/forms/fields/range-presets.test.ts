import { afterEach, expect, test, vi } from "vitest";
import { formatTime, setUserZone } from "@/data/time";
import { dateTimeRangePickerPresetsHandler } from "./range-presets";

afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test.each([
  ["LAST_24_HRS", "Last 24 Hours", "2021-03-15T10:37", "14 Mar 2021 09:59:00", "15 Mar 2021 09:59:00"],
  ["LAST_7_DAYS", "Last 7 Days", "2021-03-15T10:37", "07 Mar 2021 23:59:00", "14 Mar 2021 23:59:00"],
  ["LAST_15_DAYS", "Last 15 Days", "2021-03-15T10:37", "27 Feb 2021 23:59:00", "14 Mar 2021 23:59:00"],
  ["LAST_30_DAYS", "Last 30 Days", "2021-03-15T10:37", "12 Feb 2021 23:59:00", "14 Mar 2021 23:59:00"],
  ["LAST_MONTH", "Last Month", "2021-03-15T10:37", "01 Feb 2021 00:00:00", "28 Feb 2021 23:59:59"],
  ["THIS_MONTH", "This Month", "2021-03-15T10:37", "01 Mar 2021 00:00:00", "15 Mar 2021 10:37:00"],
  ["LAST_QUARTER", "Last Quarter", "2021-03-15T10:37", "01 Oct 2020 00:00:00", "31 Dec 2020 23:59:59"],
  ["THIS_QUARTER", "This Quarter", "2021-08-31T10:37", "01 Jul 2021 00:00:00", "31 Aug 2021 10:37:00"],
  ["LAST_6_MONTHS", "Last 6 Months", "2021-03-15T10:37", "28 Aug 2020 23:59:59", "28 Feb 2021 23:59:59"],
  ["LAST_6_MONTHS", "Last 6 Months", "2021-12-15T10:37", "30 May 2021 23:59:59", "30 Nov 2021 23:59:59"],
  ["LAST_YEAR", "Last Year", "2021-03-15T10:37", "01 Jan 2020 00:00:00", "31 Dec 2020 23:59:59"],
  ["THIS_YEAR", "This Year", "2021-03-15T10:37", "01 Jan 2021 00:00:00", "15 Mar 2021 10:37:00"],
])("%s is offered as %s: at %s from %s to %s", (name, label, at, from, upto) => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: new Date(`${at}:00+05:30`) });
  const { [label]: range } = dateTimeRangePickerPresetsHandler([name]);
  expect(range?.map((time) => formatTime(time, "DD MMM YYYY HH:mm:ss"))).toEqual([from, upto]);
});

test("unknown names add nothing, and a label keeps its place", () => {
  const offered = dateTimeRangePickerPresetsHandler(["NO_SUCH", "THIS_YEAR", "LAST_MONTH"], {
    "Last Month": [1, 2],
  });
  expect(Object.keys(offered)).toEqual(["Last Month", "This Year"]);
  expect(offered["Last Month"]).not.toEqual([1, 2]);
});
