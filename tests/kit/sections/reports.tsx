/*
 * Builds two reports from made-up data and shows the two ways to present them. The first is a
 * descriptor written by hand, with layout in conf and content in data, which ReportController
 * shows on the page with its export options. The second is put together with the block helpers and
 * goes straight to a PDF when its button is clicked. Both draw the same chart, and all the data is
 * computed at module load from fixed dates and formulas, so the output does not vary between
 * loads.
 */
import { AntButton } from "@/kit/controls/AntButton";
import * as blocks from "@/kit/report/blocks";
import type { ChartData, ReportColumn, ReportDescriptor, TextBlock } from "@/kit/report/description";
import { ReportController } from "@/kit/report/ReportController";
import { showFileFailure, writeReport } from "@/kit/report/write-report";
import { Piece, Pieces } from "../Piece";

const HOUR = 3_600_000;
/**
 * Months count from zero in Date.UTC, so this is 1 March 2026, 00:30 UTC, or 06:00 in the zone of
 * the report.
 */
const start = Date.UTC(2026, 2, 1, 0, 30);

/**
 * White bold text on an orange fill. The body font in secStyle is four larger than the PDF size,
 * so band(16, 24, 8) gets 16 and 20.
 */
const band = (pdf_size: number, y_value: number, top: number): TextBlock => ({
  compo: "Text",
  props: { type: "bold" },
  pdf_size,
  pdf_text_align: "center",
  textColor: [255, 255, 255],
  fill: { fill_color: [255, 133, 0], y_value, top },
  secStyle: { body: { font: { size: pdf_size + 4, bold: true } } },
});

const heading = (pdf_force_new_page = false): TextBlock => ({
  compo: "Text",
  type: "bold",
  props: { type: "bold" },
  pdf_size: 12,
  pdf_force_new_page,
});

/**
 * The position in this list gives the key p0 to p8 that columns, rows and formats all use, so a
 * title can be moved or added here without touching them.
 */
const parameters = [
  "Run Hour (HH:mm:ss)",
  "Energy Generated (kWh)",
  "Fuel Consumed (L)",
  "Fuel Filled (L)",
  "CO<sub>2</sub> Emission (kg)",
  "Coolant Temperature (°C)",
  "Load (%)",
  "Battery (V)",
  "Insulation (MΩ)",
];
const columns: ReportColumn[] = [
  { title: "Time", dataIndex: "time" },
  ...parameters.map((title, index) => ({ title, dataIndex: `p${index}` })),
];
/**
 * Hourly rows with a gap that moves along the parameters: row % 9 picks the one that is null, so
 * row 10 lacks p1 and has 10 * 7.123 + 3 = 74.23 in p3. The 9 equals the number of parameters;
 * with more of them, the added ones would never be null.
 */
const rows = Array.from({ length: 45 }, (_, row) => ({
  time: start + row * HOUR,
  ...Object.fromEntries(
    parameters.map((_, index) => [`p${index}`, row % 9 === index ? null : row * 7.123 + index]),
  ),
}));
const formats = {
  time: "datetime::DD MMM, HH:mm",
  ...Object.fromEntries(parameters.map((_, index) => [`p${index}`, "number::2"])),
};

/**
 * Both series take their times from rows, in milliseconds. The area swings between 30 and 90 and
 * the line between 31 and 49, so they cross.
 */
const chart: ChartData = {
  chart: { type: "area", height: 260 },
  xAxis: { type: "datetime" },
  yAxis: { title: { text: "Litres" } },
  series: [
    {
      type: "area",
      name: "Fuel Level",
      data: rows.map(({ time }, row) => [time, 60 + 30 * Math.sin(row / 4)]),
    },
    {
      type: "line",
      name: "Fuel Level of the reserve",
      data: rows.map(({ time }, row) => [time, 40 + 9 * Math.cos(row / 5)]),
    },
  ],
};

const table = { headerFont: 13, shadow: false, horizontalScroll: true };

/**
 * conf and data run in parallel: data[i][j] is the content for conf[i].child[j]. The first section
 * has three bands and three texts, while the KPI and the tables take a whole array as their single
 * entry. A section or child added on one side needs its partner at the same place on the other, or
 * all that follows is paired wrongly.
 */
