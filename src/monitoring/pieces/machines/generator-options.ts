import { isEmptyObject } from "es-toolkit";
import { defaultDgPlanDescription, type PlanDetails } from "@/data/access";
import { ThingCategoryId } from "@/data/records";
import type { DashboardOptions } from "./options";
import { GeneratorPanelCard } from "../panel-card/GeneratorPanelCard";

/** Customers of some sets of pages have no plan at all: theirs show what the default one does. */
export const planOrDefault = (plan: PlanDetails = {}): PlanDetails =>
  isEmptyObject(plan) ? defaultDgPlanDescription : plan;

/** Generators and their fuel tanks, as the customer's plan shows them. */
export const generatorOptions: DashboardOptions = {
  id: "dashboard_new",
  allName: "All DGs",
  ofSignedInClient: true,
  tanks: "listed",
  trends: "plan",
  asksForOne: ["daily", "events"],
  hasGpsPath: (plan) => Boolean(planOrDefault(plan).dashboard_view_section?.map_gps_path),
  keepsEvent: (event, thing) =>
    thing?.category !== ThingCategoryId.fuelTank || Boolean(event.tags?.includes("Fuel")),
  panel: { level: "sensor", estimate: "plan", lastRun: "plan" },
  Card: GeneratorPanelCard,
  hasUpkeep: true,
};
