import { expect, test } from "vitest";
import type { TableListColumn, TableRow } from "./columns";
import { groupName, groupsOf } from "./groups";
import { flattenRows, sortRows } from "./rows";
import { rowSpans } from "./row-spans";

const byNumber = (field: string) => (one: TableRow, other: TableRow) =>
  Number(one[field]) - Number(other[field]);

const columns: TableListColumn[] = [
  { title: "Site", dataIndex: "site" },
  { title: "Thing", dataIndex: "thing" },
  { title: "Hours", dataIndex: "hours", sorter: byNumber("hours") },
  { title: "Fuel", dataIndex: "fuel", sorter: byNumber("fuel") },
];

const sites = (): TableRow[] => [
  {
    site: "North",
    children: [
      { thing: "Genset", children: [{ hours: 2, fuel: 20 }, { hours: 1 }] },
      { thing: "Pump", children: [{ hours: 5, fuel: 50 }] },
    ],
  },
  { site: "South", children: [{ thing: "Tank", children: [{ hours: 9, fuel: 90 }] }] },
];

test("nested rows become one flat row for each innermost one", () => {
  expect(flattenRows(sites(), columns)).toEqual([
    { site: "North", thing: "Genset", hours: 2, fuel: 20 },
    { site: "North", thing: "Genset", hours: 1 },
    { site: "North", thing: "Pump", hours: 5, fuel: 50 },
    { site: "South", thing: "Tank", hours: 9, fuel: 90 },
  ]);
});

test("a group whose name has several lines is called by the first", () => {
  const names = [["Pune", "Maharashtra"], "Delhi", 7];
  expect(names.map((name) => groupName(JSON.stringify(name)))).toEqual(["Pune", "Delhi", "7"]);
});

test("sorting reorders the caller's rows, or those below each of them", () => {
  const flat: TableRow[] = [{ hours: 2 }, { hours: 3 }, { hours: 1 }];
  sortRows(flat, columns, { field: "hours", descending: true });
  expect(flat.map(({ hours }) => hours)).toEqual([3, 2, 1]);

  const days: TableRow[] = [
    { thing: "B", children: [...flat] },
    { thing: "A", children: [{ hours: 7 }] },
    {},
  ];
  sortRows(days, columns, { field: "hours", descending: false });
  expect(days.map(({ thing }) => thing)).toEqual(["B", "A", undefined]);
  expect(days[0].children).toEqual([{ hours: 1 }, { hours: 2 }, { hours: 3 }]);
});

test("rows that the later order leaves equal keep the earlier one, also downwards", () => {
  const rows: TableRow[] = [
    { hours: 2, fuel: 1 },
    { hours: 1, fuel: 1 },
    { hours: 3, fuel: 2 },
  ];
  const sortable = [...columns, {}];
  sortRows(rows, sortable, { field: "hours", descending: false });
  sortRows(rows, sortable, { field: "fuel", descending: true });
  expect(rows.map(({ hours }) => hours)).toEqual([3, 1, 2]);
});

test("equal cells merge, but never beyond what is merged on their left", () => {
  const merging: TableListColumn[] = [
    { dataIndex: "site", span: true },
    { dataIndex: "thing" },
    { dataIndex: "state", span: true },
  ];
  const rows = ["A1", "A1", "B1", "A1", "A2"].map(([site, state]) => ({ site, state }));
  expect([...rowSpans(rows, merging).values()]).toEqual([
    [2, 0, 1, 2, 0],
    [2, 0, 1, 1, 1],
  ]);
});

test.each([
  [[], ["North", "Genset"], ["Genset", "Pump"], [2, 1]],
  [["North", "Pump"], ["North", "Pump"], ["Genset", "Pump"], [5]],
  // What was chosen within another group gives way.
  [["South", "Pump"], ["South", "Tank"], ["Tank"], [9]],
])("choosing the groups %j shows %j", (choices, chosen, things, hours) => {
  const texts = choices.map((choice) => JSON.stringify(choice));
  const { options, rows } = groupsOf(sites(), columns, 2, texts);
  expect(options.map((option) => JSON.parse(option.chosen ?? "") as string)).toEqual(chosen);
  expect(options[1].values.map((value) => JSON.parse(value) as string)).toEqual(things);
  expect(rows.map((row) => row.hours)).toEqual(hours);
});

test("without groups all rows are shown", () => {
  expect(groupsOf([], columns, 1, [])).toEqual({ options: [], rows: [] });
  expect(groupsOf(sites(), columns, 0, []).rows).toHaveLength(2);
});
