import { describe, expect, test } from "vitest";
import type { PlanDetails, UserPreferences } from "@/data/access";
import { type ChosenPeriod, lastDays, reportRangePresets, setUserZone } from "@/data/time";
import { describe as descriptionOf } from "@/kit/report/blocks";
import { shownIn, shownPartOf, withShown } from "./address";
import type { Section } from "./builder";
import type { ReportDefinition } from "./definition";
import { type FileLayout, sectionBlocks } from "./file-blocks";
import { anyMakeAndKva, choicesOf, infoOfChoice, thingsWith } from "./make-and-kva";
import { periodOf, reportRangePresetsSixMonths } from "./period";
import { fileTextsOf, readingOf, sampleThing } from "./samples";
import { firstSelection, hostSelection, inOrder } from "./selection";
import { type ConfigName, mergeParamConfig, withSwitched, withSwitches } from "./switches";
import { sorterOf } from "./table-columns";

test.each<[ReportDefinition["selects"], number, number | undefined, number[]]>([
  ["few", 6, undefined, [1, 2, 3, 4, 5, 6]],
  ["few", 6, 2, [2]],
  ["few", 6, 99, []],
  ["few", 7, undefined, []],
  ["few", 7, 2, [2]],
  ["few", 7, 99, []],
  ["named-or-all", 7, 2, [2]],
  ["named-or-all", 7, undefined, [1, 2, 3, 4, 5, 6, 7]],
  ["all", 3, 2, [1, 2, 3]],
])("%s of %i things, with %s in the address, selects %j", (selects, length, named, ids) => {
  const things = Array.from({ length }, (_, place) => sampleThing(place + 1, []));
  expect(firstSelection({ selects }, things, [0, 1], named).ids).toEqual(ids);
});

test("compressors stand in the order of their numbers, other things as they were chosen", () => {
  const chosen = { ids: [30, 4, 7], range: lastDays(7), choice: undefined };
  const orders = (["byId", "asChosen", undefined] as const).map((order) => inOrder({ order }, chosen).ids);
  expect(orders).toEqual([[4, 7, 30], chosen.ids, chosen.ids]);
});

test.each([
  { asked: [3, 1, 9], ids: [3, 1] },
  { asked: [9], ids: [] },
  { asked: undefined, ids: [1, 2, 3] },
])("a host that asks for the things $asked gets $ids", ({ asked, ids }) => {
  const things = [1, 2, 3].map((id) => sampleThing(id, []));
  const first = firstSelection({}, things, [0, 1], 2);
  const input = { things: asked, from_time: 5, upto_time: 6, type: "pdf" as const };
  expect(hostSelection({}, things, first, [0, 1], input)).toMatchObject({ ids, range: [5, 6] });
});

test("what a report shows comes back from its address, within the plan, and the hub's part stays", () => {
  setUserZone("UTC");
  const things = [1, 2, 3].map((id) => sampleThing(id, []));
  const hub = "?thing_type=18&end_iot_views=1";
  const period = periodOf({ maximum_pre_defined_report_time_aggr_allowed: 2 } as PlanDetails);
  const shown = { ids: [3, 1], range: lastDays(7), tab: 1 };
  const address = withShown(withShown(hub, { ...shown, ids: [1, 2, 3] }, things), shown, things);
  expect(address.endsWith(hub) && shownIn(address, things, period)).toEqual(shown);
  expect(shownIn(`?trip=4${shownPartOf(address, "&")}${hub}`, things, period)).toEqual(shown);
  const olderAddress = "?things=[2,3]&period=Last_7_days&tab=1";
  expect(shownIn(olderAddress, things, period)).toMatchObject({ ids: [2, 3], tab: 1 });
  const rangeAfter = (range: ChosenPeriod) =>
    shownIn(withShown("", { ...shown, range }, things), things, period)?.range;
  const named: ChosenPeriod[] = ["This Month", "Last 120 Days", lastDays(200)];
  expect(named.map(rangeAfter)).toEqual(["This Month", "Last 120 Days", "Last 30 Days"]);
});

