import type { PageProps } from "@/data/access";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { FuelOrderWidget } from "../fuel-order/FuelOrderWidget";
import { GeneratorPanelCard } from "../../pieces/panel-card/GeneratorPanelCard";
import { prepareMachine } from "../../pieces/machines/template-24";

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
  <MachinesDashboard page={plainPage(page)} options={options} />
);
