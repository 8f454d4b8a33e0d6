import type { PageProps } from "@/data/access";
import { legendEntry } from "@/kit/maps/pictures";
import { DashboardActivityPanel } from "../../pieces/DashboardActivityPanel";
import { tagTextOf } from "../../pieces/event-texts";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { FuelPanelCard } from "../../pieces/panel-card/FuelPanelCard";

const on = legendEntry("Switched On", "running");
const off = legendEntry("Switched Off", "stopped");
const offline = legendEntry("Offline DG's", "notConnected");

const options: DashboardOptions = {
  id: "dashboard_new_fuel",
  allName: "All DGs",
  trends: ["rnhr", "fuel_consumption"],
  trendsTitle: "Daily Aggregate Value",
  followsTile: true,
  asksForOne: [],
  legends: { all_things: [on, off, offline], running: [on], switch_off: [off] },
  eventText: tagTextOf,
  Activities: DashboardActivityPanel,
  panel: {
    level: "smoothed",
    estimate: "always",
    countsEveryRun: true,
    takesTanksForMachines: true,
    lastRun: ["rnhr", "fuel_consumption"],
    fuelUnit: "L",
    lastRunPeriod: { onlyEndTime: true },
    hidesMissingRun: true,
  },
  Card: FuelPanelCard,
};

const never = () => false;

/** Generators that are watched through the sensor in their tank. */
export const FuelTankDashboard = (page: PageProps) => (
  <MachinesDashboard page={{ ...plainPage(page), getRemoteLockAccess: never }} options={options} />
);
