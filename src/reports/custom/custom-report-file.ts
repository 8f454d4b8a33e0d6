import { AggregationPeriod, type TimeFormat } from "@/data/records";
import { formatTimeByPreference } from "@/data/time";
import { type Block, describe, graph, heading, lines, table, titleBand } from "@/kit/report/blocks";
import { INFO_SEPARATOR } from "../figures/machine-info";
import type { ThingReport } from "./custom-report-job";
import { type CustomReportOptions, type TableType, tableTitles } from "./options";

interface Owner {
  client_name?: string;
  vendor_name?: string;
  isPellmora: boolean;
  time_format: TimeFormat;
  /** When the platform was asked for the figures. */
  askedAt: number;
}

const intervalNames: Record<number, string | undefined> = { 900: "15 Min", 28_800: "8-Hourly" };

/** The header goes on with "from … to …". */
export function titleOf({ dtype, tinterval }: CustomReportOptions): string {
  const interval = intervalNames[tinterval] ?? `${tinterval / AggregationPeriod.hour} Hr`;
  return `${{ raw: "Raw", cumulative: "Cumulative", average: `${interval} average` }[dtype]} Data`;
}

function kindOf({ dtype, tinterval }: CustomReportOptions): string {
  const interval = intervalNames[tinterval] ?? (tinterval === AggregationPeriod.day ? "Daily" : "1 Hr");
  return `${{ raw: "Raw", cumulative: "Cumulative", average: `${interval} Average` }[dtype]} Report`;
}

function blocksOf({ name, info, tables, charts }: ThingReport, place: number): Block[] {
  const head = [
    heading(["", `Asset: ${name}`], { isMajor: true, size: 11, newPage: place > 0 }),
    lines(["", info.join(INFO_SEPARATOR)]),
  ];
  const totals = tables.find(({ title }) => !title);
  if (totals) return [...head, table(totals.columns, totals.rows, { columnsPerPage: 6, namingColumns: 0 })];
  const tableOf = (type: TableType) => tables.find(({ title }) => title === tableTitles[type]);
  const [summary, details] = [tableOf("summary_table"), tableOf("detailed_table")];
  return [
    ...head,
    ...(summary
      ? [
          heading(["", summary.title!]),
          table(summary.columns, summary.rows, { rowsPerPage: 12, columnsPerPage: 10 }),
        ]
      : []),
    // On paper nobody can page through a legend.
    ...charts.map((chart) =>
      graph({ ...chart, legend: {} }, { height: Array.isArray(chart.yAxis) ? 120 : 80 }),
    ),
    ...(details
      ? [heading(details.title!, { newPage: summary !== undefined }), table(details.columns, details.rows)]
      : []),
  ];
}

export function customReportFile(reports: ThingReport[], options: CustomReportOptions, owner: Owner) {
  const { client_name = "", vendor_name, isPellmora, time_format, askedAt } = owner;
  const write = (at: number) => formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm");
  const band = titleBand({
    title: `${options.dtype.toUpperCase()} Report - ${client_name}`,
    period: `From: ${write(options.from_time)} to ${write(options.upto_time)}`,
    notes: [
      `Generated on: ${write(askedAt)}`,
      `* All the times are in ${time_format === "12_hr" ? 12 : 24} Hours time format`,
    ],
    colour: isPellmora ? [36, 151, 170] : undefined,
  });
  const brand = (isPellmora && vendor_name) || "KELVRA";
  return describe([band, ...reports.flatMap(blocksOf)], `${brand} - ${kindOf(options)}, ${write(askedAt)}`);
}
