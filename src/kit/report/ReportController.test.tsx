import { act, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { describe, graph, heading, table } from "./blocks";
import { ReportController } from "./ReportController";
import { shapeReport } from "./shape-report";

let isLost = false;
// Without a browser there are no workers: the page does their job itself.
vi.stubGlobal("Worker", vi.fn());
vi.mock("@/data/backyard/Backyard", () => ({
  Backyard: class {
    readonly answer: Promise<unknown>;
    constructor(_: Worker, input: Parameters<typeof shapeReport>[0]) {
      this.answer = isLost ? Promise.reject(new Error("Lost")) : Promise.resolve(input).then(shapeReport);
    }
    terminate() {}
  },
}));

const report = describe([
  heading("March"),
  graph({ series: [{ name: "Fuel", data: [10, 12] }] }),
  table(
    [
      { title: "Machine", dataIndex: "machine" },
      { title: "Used", dataIndex: "used" },
    ],
    [
      { machine: "DG 1", used: 12.345 },
      { machine: "DG 2", used: null },
    ],
    { formats: { used: "number::1" } },
  ),
]);

/** What somebody sees: the lines of its tables, and its curves. */
const seen = () => [
  textsOf("div:not([hidden]) > .klvr-table-list .ant-table-row"),
  document.querySelectorAll(".chart-container .highcharts-series").length,
];
const rows = ["DG 112.3", "DG 2NA"];

test("a report shows its charts beside its tables, and with a switch one of them at a time", async () => {
  const { unmount } = await act(async () => render(<ReportController {...report} />));
  screen.getByText("March");
  expect(seen()).toEqual([rows, 1]);
  unmount();
  await act(async () => render(<ReportController {...report} g2gSwitch={{ visible: true }} />));
  expect(seen()).toEqual([rows, 0]);
  await press("Graph");
  expect(seen()).toEqual([[], 1]);
});

test("a report that could not be prepared says so, and is there after another try", async () => {
  vi.stubGlobal("reportError", vi.fn());
  isLost = true;
  await act(async () => render(<ReportController {...report} />));
  screen.getByText("The report could not be prepared.");
  isLost = false;
  await press("Try again");
  expect([screen.queryByText("The report could not be prepared."), ...seen()]).toEqual([null, rows, 1]);
});
