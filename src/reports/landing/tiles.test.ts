import { expect, test } from "vitest";
import type { PlanDetails } from "@/data/access";
import { tileGroupsOf } from "./tiles";

test.each<[string, number[], PlanDetails | undefined, string[]]>([
  ["mains meters have no availability", [79], undefined, ["energy-meter/daily-reports", "custom-reports"]],
  [
    "electric vehicles alone are a fleet, too",
    [76],
    undefined,
    ["fleet/daily-reports", "fleet/trip-reports", "custom-reports"],
  ],
  ["cameras are never in violation", [44, 85], {}, ["custom-reports"]],
  [
    "a plan hides what it lacks",
    [18],
    { reports: { daily_report: true, fault_report: false } },
    ["template-reports", "fuel-fill-drain", "yesterday-data-reports"],
  ],
  ["a plan without any report", [44], { reports: false }, []],
])("%s", (_, categories, plan, pages) => {
  const groups = tileGroupsOf({ categories: new Set(categories), plan, sendsMessages: false });
  expect(groups.flatMap(({ tiles }) => tiles.map(({ page }) => page))).toEqual(pages);
});