test.each([
  { plan: "of two years", months: 24, within: 500, beyond: 800 },
  { plan: "that doesn't say how far", months: undefined, within: 300, beyond: 500 },
])("a report reaches back $within days, but not $beyond, with a plan $plan", ({ months, within, beyond }) => {
  setUserZone("UTC");
  const things = [sampleThing(1, [])];
  const period = periodOf({ maximum_pre_defined_report_time_aggr_allowed: months } as PlanDetails);
  const rangeAfter = (days: number) =>
    shownIn(withShown("", { ids: [1], range: lastDays(days), tab: 0 }, things), things, period)!.range;
  expect(rangeAfter(within)).toEqual(lastDays(within));
  expect(rangeAfter(beyond)).toBe("Last 30 Days");
});

test.each([
  ["more things", "", [2, 3, 4, 5], { ids: [2, 3, 4, 5], tab: 2 }],
  ["fewer things", "", [4, 5], { ids: [4, 5], tab: 0 }],
  ["more things than were chosen", "few", [2, 3, 4, 5], { ids: [3, 4], tab: 1 }],
  ["none of the chosen", "few", [2, 5], { ids: [] }],
])(
  "who has %s sees the open thing of a colleague's address, and no others in its place",
  (_, few, listed, shown) => {
    const thingsOf = (ids: number[]) => ids.map((id) => sampleThing(id, []));
    const chosen = { ids: [3, 4], range: lastDays(7), tab: 1 };
    const address = withShown("", chosen, thingsOf(few ? [3, 4, 5] : [3, 4]));
    expect(shownIn(address, thingsOf(listed), periodOf(undefined))).toMatchObject(shown);
  },
);

test("the last seven days begin six days back, and in a few reports seven", () => {
  const begins = [reportRangePresets.ranges, reportRangePresetsSixMonths].map(
    (presets) => presets()["Last 7 days"],
  );
  expect(begins).toEqual([lastDays(6), lastDays(7)]);
});

test("make and rating narrow the things, whether the rating is a number or a text", () => {
  const details = [{ make: "A", kva: 125 }, { make: "A", kva: "125" }, { make: "B", kva: 250 }, undefined];
  const things = details.map((thing_details, id) => sampleThing(id, [], { thing_details }));
  const idsWith = (make: string, kva: string) => thingsWith(things, { make, kva }).map(({ id }) => id);
  expect([idsWith("All", "All"), idsWith("A", "125"), idsWith("All", "250")]).toEqual([
    [0, 1, 2, 3],
    [0, 1],
    [2],
  ]);
  expect(choicesOf(things, "kva")).toEqual(["All", "125", "250"]);
  expect([infoOfChoice({ make: "A", kva: "All" }), infoOfChoice(anyMakeAndKva())]).toEqual([
    ["Make - A"],
    [],
  ]);
});

describe("switches", () => {
  const saved = { table: { fuel_drained: true } };
  test.each<[string, ConfigName, object, unknown, object]>([
    ["defaults", "daily_report", {}, 5, { runhour: true, start_energy: false, fuel_drained: false }],
    ["a vendor's own", "daily_report", {}, "1608", { start_energy: true, fuel_consumption_per_hr: false }],
    [
      "saved over defaults",
      "daily_report",
      { reports: { daily_report: saved } },
      5,
      { runhour: true, fuel_drained: true },
    ],
    [
      "the older place",
      "daily_report",
      { reports: { daily_report: {} }, daily_report: saved },
      5,
      { fuel_drained: true },
    ],
    [
      "those that were chosen since, not the older place",
      "daily_report",
      { reports: { daily_report: saved }, daily_report: { table: { fuel_drained: false } } },
      5,
      { fuel_drained: true },
    ],
    [
      "a run report, saved whole",
      "dg_run_report",
      { reports: { dg_run_report: saved } },
      5,
      { runhour: false },
    ],
  ])("%s", (_, name, preferences, vendor_id, table) => {
    const user_preferences = preferences as UserPreferences;
    expect(mergeParamConfig({ user_preferences, vendor_id }, name).table).toMatchObject(table);
  });

  test("a column whose switch nobody has stored is shown", () => {
    const columns = ["a", "b", "c"].map((name) => ({ dataIndex: name, title: name, switch: name }));
    const section = withSwitches({ columns, rows: [] }, { summary: {}, table: { a: true, b: false } });
    expect(section.columns.map(({ title }) => title)).toEqual(["a", "c"]);
  });

  test("only what was switched goes over what a colleague has saved since", () => {
    const of = (a: boolean, b: boolean, c: boolean) => ({ summary: {}, table: { a, b, c } });
    expect(withSwitched(of(true, false, true), of(true, true, true), of(false, true, true))).toEqual(
      of(false, false, true),
    );
  });
});

