import { memo } from "react";
import { getAqiStatus } from "@/data/air-quality";
import { RunStatus } from "@/data/records";
import { ActiveFaults } from "../../../pieces/widgets/ActiveFaults";
import { PellmoraParameterStrip } from "../../../pieces/PellmoraParameterStrip";
import { AssetControls } from "../../../pieces/assets/AssetControls";
import { AssetLinks } from "./AssetLinks";
import { AssetName } from "./AssetName";
import type { AssetCardProps } from "./card-props";

/** The air at a station of the Pellmora brand. */
export const PellmoraPanelCard = memo(function PellmoraPanelCard(props: AssetCardProps) {
  const { header, asset, aqi_value, real_time_params } = props.data;
  const isConnected = asset.on_off_moving_status !== RunStatus.notConnected;
  const { status, color } = getAqiStatus(aqi_value);
  return (
    <section className="klvr-card asset-card pellmora-card" aria-label={header.name}>
      <header>
        <AssetName {...props} isOfBrand />
        {isConnected && <AssetControls asset={props.data.asset} context={props.context} />}
      </header>
      <ActiveFaults faults={asset.faults} isConnected={isConnected} />
      {/* The index comes later, and finds its line. */}
      <p className="pellmora-data">
        {Boolean(aqi_value) && (
          <>
            <i style={{ background: color }} />
            AQI <strong>{aqi_value}</strong> {status}
          </>
        )}
      </p>
      {/* A breath of the index's colour. */}
      <div
        className="pellmora-air"
        style={aqi_value === undefined ? undefined : { background: `${color}20` }}
      >
        <PellmoraParameterStrip readings={real_time_params} />
        <p>Let the fresh air in.</p>
      </div>
      <AssetLinks {...props} />
    </section>
  );
});
