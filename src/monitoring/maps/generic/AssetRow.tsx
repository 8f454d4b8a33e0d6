import { memo } from "react";
import { getAqiStatus } from "@/data/air-quality";
import { isPellmoraThing } from "@/data/categories";
import { NO_VALUE } from "@/data/generator-figures";
import type { PageProps } from "@/data/access";
import { RunStatus } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { getThingIcon } from "@/data/things";
import { ThingTypeImage } from "@/kit/figures/ThingTypeImage";
import { AssetControls } from "../../pieces/assets/AssetControls";
import type { Asset } from "../../pieces/assets/assets";
import { MapThingRow } from "../MapThingRow";

interface Props extends Pick<PageProps, "client_id" | "application_id" | "vendor_id"> {
  asset: Asset;
  socket: PlatformSocket;
  getRemoteAccess: boolean;
  getRemoteLockAccess: boolean;
  aqi?: number;
  onPick(thing_id: number): void;
}

function Aqi({ aqi }: { aqi?: number }) {
  const band = aqi === undefined ? undefined : getAqiStatus(aqi);
  return (
    <span className="map-aqi">
      <span>
        <i style={{ background: band?.color }} /> <strong>{aqi ?? NO_VALUE}</strong> AQI
      </span>
      {band && <small>{band.status}</small>}
    </span>
  );
}

/** A thing of any kind in the map's list; drawn again only when it changes. */
export const AssetRow = memo(function AssetRow({ asset, vendor_id, aqi, onPick, ...context }: Props) {
  const { thing, category, status_options, on_off_moving_status: status } = asset;
  const isOffline = status === RunStatus.notConnected;
  const isOfBrand = isPellmoraThing(thing.category, vendor_id);
  const canStop = status_options.includes("Stopped");
  return (
    <MapThingRow
      shown={asset}
      picture={<ThingTypeImage src={getThingIcon(thing, vendor_id)} background="transparent" />}
      status={!category.no_status && (canStop || isOffline ? status : RunStatus.running)}
      runningName={status_options.includes("Moving") ? "Moving" : canStop ? "Running" : "Online"}
      badge={isOffline && !isOfBrand && <span className="map-offline">Offline</span>}
      onPick={onPick}
    >
      {!isOffline && <AssetControls asset={asset} context={context} />}
      {isOfBrand && aqi !== 0 && <Aqi aqi={aqi} />}
    </MapThingRow>
  );
});