test.each([
  ["run times sort by their length, and a dash lowest", "number", "- 00:00:00 09:59:59 100:00:00"],
  ["figures sort by their size", "number", "- -10.00 -9.50 9.00 10.00 100.00"],
  ["names sort as they are read", "text", "Corvid-9 corvid-10 Halden-1"],
] as const)("%s", (_, sort, texts) => {
  const order = texts.split(" ");
  const rows = order.toReversed().map((cell) => ({ cell }));
  const sorted = rows.sort(sorterOf({ dataIndex: "cell", title: "", sort }));
  expect(sorted.map(({ cell }) => cell)).toEqual(order);
});

const details = ["Make - Halden", "KVA - 25", "Local Name - Khed"];
const detailTexts = ["\nMake - Halden  |  KVA - 25", "Local Name - Khed"];
const rows = [{ date: "1" }];

// Other programs read the files by the places of their lines.
test.each<[FileLayout, Partial<Section>, string[]]>([
  [{}, { info: details, rows }, [...detailTexts, "\nSummary", "Table", "Detailed Data", "Table"]],
  [{}, {}, ["\nSummary", "Table"]],
  [{ withoutRows: "table" }, {}, ["\nSummary", "Table", "Detailed Data", "Table"]],
  [{ withoutRows: { text: "No Trips" } }, { info: details }, [...detailTexts, "No Trips"]],
  [
    { detailHeading: false },
    { info: ["Capacity - 5 L"], summary: undefined, rows },
    ["\nCapacity - 5 L\n", "Table"],
  ],
  [{ breaksPages: false }, { summary: undefined, rows }, ["\nDetailed Data", "Table"]],
  [{}, { summary: [], rows }, ["\nSummary", "Table", "Detailed Data", "Table"]],
])("below a thing's name, a file of the layout %j with %j has its texts", (layout, changes, texts) => {
  const section: Section = {
    thing: { id: 1, name: "Truck" },
    summary: [{ name: "Total", value: 0 }],
    columns: [{ dataIndex: "date", title: "Date" }],
    rows: [],
    ...changes,
  };
  expect(fileTextsOf(sectionBlocks(section, 0, layout))).toEqual(["\nAsset: Truck", ...texts]);
});

test("a file has its own titles and no links, and says what a star means", () => {
  const columns = [
    { dataIndex: "runs", title: "Total DG Runs", fileTitle: "DG Runs" },
    { dataIndex: "sms", title: "SMS", children: [{ dataIndex: "sms_usage", title: "Usage" }] },
    { dataIndex: "to", title: "", link: "Details" },
  ];
  const section = {
    columns,
    rows: [{ runs: "2 *", sms_usage: 5, to: "reports/trip" }],
    note: "Note: * Over midnight",
  };
  const lines = readingOf(descriptionOf(sectionBlocks(section, 0)));
  expect(lines).toEqual(["Detailed Data", "DG Runs: 2 *", "Usage: 5", "Note: * Over midnight"]);
});
