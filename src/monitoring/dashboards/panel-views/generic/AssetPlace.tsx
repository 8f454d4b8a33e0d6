import { ThingCategoryId } from "@/data/records";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { MaintenanceText } from "../../../pieces/widgets/MaintenanceText";
import type { PanelRecord } from "./record";

/** Where a thing is and, of a generator, when it has to be serviced. */
export function AssetPlace({ data, hasMap }: { data: PanelRecord; hasMap?: boolean }) {
  const { location, lat, lng, header } = data;
  return (
    <>
      {location && (
        <p className="asset-place" title={`Location: ${location}`}>
          <span>Location: {location}</span>
          {hasMap && <MapsOpener lat={lat} lng={lng} />}
        </p>
      )}
      {header.cat === ThingCategoryId.generator && header.maintenance && (
        <MaintenanceText text={header.maintenance} isConnected={header.dgStatus !== "2"} />
      )}
    </>
  );
}
