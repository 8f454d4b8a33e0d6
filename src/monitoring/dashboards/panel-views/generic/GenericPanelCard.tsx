import { memo } from "react";
import { RunStatus } from "@/data/records";
import { ActiveFaults } from "../../../pieces/widgets/ActiveFaults";
import { AssetControls } from "../../../pieces/assets/AssetControls";
import { AssetLinks } from "./AssetLinks";
import { AssetName } from "./AssetName";
import { AssetPlace } from "./AssetPlace";
import { AssetBody } from "./bodies";
import type { AssetCardProps } from "./card-props";

/** One thing of any kind, at a glance. */
export const GenericPanelCard = memo(function GenericPanelCard(props: AssetCardProps) {
  const { header, asset } = props.data;
  const isConnected = asset.on_off_moving_status !== RunStatus.notConnected;
  return (
    <section className="klvr-card asset-card" aria-label={header.name}>
      <header>
        <AssetName {...props} />
        {isConnected && !asset.category.is_data_availability && (
          <AssetControls asset={props.data.asset} context={props.context} />
        )}
      </header>
      {asset.faults.length > 0 && <ActiveFaults faults={asset.faults} isConnected={isConnected} />}
      {header.thing_details.length > 1 && (
        <p className="asset-details">
          {header.thing_details.slice(1).map(({ key, name, value }) => (
            <span key={key} title={value}>
              {name}
              <b>{value || "-"}</b>
            </span>
          ))}
        </p>
      )}
      <AssetPlace data={props.data} hasMap />
      <AssetBody {...props} />
      <AssetLinks {...props} />
    </section>
  );
});
