import type { PageProps } from "@/data/access";
import { hoursUnitOf } from "@/data/generator-figures";
import { findByThing } from "@/data/live";
import { MapGoogleLive } from "@/kit/maps/MapGoogleLive";
import { reverseGeocodeAddress } from "@/kit/maps/places";
import { distanceText, durationText, speedText, type ShownWay } from "../gps-path/path";
import { legendOf, pointersOf } from "../pointers";
import type { DashboardOptions, ShownFleet } from "./options";

interface Props {
  page: PageProps;
  options: DashboardOptions;
  fleet: ShownFleet;
  /** Key of the chosen tile. */
  type: string;
  /** The open machine, and its way when it is being moved. */
  listId?: number;
  way: ShownWay;
  onOpen(thing_id: number): void;
}

export function MapArea({ page, options, fleet, type, listId, way, onOpen }: Props) {
  const { shown, things, rows, digest, statusOf } = fleet;
  const { vendor_id } = page;
  const { points: path, view } = way;
  const canMove = Boolean(options.hasGpsPath);
  const moving_start_time = findByThing(rows, listId)?.data["moving_start_time"];
  return (
    <MapGoogleLive
      data={{ rawData: rows, modifiedResponseRaw: digest }}
      mapPointers={pointersOf(shown, things, rows, statusOf, { vendor_id, canMove })}
      legends={options.legends ? options.legends[type] : legendOf(type, canMove)}
      mapOnClick={(_name, _rows, _digest, thing_id) => onOpen(Number(thing_id))}
      reverseGeocode={reverseGeocodeAddress}
      panelView={listId !== undefined}
      listId={listId}
      latLngData={path}
      zoomLevel={view?.zoom}
      centerValue={view?.center}
      viewTurn={view?.turn}
      calculateSpeed={() => speedText(path)}
      calculateDistance={() => distanceText(path)}
      calculateDuration={() => durationText(moving_start_time, path, hoursUnitOf(vendor_id))}
      isGpsPathEnabled={options.hasGpsPath?.(page.plan_description)}
    />
  );
}
