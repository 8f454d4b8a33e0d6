import { afterEach, expect, test, vi } from "vitest";
import { formatTime, setUserZone } from "@/data/time";
import { dateTimeRangePickerPresetsHandler } from "./range-presets";

afterEach(() => {
  setUserZone();
  vi.useRealTimers();
});

test.each([
  ["LAST_24_HRS", "2021-03-15T10:37", "14 Mar 2021 09:59:00", "15 Mar 2021 09:59:00"],
  ["LAST_7_DAYS", "2021-03-15T10:37", "07 Mar 2021 23:59:00", "14 Mar 2021 23:59:00"],
  ["LAST_MONTH", "2021-03-15T10:37", "01 Feb 2021 00:00:00", "28 Feb 2021 23:59:59"],
  ["THIS_MONTH", "2021-03-15T10:37", "01 Mar 2021 00:00:00", "15 Mar 2021 10:37:00"],
  ["LAST_QUARTER", "2021-03-15T10:37", "01 Oct 2020 00:00:00", "31 Dec 2020 23:59:59"],
  ["THIS_QUARTER", "2021-08-31T10:37", "01 Jul 2021 00:00:00", "31 Aug 2021 10:37:00"],
  ["LAST_6_MONTHS", "2021-03-15T10:37", "28 Aug 2020 23:59:59", "28 Feb 2021 23:59:59"],
  ["LAST_6_MONTHS", "2021-12-15T10:37", "30 May 2021 23:59:59", "30 Nov 2021 23:59:59"],
  ["LAST_YEAR", "2021-03-15T10:37", "01 Jan 2020 00:00:00", "31 Dec 2020 23:59:59"],
])("%s at %s", (name, at, from, upto) => {
  setUserZone("Asia/Kolkata");
  vi.useFakeTimers({ now: new Date(`${at}:00+05:30`) });
  const [range] = Object.values(dateTimeRangePickerPresetsHandler([name]));
  expect(range!.map((time) => formatTime(time, "DD MMM YYYY HH:mm:ss"))).toEqual([from, upto]);
});

test("unknown names add nothing, and a label keeps its place", () => {
  const offered = dateTimeRangePickerPresetsHandler(["NO_SUCH", "THIS_YEAR", "LAST_MONTH"], {
    "Last Month": [1, 2],
  });
  expect(Object.keys(offered)).toEqual(["Last Month", "This Year"]);
  expect(offered["Last Month"]).not.toEqual([1, 2]);
});
