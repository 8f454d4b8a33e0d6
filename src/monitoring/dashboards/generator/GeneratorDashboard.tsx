import type { PageProps } from "@/data/access";
import { ThingCategoryId } from "@/data/records";
import { FleetDashboard } from "../fleet/FleetDashboard";
import type { DashboardOptions } from "../fleet/options";

const options: DashboardOptions = {
  id: "dashboard_new",
  allName: "All DGs",
  isOnlyConnected: (thing) => thing.category === ThingCategoryId.fuelTank,
  trendsOf: (plan) => plan?.dashboard_view_section?.dashboard_parameters ?? [],
  hasGpsPath: (plan) => Boolean(plan?.dashboard_view_section?.map_gps_path),
  keepsEvent: (event, thing) =>
    thing?.category !== ThingCategoryId.fuelTank || Boolean(event.tags?.includes("Fuel")),
  panel: { level: "sensor", estimate: "plan", lastRun: "plan" },
};

/** Generators and their fuel tanks: the first page of most operators. */
export const GeneratorDashboard = (page: PageProps) => <FleetDashboard page={page} options={options} />;
