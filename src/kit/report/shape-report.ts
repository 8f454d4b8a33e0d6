import { userZone } from "@/data/time";
import type { GraphSeries } from "@/kit/charts/graph-data";
import type { Cell } from "@/kit/files/cell";
import { plainText } from "@/kit/text/markup";
import type {
  ChartData,
  GraphBlock,
  KpiBlock,
  KpiData,
  ReportBlock,
  ReportDescriptor,
  ReportRecord,
  TableBlock,
  TextBlock,
  TextData,
} from "./description";
import { formatCell, formatValue } from "./value-formats";

/** A block with its data, all values as they are shown. */
export type ShapedBlock =
  | { type: "text"; block: TextBlock; data: TextData }
  | { type: "table"; block: TableBlock; data: ReportRecord[] }
  | { type: "graph"; block: GraphBlock; data: ChartData }
  | { type: "kpi"; block: KpiBlock; data: KpiData[] }
  | { type: "unknown"; block: { compo: string } };

/** Units come with markup, such as "m<sup>3</sup>"; the outcome of a calculation without values is none. */
const plainCell = (value: Cell): Cell =>
  typeof value === "string"
    ? plainText(value)
    : typeof value === "number" && !Number.isFinite(value)
      ? null
      : value;

function formatRow(row: ReportRecord, formats: TableBlock["datatype"], zone: string): ReportRecord {
  // Most rows are as they will be shown, and need no copy.
  let shown = row;
  for (const field in row) {
    const format = formats?.[field];
    const given = row[field];
    const value = format ? formatCell(plainCell(given), format, zone) : plainCell(given);
    if (value === given) continue;
    if (shown === row) shown = { ...row };
    shown[field] = value;
  }
  return shown;
}

/** Names on an axis are written as their format says, and then the values of the first series, too. */
function formatChart(data: ChartData, formats: GraphBlock["datatype"] = {}, zone: string): ChartData {
  const axis = data.xAxis as { categories?: Cell[] } | undefined;
  if (!axis?.categories) return data;
  const { "xAxis.categories": nameFormat = "", "series.data": valueFormat = "" } = formats;
  const categories = axis.categories.map((name) => formatValue(name, nameFormat, zone));
  const [first, ...others] = (data.series ?? []) as { data?: Cell[] }[];
  const values = first?.data?.map((value) =>
    typeof value === "number" && valueFormat ? Number(formatValue(value, valueFormat, zone)) : value,
  );
  return {
    ...data,
    xAxis: { ...axis, categories },
    series: first && ([{ ...first, data: values }, ...others] as GraphSeries[]),
  };
}

const kinds = new Map<string, ReportBlock["compo"]>([
  ["text", "Text"],
  ["table", "Table"],
  ["graph", "Graph"],
  ["kpi", "KPI"],
]);

export function shapeBlock(given: ReportBlock, data: unknown, reportZone: string): ShapedBlock {
  const block = { ...given, compo: kinds.get(given.compo.trim().toLowerCase()) } as ReportBlock;
  const zone = block.zone ?? reportZone;
  switch (block.compo) {
    case "Text": {
      const { textData = [], style } = (data as TextData | undefined) ?? {};
      return {
        type: "text",
        block,
        data: { textData: textData.map((line) => plainText(line ?? "")), style },
      };
    }
    case "Table": {
      const rows = ((data as ReportRecord[]) ?? []).map((row) => formatRow(row, block.datatype, zone));
      return { type: "table", block, data: rows };
    }
    case "Graph":
      return { type: "graph", block, data: formatChart((data as ChartData) ?? {}, block.datatype, zone) };
    case "KPI": {
      const { datatype = "" } = block;
      const items = (data as KpiData[]) ?? [];
      const shown = items.map((item) => ({
        ...item,
        value: formatValue(plainCell(item.value), datatype, zone),
      }));
      return { type: "kpi", block, data: shown };
    }
  }
  return { type: "unknown", block: given };
}

/** The rows of a report, ready to be shown and written. */
export const shapeReport = ({
  conf,
  data,
  zone = userZone(),
}: Pick<ReportDescriptor, "conf" | "data" | "zone">): ShapedBlock[][] =>
  conf.map(({ child }, row) => child.map((block, place) => shapeBlock(block, data[row]?.[place], zone)));
