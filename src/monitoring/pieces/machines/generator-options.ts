import { ThingCategoryId } from "@/data/records";
import type { DashboardOptions } from "./options";
import { GeneratorPanelCard } from "../panel-card/GeneratorPanelCard";

/** Generators and their fuel tanks, as the customer's plan shows them. */
export const generatorOptions: DashboardOptions = {
  id: "dashboard_new",
  allName: "All DGs",
  ofSignedInClient: true,
  tanks: "listed",
  trends: "plan",
  asksForOne: ["daily", "events"],
  hasGpsPath: (plan) => Boolean(plan?.dashboard_view_section?.map_gps_path),
  keepsEvent: (event, thing) =>
    thing?.category !== ThingCategoryId.fuelTank || Boolean(event.tags?.includes("Fuel")),
  panel: { level: "sensor", estimate: "plan", lastRun: "plan" },
  Card: GeneratorPanelCard,
  hasUpkeep: true,
};
