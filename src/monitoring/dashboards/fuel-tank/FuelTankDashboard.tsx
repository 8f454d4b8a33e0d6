import type { PageProps } from "@/data/access";
import type { Event } from "@/data/records";
import { stateColours } from "@/kit/maps/pictures";
import { DashboardActivityPanel } from "../../pieces/DashboardActivityPanel";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { FuelPanelCard } from "../../pieces/panel-card/FuelPanelCard";

const on = { name: "Switched On", color: stateColours.running };
const off = { name: "Switched Off", color: stateColours.stopped };
const offline = { name: "Offline DG's", color: stateColours.notConnected };

/** These tags only sort an event; the one that is left says what happened. */
const sorting = ["Fuel", "DG Status"];
const eventText = ({ tags }: Event) => tags?.find((tag) => !sorting.includes(tag)) ?? "";

const options: DashboardOptions = {
  id: "dashboard_new_fuel",
  allName: "All DGs",
  tanks: "timed",
  trends: ["rnhr", "fuel_consumption"],
  followsTile: true,
  asksForOne: [],
  legends: { all_things: [on, off, offline], running: [on], switch_off: [off] },
  eventText,
  Activities: DashboardActivityPanel,
  panel: {
    level: "smoothed",
    estimate: "always",
    countsEveryRun: true,
    lastRun: ["rnhr", "fuel_consumption"],
    lastRunPeriod: { onlyEndTime: true },
  },
  Card: FuelPanelCard,
};

const never = () => false;

/** Generators that are watched through the sensor in their tank. */
export const FuelTankDashboard = (page: PageProps) => (
  <MachinesDashboard page={{ ...plainPage(page), getRemoteLockAccess: never }} options={options} />
);
