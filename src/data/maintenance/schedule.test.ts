import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { setUserZone } from "../time";
import { getNextServiceDue, getServiceDueText } from "./schedule";

const now = Date.parse("2026-06-01T12:00:00Z") / 1000;
const daysAgo = (days: number) => now - days * 86_400;

beforeEach(() => {
  setUserZone("UTC");
  vi.useFakeTimers({ toFake: ["Date"], now: now * 1000 });
});
afterEach(() => {
  vi.useRealTimers();
  setUserZone();
});

test.each<[string, number, string | number | undefined, number | undefined, date?: string]>([
  ["a new machine", 0, undefined, 250],
  ["a step is behind as soon as its hours are reached", 250, undefined, 500],
  ["hours are rounded after the choice", 249.6, undefined, 0],
  ["no date, all hours behind", 2250, 0, undefined],
  ["the next hours come before their date", 100, daysAgo(10), 150, "20 Aug 2026"],
  ["the date came before the hours", 100, daysAgo(100), 650, "18 Nov 2026"],
  ["a machine that has not run goes by its dates", 0, daysAgo(300), 1250, "29 Oct 2026"],
  ["hours behind, dates ahead", 2300, String(daysAgo(100)), -1550, "18 Nov 2026"],
  ["all dates behind", 10, daysAgo(811), undefined],
  ["a date as text", 100, new Date(daysAgo(10) * 1000).toISOString(), 150, "20 Aug 2026"],
  ["a date that can't be read counts as none", 100, "unknown", 150],
])("%s", (_name, runHours, commissioned, runhour, date = expect.any(String) as string) => {
  const next = runhour === undefined ? undefined : { runhour, date };
  expect(getNextServiceDue(runHours, commissioned)).toEqual(next);
});

test("the line tells a date only when the machine's first day is known", () => {
  expect(getServiceDueText(1200, 0)).toBe("Next maintenance due: 50 Hr");
  expect(getServiceDueText(1200, daysAgo(100))).toBe("Next maintenance due: 50 Hr / 17 May 2027");
  expect(getServiceDueText(3000)).toBe("");
});
