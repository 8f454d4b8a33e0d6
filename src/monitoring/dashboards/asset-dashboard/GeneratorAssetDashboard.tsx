import { MachinesDashboard } from "../machines/MachinesDashboard";
import type { DashboardOptions } from "../../pieces/machines/options";
import { generatorOptions } from "../../pieces/machines/generator-options";
import type { AssetDashboardProps } from "./dashboard-props";

const options: DashboardOptions = { ...generatorOptions, id: "asset_dg_dashboard" };

/** The generators among a customer's assets. */
export const GeneratorAssetDashboard = ({ totalData, ...page }: AssetDashboardProps) => (
  <MachinesDashboard page={page} options={options} given={totalData} />
);
