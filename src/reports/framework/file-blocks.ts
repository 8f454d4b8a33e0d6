import type { TimeFormat } from "@/data/records";
import { formatTimeByPreference, now, type TimeRange } from "@/data/time";
import {
  type Block,
  describe,
  heading,
  lines,
  printedBand,
  summaryTable,
  table,
  type TableOptions,
  titleBand,
} from "@/kit/report/blocks";
import type { ReportColumn, ReportDescriptor } from "@/kit/report/description";
import { INFO_SEPARATOR, infoLinesOf } from "../figures/machine-info";
import type { Column, Context, ReportBuilder, Section } from "./builder";

/** How a report's file differs from the usual one. */
export interface FileLayout extends Pick<TableOptions, "rowsPerPage" | "columnsPerPage"> {
  /** A PDF alone, with client name, orange table heads and a last bar that says when it was made. */
  look?: "printed";
  /** False for a title band that doesn't say which clock it follows. */
  hasClockNote?: boolean;
  /** Of the line "Asset: …", in points; 14 unless said. */
  assetSize?: number;
  /** False where things and their tables follow each other on the same page. */
  breaksPages?: boolean;
  /** "Detailed Data" unless said; false for none. */
  detailHeading?: string | false;
  infoOnOneLine?: boolean;
  /** What a thing without rows gets: its summary alone (unless said), an empty table, or a text in place of both. */
  withoutRows?: "summary" | "table" | { text: string };
}

export interface FileSettings extends FileLayout {
  title: string;
  /** The band's second line, where it is not the usual one. */
  period?: string;
  file_name: string;
}

export const dateTimeText = (at: number, time_format?: TimeFormat) =>
  formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm");

/** "… to …" */
export const rangeText = (range: TimeRange, time_format?: TimeFormat, pattern = "DD MMM YYYY, HH:mm") =>
  range.map((at) => formatTimeByPreference(time_format, at, pattern)).join(" to ");

type BandContext = Pick<Context, "client_name" | "range"> & Partial<Pick<Context, "askedAt" | "time_format">>;

/** The usual head of a file: also for pages that are no report of the frame. */
export function reportBand(
  title: string,
  { client_name, range, askedAt = now(), time_format }: BandContext,
  { period = `From: ${rangeText(range, time_format)}`, hasClockNote = true }: Partial<FileSettings> = {},
): Block {
  const clockNote = `* All the times are in ${time_format === "12_hr" ? 12 : 24} Hours time format`;
  return titleBand({
    title: client_name ? `${title} - ${client_name}` : title,
    period,
    notes: [`Generated on: ${dateTimeText(askedAt, time_format)}`, ...(hasClockNote ? [clockNote] : [])],
  });
}

const fileColumnsOf = (columns: readonly Column[]): ReportColumn[] =>
  columns
    .filter(({ link }) => !link)
    .map(({ dataIndex, title, fileTitle = title, sheetTitle, span, children }) => ({
      dataIndex,
      title: fileTitle,
      sheetTitle,
      span,
      children: children && fileColumnsOf(children),
    }));

/** A section's table, under the titles that it has in files. */
export const sectionTable = ({ columns, rows }: Pick<Section, "columns" | "rows">, options?: TableOptions) =>
  table(fileColumnsOf(columns), rows, options);

export const parameterTable = (summary: NonNullable<Section["summary"]>) =>
  summaryTable(summary, ["Parameter", "Value"]);

/** What a file says of one section, unless its report has `blocks`. */
export function sectionBlocks(section: Section, place: number, layout: FileLayout = {}): Block[] {
  const { assetSize = 14, breaksPages = true, detailHeading = "Detailed Data", withoutRows } = layout;
  const { thing, info = [], summary, columns, rows } = section;
  const blocks: Block[] = [];
  if (thing) {
    blocks.push(
      heading(["", `Asset: ${thing.name}`], {
        isMajor: true,
        size: assetSize,
        newPage: breaksPages && place > 0,
      }),
    );
  }
  if (info.length > 0) {
    const [first = "", ...others] = layout.infoOnOneLine ? [info.join(INFO_SEPARATOR)] : infoLinesOf(info);
    // A heading brings the empty line below them, a table has none.
    blocks.push(lines(detailHeading ? ["", first] : ["", first, ""]), ...others.map((line) => lines([line])));
  }
  if (rows.length === 0 && typeof withoutRows === "object")
    return [...blocks, lines([withoutRows.text], { size: 11 })];
  // Also when all its items are switched off: what follows keeps its lines.
  if (summary) blocks.push(heading(["", "Summary"], { size: 12 }), parameterTable(summary));
  if (columns.length === 0 || (rows.length === 0 && withoutRows !== "table")) return blocks;
  if (detailHeading) {
    // Without figures in the summary, the page that it leaves would be empty.
    const newPage = breaksPages && Boolean(summary?.length);
    blocks.push(heading(summary ? detailHeading : ["", detailHeading], { size: 12, newPage }));
  }
  return [...blocks, sectionTable(section, layout), ...(section.note ? [lines([section.note])] : [])];
}

function bandOf(context: Context, file: FileSettings): Block {
  if (file.look !== "printed") return reportBand(file.title, context, file);
  return printedBand(file.title, file.period ?? `Duration: ${rangeText(context.range, context.time_format)}`);
}

export function describeFile(
  builder: ReportBuilder<unknown>,
  sections: Section[],
  context: Context,
  file: FileSettings,
): ReportDescriptor {
  const head = builder.titleBlocks?.(context) ?? [bandOf(context, file)];
  const body =
    builder.blocks?.(sections, context) ??
    sections.flatMap((section, place) => sectionBlocks(section, place, file));
  return describe([...head, ...body], file.file_name);
}

/** The name of a printed report, such as "dg-monitoring - Daily Report - 20 Dec 2026, 10:30". */
export const stampedName =
  (name: string) =>
  ({ application_name, askedAt, time_format }: Context) =>
    [application_name, name, dateTimeText(askedAt, time_format)].filter(Boolean).join(" - ");
