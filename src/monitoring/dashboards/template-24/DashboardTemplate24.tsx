import type { PageProps } from "@/data/access";
import { FleetDashboard } from "../fleet/FleetDashboard";
import type { DashboardOptions } from "../fleet/options";
import { plainPage } from "../fleet/plain-page";
import { FuelOrderWidget } from "../fuel-order/FuelOrderWidget";
import { GeneratorPanelCard } from "../panel-card/GeneratorPanelCard";
import { prepareMachine } from "./prepare";

const options: DashboardOptions = {
  id: "dashboard_new",
  allName: "All DGs",
  prepare: prepareMachine,
  trends: ["rnhr", "enrg"],
  asksForOne: ["daily"],
  panel: {
    level: "smoothed",
    estimate: "never",
    lastRun: ["rnhr", "fuel_consumption", "enrg", "load_percentage"],
  },
  Card: GeneratorPanelCard,
  hasUpkeep: true,
  is_fuel_remove: true,
  phoneTop: (page) => <FuelOrderWidget {...page} />,
};

/** Generators alone, with what they run and produce. */
export const DashboardTemplate24 = (page: PageProps) => (
  <FleetDashboard page={plainPage(page)} options={options} />
);