const report: ReportDescriptor = {
  file_name: "Daily Report",
  zone: "Asia/Kolkata",
  conf: [
    { props: { gutter: 5 }, child: [band(16, 24, 8), band(13, 15, 1), band(10, 13, 1)] },
    { props: { gutter: 10 }, child: [heading()] },
    { child: [{ compo: "KPI", datatype: "number::1" }] },
    {
      child: [
        {
          compo: "Table",
          table_new_page: true,
          props: {
            ...table,
            columns: [
              { title: "Parameter", dataIndex: "name" },
              { title: "Value", dataIndex: "value" },
            ],
          },
          pdf_table_break: { col_no: 9, row_no: 20 },
        },
      ],
    },
    { child: [{ compo: "Graph", props: { id: "graph-fuel" } }] },
    { child: [heading(true)] },
    {
      child: [
        {
          compo: "Table",
          table_new_page: true,
          datatype: formats,
          props: { ...table, columns },
          pdf_table_break: { col_no: 12, row_no: 20 },
        },
      ],
    },
  ],
  data: [
    [
      { textData: ["Daily Report - Northlight Dairies"] },
      { textData: ["From: 01 Mar 2026, 00:00 to 02 Mar 2026, 23:59"] },
      { textData: ["Generated on: 03 Mar 2026, 09:12", "* All the times are in 24 Hours time format", ""] },
    ],
    [
      {
        textData: ["", "Asset: Genset 125 kVA", "Make - Corvane  |  Model - X125  |  Address - 12 Ring Road"],
      },
    ],
    [
      [
        { key: "run", name: "Run Hour", value: 12.42 },
        { key: "co2", name: "CO<sub>2</sub>", value: 318.05 },
      ],
    ],
    [
      [
        { name: "Total Runhour", value: "12:25:10" },
        { name: "Fuel Consumed", value: "-" },
      ],
    ],
    [chart],
    [{ textData: ["Detailed Data"] }],
    [rows],
  ],
};

/**
 * Three runs a day, newest first: run 4 gives 19 Mar 2026, Run-2 and "6.80". Rows of one day stay
 * next to each other, which the Date column with span relies on. The fortieth run is alone on 7
 * March.
 */
const runs = Array.from({ length: 40 }, (_, run) => ({
  day: `${20 - Math.floor(run / 3)} Mar 2026`,
  run: `Run-${3 - (run % 3)}`,
  fuel: (run * 1.7).toFixed(2),
}));
const caption = { name: "Fuel consumption", value: "318.05 L" };

/**
 * The mapping calls blocks.graph three times for three separate blocks, which share one chart and
 * one caption object. At half width, the third is left without a neighbour.
 */
const printed = blocks.describe(
  [
    blocks.printedBand("Run Report", "Duration: 01 Mar 2026, 00:00 to 20 Mar 2026, 23:59"),
    blocks.heading("Genset 125 kVA", { isMajor: true }),
    blocks.lines(["Make - Corvane  |  Model - X125", "Local Name - 12 Ring Road"], { size: 9 }),
    ...[1, 2, 3].map(() => blocks.graph(chart, { width: "half", height: 40, caption })),
    blocks.figures([caption, { name: "Fuel Consumption per Hour", value: "12.40 L/Hr" }]),
    blocks.heading("Daily Run Report"),
    blocks.table(
      [
        { title: "Date", dataIndex: "day", span: true },
        { title: "Runs", dataIndex: "run" },
        { title: "Fuel Consumed (Litres)", dataIndex: "fuel" },
      ],
      runs,
    ),
  ],
  "Run Report",
);

/**
 * Writing is asynchronous, so a failure arrives as a rejected promise; the catch hands it to
 * showFileFailure instead of leaving it unhandled.
 */
const print = () =>
  writeReport(printed, "pdf", { printed: { clientName: "Northlight Dairies" } }).catch(showFileFailure);

/**
 * The last piece casts "Gauge" to "KPI" to get a kind past the compiler that the descriptor type
 * does not list, and its empty inner array leaves that block without data.
 */
export default function Reports() {
  return (
    <Pieces>
      <Piece name="ReportController" wide>
        <ReportController
          {...report}
          parameters={[1, 2, 3, 4]}
          g2gSwitch={{ visible: true }}
          showExportOptions={{ xlsx: true, csv: true, pdf: true }}
        />
      </Piece>
      <Piece name="writeReport">
        <AntButton onClick={print}>The printed look</AntButton>
      </Piece>
      <Piece name="ReportController: a block of an unknown kind">
        <ReportController conf={[{ child: [{ compo: "Gauge" as "KPI" }] }]} data={[[]]} />
      </Piece>
    </Pieces>
  );
}
