import type { PageProps } from "@/data/access";
import { stateColours } from "@/kit/maps/pictures";
import { DashboardActivityPanel } from "../../pieces/DashboardActivityPanel";
import { tagTextOf } from "../../pieces/event-texts";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { FuelPanelCard } from "../../pieces/panel-card/FuelPanelCard";

const on = { name: "Switched On", color: stateColours.running };
const off = { name: "Switched Off", color: stateColours.stopped };
const offline = { name: "Offline DG's", color: stateColours.notConnected };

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
