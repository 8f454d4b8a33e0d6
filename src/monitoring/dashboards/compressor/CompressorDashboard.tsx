import type { PageProps } from "@/data/access";
import { FleetDashboard } from "../fleet/FleetDashboard";
import type { DashboardOptions } from "../fleet/options";
import { plainPage } from "../fleet/plain-page";
import { FuelOrderWidget } from "../fuel-order/FuelOrderWidget";
import { generatorOptions } from "../generator/options";

const options: DashboardOptions = {
  ...generatorOptions,
  id: "dashboard_new_compressor",
  allName: "All Things",
  ofSignedInClient: false,
  trends: ["rnhr", "fuel_consumption"],
  asksForOne: ["daily"],
  hasGpsPath: () => true,
  panel: {
    level: "smoothed",
    estimate: "never",
    readings: ["vbat", "temp", "press", "ain_press", "oil_temp", "ima_temp"],
    heading: "Last Run Details",
    lastRun: ["rnhr", "fuel_consumption", "rpm"],
    hasServiceSchedule: true,
  },
  phoneTop: (page) => <FuelOrderWidget {...page} />,
};

const never = () => false;

/** Compressors: watched like generators, but nobody starts or locks one from afar. */
export const CompressorDashboard = (page: PageProps) => (
  <FleetDashboard
    page={{ ...plainPage(page), getRemoteAccess: never, getRemoteLockAccess: never }}
    options={options}
  />
);
