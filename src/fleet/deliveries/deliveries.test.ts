import { beforeAll, expect, it } from "vitest";
import type { Mission } from "@/data/records";
import { readIsoTime, setUserZone } from "@/data/time";
import { buildDeliveryKpis, deliveryChartOf, shareText } from "./figures";
import type { DeliveryData } from "./load";
import { shownTransactions, transactionsOf } from "./rows";

beforeAll(() => setUserZone("Europe/London"));

const mission = (Id: number, thing_id: number, aggregate_data: object, EndDate = "NA") =>
  ({
    Id,
    Name: `${thing_id}-${Id}`,
    StartDate: "2026-10-24T09:00:00Z",
    EndDate,
    Devices: [],
    Details: { aggregate_data },
  }) as Mission;

const dataOf = (category_name: DeliveryData["category_name"], reply: DeliveryData["mission"]) => ({
  category_name,
  things: [1, 2].map((id) => ({ id, name: "Pump", category: 82 })),
  // The clocks go back on the 25th.
  range: [readIsoTime("2026-10-23T23:00:00Z"), readIsoTime("2026-10-26T23:59:59Z")] as [number, number],
  mission: reply,
});

const dispenses = transactionsOf(
  dataOf("fuel_dispenser", {
    Missions: [
      mission(3, 1, { trnn: { snapshot: "AB7" }, volm: { sum: 0 }, em_name: "Asha", emid: { snapshot: 4 } }),
      mission(2, 2, { trnn: { snapshot: "ab8" }, volm: { sum: "x" }, emid: { snapshot: 5 } }),
      mission(1, 1, {}),
    ],
  }),
);

it("a dispense shows what was noted of it, and a mark for what was not", () => {
  expect(dispenses.map(({ trnn, volm, em_name }) => [trnn, volm, em_name])).toEqual([
    ["AB7", "0.00", "Asha (4)"],
    ["ab8", "-", "5"],
    ["-", "-", "-"],
  ]);
});

it.each([
  ["aB", [], ["3", "2"]],
  ["", [2], ["2"]],
  ["", [2, 1], ["2", "3", "1"]],
])("searched for %j among %j, of things with one name", (search, chosen, keys) => {
  expect(shownTransactions(dispenses, search, chosen).map(({ key }) => key)).toEqual(keys);
});

it("a beacon's run that goes on has no end and no length, and is found by its thing", () => {
  const Missions = [mission(2, 1, {}), mission(1, 2, {}, "2026-10-24T10:05:59Z")];
  const data = dataOf("beacon", { Missions, summary: { today_transaction: 0, this_month_transaction: 2 } });
  const rows = shownTransactions(transactionsOf(data), "", [1, 2]);
  expect(rows.map(({ end_date, duration }) => [end_date, duration])).toEqual([
    ["-", "00:00"],
    ["24 Oct 2026, 11:05", "01:05"],
  ]);
  expect(buildDeliveryKpis(data).map(({ value }) => value)).toEqual([2, "-", 2]);
});

it("a part of the transactions says so, and counts as all of them", () => {
  const data = { ...dataOf("beacon", { Missions: [mission(1, 1, {})] }), count: 1994 };
  expect(shareText(data)).toContain("The newest 1 of 1994 transactions, from 24 Oct 2026.");
  expect(buildDeliveryKpis(data)[0]!.value).toBe(1994);
});

it("each day has one column, across a clock change", () => {
  const time = String(readIsoTime("2026-10-26T00:00:00Z"));
  const trend = [1, 6].map((task_count) => ({ time, parameter_values: { task_count } }));
  expect(deliveryChartOf(dataOf("beacon", { trend }), 100)).toMatchObject({
    xAxis: { categories: ["24 Oct", "25 Oct", "26 Oct"] },
    series: [{ data: [null, null, 6] }],
  });
});
