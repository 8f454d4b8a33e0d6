import { mapKeys } from "es-toolkit";
import type { MachineInfoItem } from "@/data/categories/machine-info";
import type { Thing, TimeFormat } from "@/data/records";
import type { TimeRange } from "@/data/time";
import type { Block } from "@/kit/report/blocks";
import type { ChartData, ReportRecord } from "@/kit/report/description";
import type { TableListPagination } from "@/kit/tables/columns";

/* Builders also run on workers: all that goes in and comes out is plain data. */

export interface Column {
  dataIndex: string;
  title: string;
  /** Where files have another. */
  fileTitle?: string;
  /** Where only CSV files and spreadsheets have. */
  sheetTitle?: string;
  /** The key of the customer's switch that shows it; without one it is always shown. */
  switch?: string;
  /** "number" also sorts run times; what is no number comes lowest. */
  sort?: "text" | "number";
  /** Cells below each other that hold the same become one. */
  span?: true;
  /** The name of a link, shown as an arrow. The cell holds its page, such as "reports/…?trip=1"; files leave the column out. */
  link?: string;
  /** Columns below this title. */
  children?: Column[];
}

export interface SummaryItem {
  name: string;
  value: string | number;
  switch?: string;
}

/** What a report says of one thing, or of all. A report with a `Body` or `blocks` may add fields. */
export interface Section {
  thing?: Pick<Thing, "id" | "name">;
  /** Of its tab, when it has no thing. */
  title?: string;
  /** "Make - …", "Model - …" */
  info?: string[];
  summary?: SummaryItem[];
  /** For the screen. Each has a `chart.height`, and is drawn when it comes into sight. */
  charts?: ChartData[];
  columns: Column[];
  rows: ReportRecord[];
  /** Below the table. */
  note?: string;
  /** Of the column that the note explains: it goes with it. */
  noteSwitch?: string;
  /** On screen, where the table's pager is not the usual one. */
  pager?: TableListPagination;
  /** On screen, each row is a card where the table is narrow. */
  turnsToCards?: true;
}

export interface Context<Choice = unknown> {
  range: TimeRange;
  /** When the platform was asked: a file says so. */
  askedAt: number;
  choice: Choice;
  /** The "run switch" is on. */
  onlyRunDays: boolean;
  /** For the few differences between screen and file. */
  isFile: boolean;
  /** The user's where the report follows the user's clock, else 24 hours. */
  time_format: TimeFormat;
  client_name: string;
  /** End customers have none. */
  application_name?: string;
  vendor_id?: number;
  template_id?: number;
  /** The codes of the plan's daily report. */
  plan: { summary: string[]; details: string[] };
  machine_info: MachineInfoItem[];
}

/** The pure half of a report. Screen and file are made of the same sections. */
export interface ReportBuilder<Data, Choice = unknown, Part extends Section = Section> {
  /** By which its folder's worker finds it. */
  name: string;
  build(data: Data, things: Thing[], context: Context<Choice>): Part[];
  /** A file of another layout: all that stands below the title band. */
  blocks?(sections: Part[], context: Context<Choice>): Block[];
  /** In place of the usual title band. */
  titleBlocks?(context: Context<Choice>): Block[];
}

/** A text is the title. `false`: these rows are shown without the column. */
type ColumnChoice = string | false | Omit<Column, "dataIndex">;

/**
 * The columns of a table by the fields of its rows, in their order:
 *
 *     columnsOf<Row>({ date: "Date", fuel: hasFuel && "Fuel (L)", speed: { title: "Speed", sort: "number" } })
 *
 * A field that the rows don't have is an error, unless a spread hides it: hence `false`.
 */
export const columnsOf = <Row extends object = never>(
  columns: NoInfer<{ [Field in keyof Row]?: ColumnChoice }>,
): Column[] =>
  Object.entries<ColumnChoice | undefined>(columns).flatMap(([dataIndex, column = false]) =>
    column === false ? [] : { dataIndex, ...(typeof column === "string" ? { title: column } : column) },
  );

/* Rows may hold the same fields several times, such as those of each channel: "usage" of "sms" is "sms_usage". */

const fieldIn = (group: string, field: string) => `${group}_${field}`;

export const columnsIn = (group: string, columns: Column[]): Column[] =>
  columns.map((column) => ({ ...column, dataIndex: fieldIn(group, column.dataIndex) }));

export const cellsIn = (group: string, cells: ReportRecord): ReportRecord =>
  mapKeys(cells, (_, field) => fieldIn(group, field));
