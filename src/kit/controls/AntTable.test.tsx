import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { AntTable } from "./AntTable";

test("names of parameters stand over their figures as people write them, also below a common title", () => {
  const columns = [
    { title: "Time", dataIndex: "time" },
    { title: "Dust &amp; Gas", children: [{ title: "PM<sub>2.5</sub>", dataIndex: "pm" }] },
  ];
  render(<AntTable columns={columns} dataSource={[{ time: "09:00", pm: 12 }]} pagination={false} />);
  expect(textsOf("th")).toEqual(["Time", "Dust & Gas", "PM2.5"]);
  expect(textsOf("tbody td")).toEqual(["09:00", "12"]);
});

test("a table of thousands draws only the rows in sight, keeps them while it loads anew, and says that it is empty once it has loaded", () => {
  const columns = [
    { title: "Name", dataIndex: "name" },
    { title: "Hours", dataIndex: "hours" },
  ];
  const rows = Array.from({ length: 5000 }, (_, hours) => ({ name: `DG ${hours}`, hours }));
  const table = (dataSource: typeof rows, loading = false) => (
    <AntTable {...{ columns, dataSource, loading }} pagination={false} scroll={{ y: 400 }} />
  );
  const { rerender } = render(table(rows));
  const shown = textsOf(".ant-table-row");
  expect(shown.slice(0, 2)).toEqual(["DG 00", "DG 11"]);
  expect(shown.length).toBeLessThan(100);
  // It is renewed.
  rerender(table(rows, true));
  expect(textsOf(".ant-table-row").slice(0, 2)).toEqual(["DG 00", "DG 11"]);
  rerender(table(rows.map((row) => (row.hours === 1 ? { ...row, hours: 77 } : row))));
  expect(textsOf(".ant-table-row").slice(0, 2)).toEqual(["DG 00", "DG 177"]);
  rerender(table([], true));
  expect(screen.queryByText("No data")).toBeNull();
  rerender(table([]));
  expect(screen.getAllByText("No data").length).toBeGreaterThan(0);
});

test("a report's rows that begin alike are each there once, also sorted and on the next page", async () => {
  const columns = [
    { title: "Day", dataIndex: "day" },
    { title: "Hours", dataIndex: "hours", sorter: (one: Run, other: Run) => one.hours - other.hours },
  ];
  type Run = (typeof runs)[number];
  const runs = [
    { day: "5 March", hours: 4 },
    { day: "5 March", hours: 3 },
    { day: "6 March", hours: 1 },
    { day: "6 March", hours: 2 },
    { day: "5 March", hours: 5 },
  ];
  render(<AntTable columns={columns} dataSource={runs} pagination={{ pageSize: 3 }} />);
  const shown = () => textsOf(".ant-table-row");
  expect(shown()).toEqual(["5 March4", "5 March3", "6 March1"]);
  await press("Hours");
  expect(shown()).toEqual(["6 March1", "6 March2", "5 March3"]);
  await press("2");
  expect(shown()).toEqual(["5 March4", "5 March5"]);
});
