import { StrictMode } from "react";
import { render, waitFor } from "@testing-library/react";
import { beforeEach, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { showToastsWith } from "@/data/toast";
import { phone } from "@/phone";
import { Report } from "./Report";
import type { ReportData, ReportSection } from "./report-data";
import { reportPdf } from "./report-pdf";
import { reportRows } from "./report-rows";

beforeEach(() => setUserZone("Asia/Kolkata"));

const table = (rows: number): ReportSection => ({
  type: "table",
  table_type: "normal",
  id: "log",
  section_head: "Device QR - 12",
  table_head: {
    head_data: [
      { text: "Sl No", key: "number" },
      { text: "Message", key: "message" },
    ],
  },
  table_data: Array.from({ length: rows }, (_, index) => ({ message: index, number: `text ${index}` })),
});
const graph: ReportSection = {
  type: "graph",
  id: "trend",
  graph_options: {},
  graph_width: 188,
  graph_height: 120,
};
const report = (...body_data: ReportSection[]): ReportData => ({
  report_format: "csv",
  file_name: "Device_Raw_Log_Data",
  time_interval: [1_709_231_400, 1_709_317_740],
  head_section: { report_head: "Device Raw Log Data" },
  body_section: { body_data },
});

test("the rows of a spreadsheet", () => {
  const details: ReportSection = {
    type: "table",
    table_type: "inverted",
    id: "details",
    table_data: [
      { head: "SIM", value: "8991000900000000001" },
      { head: "Range", value: "12.50" },
      { head: "Last seen", value: "01 Mar 2024, 10:30" },
    ],
  };
  const header: ReportSection = { type: "header", section_head: "Details" };
  const unknown = { type: "note", section_head: "Checked" } as unknown as ReportSection;
  expect(reportRows(report(table(1), graph, unknown, header, details))).toEqual([
    ["Device Raw Log Data"],
    ["From:", "01 Mar 2024 00:00"],
    ["Upto:", "01 Mar 2024 23:59"],
    [],
    ["Device QR - 12"],
    [],
    ["Sl No", "Message"],
    [0, "text 0"],
    [],
    [],
    ["Details"],
    [],
    ["SIM", "8991000900000000001"],
    ["Range", 12.5],
    ["Last seen", "01 Mar 2024 10:30"],
    [],
    [],
  ]);
});

const pixel =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==";

/** The same, of two pixels' width. */
const pixels =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAIAAAB7QOjdAAAAC0lEQVR4nGNgAAMAAAcAAbKGrPQAAAAASUVORK5CYII=";

test("each chart of a document has its own picture, and goes on to the next page rather than over its edge", async () => {
  const pdf = await reportPdf(report(graph, graph), [pixel, pixels]);
  const widths = [...pdf.output().matchAll(/Subtype \/Image\s+\/Width (\d)/g)].map(([, width]) => width);
  expect([...new Set(widths)]).toEqual(["1", "2"]);
  expect([1, 2].map((page) => String(pdf.internal.pages[page]).match(/\/I\d+ Do/g)?.length)).toEqual([1, 1]);
});

test.each([
  ["nothing", [], [], 1],
  ["two charts that don't fit one page", [graph, graph], [pixel, pixel], 2],
  ["a long table", [table(100)], [], 4],
])("a document of %s has its pages numbered", async (_, sections, pictures, pages) => {
  const pdf = await reportPdf(report(...sections), pictures);
  expect(pdf.getNumberOfPages()).toBe(pages);
  expect(String(pdf.internal.pages[pages])).toContain(`(Page ${pages} of ${pages})`);
});

test("a document begins with its title, and a table that goes on has its headings on the next page, too", async () => {
  const pdf = await reportPdf(report(table(100)), []);
  const textsOn = (page: number) =>
    [...String(pdf.internal.pages[page]).matchAll(/\((.*?)\) Tj/g)].map(([, text]) => text);
  expect(textsOn(1).slice(0, 6)).toEqual([
    "Device Raw Log Data",
    "Device QR - 12",
    "Sl No",
    "Message",
    "0",
    "text 0",
  ]);
  expect(textsOn(2).slice(0, 2)).toEqual(["Sl No", "Message"]);
});

test.each([
  ["a document", "pdf" as const, undefined, ["Device_Raw_Log_Data.pdf"], 0],
  ["a spreadsheet", "xlsx" as const, undefined, ["Device_Raw_Log_Data.xlsx"], 0],
  ["a print", "pdf" as const, "print" as const, [], 1],
])("who asks for %s gets it, and nothing else", async (_, report_format, report_type, saved, printed) => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  const open = vi.spyOn(window, "open").mockReturnValue(window);
  URL.createObjectURL = () => "blob:1";
  const done = vi.fn();
  render(<Report report_data={{ ...report(table(1)), report_format, report_type }} onReportDone={done} />);
  await waitFor(() => expect(done).toHaveBeenCalledOnce());
  expect(save.mock.calls.map(([name]) => name)).toEqual(saved);
  expect(open).toHaveBeenCalledTimes(printed);
  save.mockRestore();
  open.mockRestore();
});

test("one file is written, and only one", async () => {
  const save = vi.spyOn(phone, "saveFile").mockResolvedValue("offered");
  const done = vi.fn();
  const view = (data: ReportData) => (
    <StrictMode>
      <Report report_data={data} onReportDone={done} />
    </StrictMode>
  );
  const { rerender } = render(view(report(table(1))));
  rerender(view(report()));
  await waitFor(() => expect(done).toHaveBeenCalledOnce());
  expect(save.mock.calls.map(([name]) => name)).toEqual(["Device_Raw_Log_Data.csv"]);
});

test("a file that can't be saved is never reported as done", async () => {
  vi.spyOn(phone, "saveFile").mockRejectedValue(new Error("Unable to download"));
  const toast = vi.fn();
  showToastsWith(toast);
  const [done, failed] = [vi.fn(), vi.fn()];
  render(<Report report_data={report()} onReportDone={done} onReportFailed={failed} />);
  await waitFor(() => expect(failed).toHaveBeenCalledOnce());
  expect(done).not.toHaveBeenCalled();
  expect(toast).toHaveBeenCalledWith("error", "Unable to download");
});
