import { compact, countBy, sortBy, sumBy } from "es-toolkit";
import type { Thing, ThingCategory, ThingCategoryDetails } from "@/data/records";
import { formatTime, pickedDay, readStoredDate } from "@/data/time";
import { graph, heading, lines, summaryTable } from "@/kit/report/blocks";
import type { ChartData } from "@/kit/report/description";
import { columnsOf, type ReportBuilder, type Section, type SummaryItem } from "../framework/builder";
import { sectionTable } from "../framework/file-blocks";
import { lastDataText } from "./dg-status";
import { machineInfoLabels, makeLabels } from "./form-labels";

export interface MachineInfoData {
  /** Missing when they can't be had, like the details of a form. */
  categories?: Pick<ThingCategory, "id" | "name">[];
  /** Of the things' categories, in the order in which these first occur. */
  forms: { category: number; details?: ThingCategoryDetails }[];
}

export interface MachineInfoSection extends Section {
  charts: ChartData[];
  machines: { id: number; name: string; facts: SummaryItem[] }[];
}

interface Machine {
  thing: Thing;
  type: string;
  /** As it is stored; empty for none. */
  make: string;
  makeName?: string;
}

function machinesOf({ categories, forms }: MachineInfoData, things: Thing[]): Machine[] {
  const types = new Map(categories?.map(({ id, name }) => [Number(id), name]));
  // The same value may stand for different makes in two categories.
  const ownMakes = new Map(forms.map(({ category, details = {} }) => [category, makeLabels([details])]));
  const allMakes = makeLabels(forms.map(({ details = {} }) => details));
  return things.map((thing) => {
    const make = String(thing.thing_details?.make ?? "");
    const makeName = ownMakes.get(thing.category)?.get(make) ?? allMakes.get(make);
    return { thing, type: types.get(thing.category) ?? "-", make, makeName };
  });
}

const columns = columnsOf<ReturnType<typeof rowsOf>[number]>({
  dgs: "S.No",
  name: "Name",
  thing_type: "Thing Type",
  make: "Make",
  model: "Model",
});

const rowsOf = (machines: Machine[]) =>
  sortBy(machines, ["type", ({ makeName }) => Number(!makeName), ({ makeName }) => makeName ?? ""]).map(
    ({ thing, type, makeName = "" }, place) => ({
      dgs: place + 1,
      name: thing.name,
      thing_type: type,
      make: makeName,
      model: thing.thing_details?.model ?? "",
    }),
  );

interface Slice {
  name: string;
  y: number;
}

const pieOf = (title: string, name: string, data: Slice[]): ChartData => ({
  chart: { type: "pie", height: 320 },
  title: { text: title },
  legend: { enabled: false },
  tooltip: { pointFormat: "{series.name}: <b>{point.y}</b>" },
  plotOptions: {
    pie: {
      animation: false,
      allowPointSelect: true,
      cursor: "pointer",
      dataLabels: { enabled: true, format: "<b>{point.name}</b>: {point.percentage:.1f} %" },
    },
  },
  series: [{ type: "pie", name, colorByPoint: true, data }],
});

const MOST_MAKES = 4;

function makeSlices(machines: Machine[]): Slice[] {
  const made = machines.filter(({ make }) => make);
  const names = new Map(made.map(({ make, makeName }) => [make, makeName]));
  const counts = Object.entries(countBy(made, ({ make }) => make));
  const slices = counts.map(([make, y]) => ({ name: names.get(make) ?? make, y }));
  if (slices.length <= MOST_MAKES) return slices;
  const sorted = sortBy(slices, [({ y }) => -y]);
  return [
    ...sorted.slice(0, MOST_MAKES),
    { name: "Others", y: sumBy(sorted.slice(MOST_MAKES), ({ y }) => y) },
  ];
}

function chartsOf(machines: Machine[]): ChartData[] {
  const types = [...new Set(machines.map(({ type }) => type))].map((name) => ({
    name,
    own: machines.filter(({ type }) => type === name),
  }));
  const byMake = types.flatMap(({ name, own }) => {
    const slices = makeSlices(own);
    return slices.length > 0 ? [pieOf(`${name} Breakup By Make`, "Make", slices)] : [];
  });
  const shares = types.map(({ name, own }) => ({ name, y: own.length }));
  return types.length > 1 ? [pieOf("Thing Type Breakup", "Thing Type", shares), ...byMake] : byMake;
}

const dateKeys = new Set(["commissioning_date", "lifetime_runhour_manual_record_time"]);

/** Nothing, or an empty text, for what is not worth a line. */
function detailText(key: string, value: unknown, { makeName }: Machine): string | undefined {
  if (typeof value !== "string" || !value) return undefined;
  if (dateKeys.has(key)) return formatTime(pickedDay(readStoredDate(value)), "MMM Do YYYY");
  return key === "make" ? makeName : value;
}

function factsOf(machine: Machine, labels: Map<string, string>): SummaryItem[] {
  const { thing, type } = machine;
  const connection = [
    { name: "Connectivity Status", value: thing.status_code === 1 ? "Online" : "Offline" },
    { name: "Last Data Received at", value: lastDataText(thing) },
  ];
  const details = Object.entries(thing.thing_details ?? {}).flatMap(([key, stored]) => {
    const name = labels.get(key);
    const value = name && detailText(key, stored, machine);
    return name && value ? [{ name, value }] : [];
  });
  return [
    { name: "Thing Type", value: type },
    { name: "IoT Enabled", value: thing.is_iot_enabled ? "Yes" : "NO" },
    ...(thing.is_iot_enabled ? connection : []),
    ...details,
  ];
}

/** What a partner's things are, in the words of their categories' forms. */
export const machineInfo: ReportBuilder<MachineInfoData, unknown, MachineInfoSection> = {
  name: "machine info",
  build(data, things) {
    const all = machinesOf(data, things);
    const labels = machineInfoLabels(data.forms.map(({ details = {} }) => details));
    const machines = all.map((one) => ({
      id: one.thing.id,
      name: one.thing.name,
      facts: factsOf(one, labels),
    }));
    const info = compact([
      !data.categories && "The thing types could not be loaded.",
      data.forms.some(({ details }) => !details) && "Some makes and details could not be loaded.",
    ]);
    return [{ info, columns, rows: rowsOf(all), charts: chartsOf(all), machines }];
  },
  titleBlocks: () => [],
  blocks: (sections) =>
    sections.flatMap((section) => [
      ...(section.info?.length ? [lines(section.info)] : []),
      heading("Summary Table", { size: 12 }),
      sectionTable(section),
      ...section.charts.map((chart) => graph(chart, { width: 160, height: 100 })),
      ...section.machines.flatMap(({ name, facts }) => [
        heading(name, { size: 12, newPage: true }),
        summaryTable(facts, ["Machine Info Detail", "Value"]),
      ]),
    ]),
};
