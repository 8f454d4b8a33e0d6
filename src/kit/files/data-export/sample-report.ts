import { userZone } from "@/data/time/zone";
import type { Cell } from "../cell";
import type { Colour, ReportData, ReportSection, TableSection } from "./report-data";

const black: Colour = { r: 0, g: 0, b: 0 };
const section_style = { head_color: black, head_font_size: 10, head_font_type: "bold" } as const;
const brand: [number, number, number] = [245, 145, 64];

const table_style: TableSection["table_style"] = {
  styles: { fontSize: 10 },
  margin: { top: 15 },
  headStyles: { fillColor: brand, halign: "center" },
  bodyStyles: { halign: "center" },
  theme: "grid",
};

const readings = (id: string, pairs: [master: number, actual: number][]): ReportSection => ({
  type: "table",
  table_type: "normal",
  id,
  section_style,
  table_style,
  table_head: {
    head_data: [
      { text: "Sr. No.", key: "number" },
      { text: "Reference Cell No.", key: "cell" },
      { text: "Master Reading (ppm)", key: "master" },
      { text: "Actual Reading (ppm)", key: "actual" },
      { text: "%Error", key: "error" },
    ],
  },
  table_data: pairs.map(([master, actual], index): Record<string, Cell> => ({
    number: index + 1,
    cell: `RC-${index + 1}`,
    master,
    actual,
    error: master ? Math.round(((actual - master) / master) * 1000) / 10 : 0,
  })),
});

const start = 1_576_302_345;

/** What `Report` writes when it is given nothing. */
export const sampleReport: ReportData = {
  report_format: "csv",
  report_type: "save",
  file_name: "Calibration Report",
  time_interval: [start, start + 3600],
  heading_width: 88,
  head_section: {
    report_head: "Calibration Report",
    head_style: { font_size: 14, font_type: "italic", font_color: black },
  },
  body_section: {
    body_data: [
      {
        type: "table",
        table_type: "inverted",
        id: "calibration-details",
        section_head: "Details",
        section_style,
        table_style: {
          ...table_style,
          columnStyles: { 0: { fontStyle: "bold", fillColor: brand, textColor: "#fff" } },
        },
        table_data: [
          { head: "Analyser", value: "CO" },
          { head: "Range (ppm)", value: "0 - 100" },
        ],
      },
      { type: "header", section_head: "Zero Calibration", section_style },
      readings("zero-calibration", [[0, 0.2]]),
      { type: "header", section_head: "Span Calibration", section_style },
      readings("span-calibration", [
        [40, 40.6],
        [80, 79.2],
      ]),
      {
        type: "graph",
        id: "response-time",
        ref: "response-time",
        section_head: "System Response Time Trend",
        section_style,
        graph_width: 188,
        graph_height: 60,
        graph_options: {
          time: { timezone: userZone() },
          chart: { type: "area", width: 1100, height: 350 },
          xAxis: { type: "datetime", title: { text: "Date & Time" } },
          yAxis: { title: { text: "ppm" } },
          legend: { enabled: false },
          series: [
            {
              type: "area",
              name: "CO",
              data: [0, 12, 41, 66, 76, 79, 80].map((value, index) => [(start + index * 10) * 1000, value]),
            },
          ],
        },
      },
    ],
  },
  footer_data: { style: { font_type: "italic", font_size: 8, font_color: { r: 148, g: 148, b: 148 } } },
  end_credit: { style: { font_size: 10, font_color: black, fill_color: { r: 242, g: 242, b: 240 } } },
};
