import { useEffect, type ReactNode } from "react";
import { RunStatus } from "@/data/records";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { neighbourhoodOf } from "@/kit/maps/geometry";
import { StatusDot } from "../../../pieces/StatusDot";
import type { AssetCardProps } from "./card-props";

interface Props extends AssetCardProps {
  /** The air-quality brand lets the mark alone say that a station is offline. */
  isOfBrand?: boolean;
  children?: ReactNode;
}

/** Which thing it is, and when it was last heard of. Whoever sees it wants to know the rest, too. */
export function AssetName({ data, context, isOfBrand, children }: Props) {
  const { header, asset } = data;
  const { thing, status_options, on_off_moving_status: status } = asset;
  const { onSight } = context;
  const place = neighbourhoodOf(data);
  useEffect(() => onSight(thing.id, place), [thing.id, place, onSight]);
  const isMachine = status_options.includes("Stopped");
  return (
    <div className="asset-name">
      <ThingTypeImage src={header.thing_category_icon} title={asset.category.name} />
      <div>
        <h3 title={header.name}>
          {!header.no_status && (
            <StatusDot
              status={isMachine || status === RunStatus.notConnected ? status : "1"}
              isTank={!isMachine}
              runningName={status_options.includes("Moving") ? "Moving" : undefined}
            />
          )}
          {header.name}
        </h3>
        {!header.no_status && (
          <p>
            {header.date} {status === RunStatus.notConnected && !isOfBrand && <strong>Offline</strong>}
          </p>
        )}
        {children}
      </div>
    </div>
  );
}
