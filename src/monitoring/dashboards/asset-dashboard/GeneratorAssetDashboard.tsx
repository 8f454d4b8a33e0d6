import { FleetDashboard } from "../fleet/FleetDashboard";
import type { DashboardOptions } from "../fleet/options";
import { generatorOptions } from "../generator/options";
import type { AssetDashboardProps } from "./GenericAssetDashboard";

const options: DashboardOptions = { ...generatorOptions, id: "asset_dg_dashboard" };

/** The generators among a customer's assets. */
export const GeneratorAssetDashboard = ({ totalData, ...page }: AssetDashboardProps) => (
  <FleetDashboard page={page} options={options} given={totalData} />
);
