import { beforeAll, expect, it, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getMissionList } from "@/data/endpoints/data";
import type { Mission, MissionQuery } from "@/data/records";
import { readIsoTime, setUserZone, toIsoTime } from "@/data/time";
import { csvLinesOf } from "@/kit/report/csv-lines";
import { buildDeliveryKpis, deliveryChartOf, shareText } from "./figures";
import { describeTransactions } from "./file";
import { type DeliveryData, type DeliveryKind, fetchDeliveryData, fetchWholeDeliveryData } from "./load";
import { columns, shownTransactions, type Transaction, transactionsOf } from "./rows";

vi.mock("@/data/endpoints/data");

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

const told = (kind: DeliveryKind, row: Transaction) =>
  columns[kind].map(({ title, key }) => `${title}: ${row[key]}`);

it("each figure of a dispense, of its day and of the month stands beside its name", async () => {
  const whole = {
    trnn: { snapshot: "D1" },
    nzid: { snapshot: "N2" },
    volm: { sum: 40 },
    totv: { snapshot: 900 },
    em_name: "Asha",
    emid: { snapshot: 4 },
  };
  const summary = {
    today_dispensed_volume: 40,
    this_month_dispensed_volume: 350.5,
    total_dispensed_volume: 900,
  };
  const things = [
    { id: 1, name: "North", category: 82 },
    { id: 2, name: "South", category: 82 },
  ];
  const day = { time: String(readIsoTime("2026-10-23T23:00:00Z")) };
  const trend = [{ ...day, parameter_values: { task_count: 2, volm: { sum: 40 } } }];
  const Missions = [mission(2, 2, whole), mission(1, 1, { trnn: { snapshot: "D0" } })];
  vi.mocked(getMissionList).mockResolvedValue({
    response: { status: "success", Missions, summary, trend },
  } as never);

  const { range } = dataOf("beacon", {});
  const page = { client_id: 5, application_id: 16 } as PageProps;
  const data = await fetchDeliveryData(page, "fuel_dispenser", things, range);
  expect(getMissionList).toHaveBeenCalledWith({
    client_id: 5,
    application_id: 16,
    thing_list: [1, 2],
    StartAfter: "2026-10-23T23:00:00.000Z",
    StartBefore: "2026-10-26T23:59:59.000Z",
    OrderBy: "desc",
    ResultsPerPage: 1000,
    GetDetails: true,
    task_type: 1,
  });
  expect(told("fuel_dispenser", transactionsOf(data)[0]!)).toEqual([
    "Dispense ID: D1",
    "Date & Time: 24 Oct 2026, 10:00",
    "Nozzle ID: N2",
    "Thing Name: South",
    "Dispensed Volume (L): 40.00",
    "Totalized Dispensed Volume (L): 900.00",
    "Employee Name (Employee ID): Asha (4)",
  ]);
  const figures = [
    "Total Transactions : 2",
    "Today's Dispensed Volume (L) : 40.00",
    "This Month Dispensed (L) : 350.50",
    "Total Dispensed Volume (L) : 900.00",
  ];
  expect(buildDeliveryKpis(data).map(({ text, value }) => `${text} : ${value}`)).toEqual(figures);
  expect(deliveryChartOf(data, 100).series).toMatchObject([
    { name: "Fuel Dispense", data: [40, null, null] },
    { name: "Transactions", data: [2, null, null] },
  ]);

  expect(await csvLinesOf(describeTransactions(data, "", [2]))).toEqual([
    "Transactions from 24 Oct 2026, 00:00 to 26 Oct 2026, 23:59",
    ...figures,
    columns.fuel_dispenser.map(({ title }) => title).join(),
    "D1,24 Oct 2026, 10:00,N2,South,40.00,900.00,Asha (4)",
  ]);
});

it("of more dispenses than the platform sends at once, the list has the newest, and the file all", async () => {
  const { range, things } = dataOf("fuel_dispenser", {});
  const all = Array.from({ length: 1002 }, (_, place) => ({
    ...mission(place, 1, { trnn: { snapshot: `D${place}` } }),
    StartDate: toIsoTime(range[0] + 60 * place),
  }));
  vi.mocked(getMissionList).mockImplementation((async (query: MissionQuery) => ({
    response: {
      status: "success",
      Missions: all
        .filter(({ StartDate }) => StartDate <= query.StartBefore!)
        // Nobody else's question finds any: all are of this customer's first pump.
        .filter(() => query.client_id === 5 && query.thing_list!.includes(1))
        .reverse()
        .slice(0, query.ResultsPerPage),
      trend: [{ time: String(range[0]), parameter_values: { task_count: 1002 } }],
    },
  })) as never);
  const listed = (data: DeliveryData) => {
    const rows = transactionsOf(data);
    return [rows.length, rows[0]!.trnn, rows.at(-1)!.trnn, buildDeliveryKpis(data)[0]!.value];
  };
  const asked = [{ client_id: 5, application_id: 16 } as PageProps, "fuel_dispenser", things, range] as const;
  expect(listed(await fetchDeliveryData(...asked))).toEqual([1000, "D1001", "D2", 1002]);
  expect(listed(await fetchWholeDeliveryData(...asked))).toEqual([1002, "D1001", "D0", 1002]);
});

it.each([
  ["aB", [], ["3", "2"]],
  ["", [2], ["2"]],
  ["", [2, 1], ["2", "3", "1"]],
])("searched for %j among %j, of things with one name", (search, chosen, keys) => {
  expect(shownTransactions(dispenses, search, chosen).map(({ key }) => key)).toEqual(keys);
});

it("a beacon's run that goes on has no end and a length of 00:00, and is found by its thing or device", async () => {
  const Missions = [
    mission(2, 1, { device_sl: { snapshot: "B7" } }),
    mission(1, 2, {}, "2026-10-24T10:05:59Z"),
  ];
  const data = dataOf("beacon", { Missions, summary: { today_transaction: 0, this_month_transaction: 2 } });
  const rows = shownTransactions(transactionsOf(data), "", [1, 2]);
  expect(rows.map((row) => told("beacon", row).join(" | "))).toEqual([
    "Start Date: 24 Oct 2026, 10:00 | End Date: - | Device: B7 | Time (HH:MM): 00:00",
    "Start Date: 24 Oct 2026, 10:00 | End Date: 24 Oct 2026, 11:05 | Device: - | Time (HH:MM): 01:05",
  ]);
  expect(buildDeliveryKpis(data).map(({ text, value }) => `${text} : ${value}`)).toEqual([
    "Total Transactions : 2",
    "Today's Transaction : -",
    "This Month Transaction : 2",
  ]);
  expect((await csvLinesOf(describeTransactions(data, "b7", []))).slice(-2)).toEqual([
    "Start Date,End Date,Device,Time (HH:MM)",
    "24 Oct 2026, 10:00,-,B7,00:00",
  ]);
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
