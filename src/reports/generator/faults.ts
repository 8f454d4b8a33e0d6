import { groupBy, maxBy, uniqBy } from "es-toolkit";
import { type FaultRow, getThingFaultRows } from "@/data/faults";
import { hoursUnitOf, isCorvane, NO_VALUE } from "@/data/generator-figures";
import type { Fault, Thing } from "@/data/records";
import { type Block, graph, heading, lines, table } from "@/kit/report/blocks";
import type { ChartData } from "@/kit/report/description";
import { infoLinesOf, machineInfoOf } from "../figures/machine-info";
import { columnsOf, type ReportBuilder, type Section } from "../framework/builder";
import { sectionTable } from "../framework/file-blocks";
import { faultColourAt } from "./fault-colours";

export interface FaultSection extends Section {
  /** The longest fault, with its duration. */
  highest: string;
  /** How often each fault came. */
  slices: { name: string; y: number; color: string }[];
}

export const OPEN_FAULT_NOTE = "Note: * Represents The Open Fault";

/** Of equally long ones the newest. An open one has no duration yet. */
function highestOf(rows: FaultRow[]): string {
  const row = maxBy(rows, ({ total_fault_time }) => total_fault_time);
  return row ? `${row.fault_name} ${row.duration ? `(${row.duration})` : NO_VALUE}` : NO_VALUE;
}

/** Parameters of the same name are one slice. */
function slicesOf(rows: FaultRow[]): FaultSection["slices"] {
  const byName = groupBy(rows, ({ name }) => name);
  return uniqBy(rows, ({ name }) => name).map(({ name }, place) => ({
    name,
    y: byName[name]!.length,
    color: faultColourAt(place),
  }));
}

export const donutOf = (slices: FaultSection["slices"]): ChartData => ({
  chart: { type: "pie", height: 300 },
  legend: { enabled: false },
  tooltip: { pointFormat: "<b>{point.percentage:.1f}%</b>" },
  plotOptions: { pie: { animation: false, dataLabels: { enabled: false }, center: ["50%", "50%"] } },
  series: [{ type: "pie", name: "Fault Percentage", innerSize: "50%", data: slices }],
});

const rowOf = ({ date_time, fault_name, duration }: FaultRow) => ({ date_time, fault_name, duration });

export function faultSectionsOf(faults: Fault[], things: Thing[], vendor_id: unknown): FaultSection[] {
  const faultsOf = groupBy(faults, ({ thing_id }) => thing_id);
  const columns = columnsOf<ReturnType<typeof rowOf>>({
    date_time: "Date & Time",
    fault_name: "Fault Name",
    duration: `Duration${isCorvane(vendor_id) ? "(SMU)" : "(HH:MM)"}`,
  });
  return things.map((thing) => {
    const rows = getThingFaultRows(thing, { faults: faultsOf[thing.id] });
    return {
      thing,
      highest: highestOf(rows),
      slices: slicesOf(rows),
      columns,
      rows: rows.map(rowOf),
    };
  });
}

/** The insights of one thing; where it had faults, also their shares and their list. */
export function faultBlocks(section: FaultSection): Block[] {
  const { rows, highest, slices } = section;
  const insights = [`Total fault count: ${rows.length}`, `Highest fault duration- ${highest}`];
  const insightsTable = table(
    columnsOf<{ insights: string }>({ insights: "Insights" }),
    insights.map((insights) => ({ insights })),
    { isStriped: true },
  );
  if (rows.length === 0) return [insightsTable];
  const legend = slices.map(({ name, color }) => ({ name, colour: color }));
  return [
    insightsTable,
    heading("Fault Percentage"),
    graph(donutOf(slices), { width: 70, height: 55, legend }),
    heading(OPEN_FAULT_NOTE, { size: 10, newPage: true }),
    sectionTable(section, { isStriped: true }),
  ];
}

export const generatorFaults: ReportBuilder<Fault[], unknown, FaultSection> = {
  name: "generator faults",
  build: (faults, things, { vendor_id, machine_info }) =>
    faultSectionsOf(faults, things, vendor_id).map((section, place) => ({
      ...section,
      info: machineInfoOf(things[place]!, machine_info, hoursUnitOf(vendor_id)),
    })),
  blocks: (sections) =>
    sections.flatMap((section) => [
      heading(["", section.thing!.name], { isMajor: true }),
      lines([...infoLinesOf(section.info!), ""], { size: 9 }),
      heading("DG Fault Parameter Data"),
      ...faultBlocks(section),
    ]),
};
