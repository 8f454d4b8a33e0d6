import type { PageProps } from "@/data/access";
import type { ThingsListResponse } from "@/data/records";
import { FlowMeterAssetInfo } from "./FlowMeterAssetInfo";
import { FlowMeterInsights } from "./FlowMeterInsights";
import "./flow-meters.css";

interface Props extends PageProps {
  /** The things list with the flow meters alone. */
  totalData: ThingsListResponse;
  pageBtn: string;
}

/** The flow meters among a customer's assets: what went through them, or what they are. */
export const FlowMeterDashboard = ({ totalData, pageBtn, ...page }: Props) => (
  <div id="flow_meter_dashboard">
    {pageBtn === "insights" ? (
      <FlowMeterInsights page={page} things={totalData.things ?? []} />
    ) : (
      <FlowMeterAssetInfo page={page} things={totalData.things ?? []} />
    )}
  </div>
);
