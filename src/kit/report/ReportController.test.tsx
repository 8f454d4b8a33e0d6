import { act, cleanup, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { press, textsOf } from "@/kit/fake-user";
import { describe, figures, graph, heading, table } from "./blocks";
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
  cleanup();
  // Another one begins with its graphs.
  await act(async () =>
    render(<ReportController {...report} g2gSwitch={{ visible: true, checked: true }} />),
  );
  expect(seen()).toEqual([[], 1]);
  await press("Graph");
  expect(seen()).toEqual([rows, 0]);
});

test("a report has all its figures, and its charts follow the customer's clock", async () => {
  const hour = 3_600_000;
  const start = Date.parse("2026-03-01T04:00Z");
  const shown = describe([
    figures([
      { name: "Load", value: "45 %" },
      { name: "Runs", value: "0" },
    ]),
    graph({
      xAxis: { type: "datetime", tickInterval: hour },
      series: [{ name: "Fuel", data: [0, 1, 2].map((at) => [start + at * hour, at]) }],
    }),
  ]);
  await act(async () => render(<ReportController {...shown} zone="Africa/Nairobi" />));
  expect(document.querySelector("#card_component")!.textContent).toBe("45 %Load0Runs");
  expect(textsOf(".highcharts-xaxis-labels text[text-anchor]")).toEqual(["07:00", "08:00", "09:00"]);
});

test("a report without its data says so, in place of an empty page", async () => {
  await act(async () => render(<ReportController conf={report.conf} data={[]} />));
  expect(textsOf(".report-controller p")).toEqual(["Config and/or Data is not defined"]);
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
