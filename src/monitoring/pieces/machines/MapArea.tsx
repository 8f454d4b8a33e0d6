import { useEffect, useRef, useState } from "react";
import type { PageProps } from "@/data/access";
import { hoursUnitOf } from "@/data/generator-figures";
import { findByThing } from "@/data/live";
import { MapGoogleLive, type LivePointer } from "@/kit/maps/MapGoogleLive";
import { reverseGeocode } from "@/kit/maps/places";
import { viewOnPage, type View } from "@/kit/maps/view";
import { distanceText, durationText, speedText, type ShownWay } from "../gps-path/path";
import { legendOf, pointersOf } from "../pointers";
import type { DashboardOptions, ShownFleet } from "./options";
import { tileNames } from "./tiles";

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

/** Another tile's machines lie elsewhere. Who moved the map since keeps it so. */
function useTileView(type: string, pointers: readonly LivePointer[]): View | undefined {
  const [view, setView] = useState<View>();
  const shown = useRef(type);
  useEffect(() => {
    if (shown.current === type) return;
    shown.current = type;
    const whole = viewOnPage(pointers);
    setView((known) => whole && { ...whole, turn: (known?.turn ?? 0) + 1 });
  }, [type, pointers]);
  return view;
}

export function MapArea({ page, options, fleet, type, listId, way, onOpen }: Props) {
  const { shown, things, rows, digest, statusOf } = fleet;
  const { vendor_id } = page;
  const { points: path } = way;
  const canMove = Boolean(options.hasGpsPath);
  const pointers = pointersOf(shown, things, rows, statusOf, { vendor_id, canMove });
  const tileView = useTileView(type, pointers);
  const view = way.view ?? tileView;
  const open = listId === undefined ? undefined : findByThing(rows, listId);
  return (
    <MapGoogleLive
      data={{ rawData: rows, modifiedResponseRaw: digest }}
      mapPointers={pointers}
      legends={
        options.legends ? options.legends[type] : legendOf(type, canMove, tileNames(things, options).running)
      }
      mapOnClick={(_name, _rows, _digest, thing_id) => onOpen(Number(thing_id))}
      reverseGeocode={reverseGeocode}
      panelView={listId !== undefined}
      listId={listId}
      latLngData={path}
      zoomLevel={view?.zoom}
      centerValue={view?.center}
      viewTurn={view?.turn}
      calculateSpeed={() => speedText(path)}
      calculateDistance={() => distanceText(path)}
      calculateDuration={() => durationText(open?.data["moving_start_time"], path, hoursUnitOf(vendor_id))}
      isGpsPathEnabled={options.hasGpsPath?.(page.plan_description)}
    />
  );
}
