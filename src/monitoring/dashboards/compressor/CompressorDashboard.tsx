import type { PageProps } from "@/data/access";
import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { plainPage } from "../../pieces/machines/plain-page";
import { FuelOrderWidget } from "../fuel-order/FuelOrderWidget";
import { generatorOptions } from "../../pieces/machines/generator-options";
import { compressorFigures } from "../../pieces/panel-card/panel-record";

const options: DashboardOptions = {
  ...generatorOptions,
  id: "dashboard_new_compressor",
  allName: "All Things",
  ofSignedInClient: false,
  trends: ["rnhr", "fuel_consumption"],
  hasPlainAxes: true,
  asksForOne: ["daily"],
  hasGpsPath: () => true,
  panel: { ...compressorFigures, level: "smoothed", estimate: "never", hasServiceSchedule: true },
  phoneTop: (page) => <FuelOrderWidget {...page} />,
};

const never = () => false;

/** Compressors: watched like generators, but nobody starts or locks one from afar. */
export const CompressorDashboard = (page: PageProps) => (
  <MachinesDashboard
    page={{ ...plainPage(page), getRemoteAccess: never, getRemoteLockAccess: never }}
    options={options}
  />
);
