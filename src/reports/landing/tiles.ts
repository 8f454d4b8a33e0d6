import type { PlanDetails, PlanReports } from "@/data/access";
import { stationCategories } from "@/data/categories/kinds";
import { ThingCategoryId as Category } from "@/data/records";

export type TileIcon =
  | "days"
  | "runs"
  | "fault"
  | "fuel"
  | "trend"
  | "summary"
  | "moment"
  | "alerts"
  | "custom"
  | "info";

export interface Tile {
  label: string;
  icon: TileIcon;
  page: string;
}

interface ReportTile extends Tile {
  /** A plan that lists reports must have this one, for the tile and for the report's address. */
  flag?: keyof PlanReports;
  /** Where fewer than those of its group. */
  categories?: number[];
}

export interface TileGroup {
  title: string;
  tiles: Tile[];
}

const tile = (label: string, icon: TileIcon, page: string, more?: Partial<ReportTile>): ReportTile => ({
  label,
  icon,
  page,
  ...more,
});

const groups: { title: string; categories: number[]; tiles: ReportTile[] }[] = [
  {
    title: "DG Set",
    categories: [Category.generator],
    tiles: [
      tile("Daily Report", "days", "template-reports", { flag: "daily_report" }),
      tile("Run Report", "runs", "dg-run-reports", { flag: "dg_run_report" }),
      tile("Fault Report", "fault", "fault-reports", { flag: "fault_report" }),
      tile("Fuel Fill & Drain Report", "fuel", "fuel-fill-drain"),
      tile("Critical Trends Report", "trend", "critical-trends-reports", { flag: "critical_trends_report" }),
      tile("Yesterday's Report", "moment", "yesterday-data-reports", { flag: "daily_report" }),
      tile("Summary Report", "summary", "summary-reports", { flag: "summary_report" }),
      tile("Parameter Summary Report", "summary", "parameter-reports", { flag: "summary_report" }),
      tile("Lifetime Summary Report", "summary", "lifetime-reports", { flag: "summary_report" }),
    ],
  },
  {
    title: "Fuel Tank",
    categories: [Category.fuelTank],
    tiles: [
      tile("Daily Report", "days", "fuel-tank/daily-reports"),
      tile("Fuel Fill Report", "fuel", "fuel-tank-fill"),
      tile("Snapshot Report", "moment", "fuel-tank/snapshot-reports"),
    ],
  },
  {
    title: "Compressor",
    categories: [Category.compressor],
    tiles: [
      tile("Daily Report", "days", "compressor/daily-reports"),
      tile("Run Report", "runs", "compressor/run-reports"),
    ],
  },
  {
    title: "Fleet",
    categories: [Category.vehicle, Category.electricVehicle],
    tiles: [
      tile("Daily Report", "days", "fleet/daily-reports"),
      tile("Trip Report", "runs", "fleet/trip-reports"),
    ],
  },
  {
    title: "Tanker Truck",
    categories: [Category.tankerTruck],
    tiles: [
      tile("Vehicle Daily Report", "days", "vehicle/daily-reports"),
      tile("Fuel Tanker Daily Report", "days", "tanker-truck/daily-reports"),
      tile("Trip Report", "runs", "tanker-truck/trip-reports"),
      tile("Fuel Fill & Dispense Report", "fuel", "fuel-fill-dispense"),
    ],
  },
  {
    title: "Energy Meter",
    categories: [Category.dcEnergyMeter, Category.energyMeter],
    tiles: [
      tile("Daily Report", "days", "energy-meter/daily-reports"),
      tile("DC Availability Report", "trend", "energy-meter/availability-reports", {
        categories: [Category.dcEnergyMeter],
      }),
    ],
  },
  {
    title: "Electrical Machines",
    categories: [Category.electricalMachine],
    tiles: [
      tile("Daily Report", "days", "electrical-machines/daily-reports"),
      tile("Run Report", "runs", "electrical-machines/run-reports"),
    ],
  },
  {
    title: "Flow Meter",
    categories: [Category.flowMeter],
    tiles: [tile("Daily Report", "days", "flow-meter/daily-reports")],
  },
  {
    title: "Compliance",
    categories: stationCategories,
    tiles: [tile("Violation Report", "fault", "violation-summary-report")],
  },
];

const custom = tile("Custom Report", "custom", "custom-reports", { flag: "custom_report" });
const alertUsage = tile("Alert Usage Report", "alerts", "alert-delivery-summary-reports");

const flags = new Map(
  [custom, ...groups.flatMap(({ tiles }) => tiles)].map(({ page, flag }) => [page, flag]),
);

const isPlanned = (planned: PlanDetails["reports"], flag?: keyof PlanReports) =>
  !flag || planned === undefined || Boolean(planned && planned[flag]);

/** Does a plan have the report whose page stands there, below the reports? */
export const isReportPlanned = (planned: PlanDetails["reports"], page: string) =>
  isPlanned(planned, flags.get(page));

interface Client {
  /** Of its things. */
  categories: Set<number>;
  sendsMessages: boolean;
  plan?: PlanDetails;
}

/** The reports that fit a client's things and plan. */
export function tileGroupsOf({ categories, sendsMessages, plan }: Client): TileGroup[] {
  const planned = plan?.reports;
  const owns = (wanted: number[]) => wanted.some((category) => categories.has(category));
  const isOffered = ({ flag, categories: wanted }: ReportTile) =>
    (!wanted || owns(wanted)) && isPlanned(planned, flag);
  const general = { title: "All Assets", tiles: sendsMessages ? [custom, alertUsage] : [custom] };
  return [...groups.filter((group) => owns(group.categories)), general]
    .map(({ title, tiles }) => ({ title, tiles: tiles.filter(isOffered) }))
    .filter(({ tiles }) => tiles.length > 0);
}
