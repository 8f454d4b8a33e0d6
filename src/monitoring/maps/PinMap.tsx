import { useMemo } from "react";
import { FleetMapGoogle, type FleetPointer } from "@/kit/maps/FleetMapGoogle";
import type { LegendEntry } from "@/kit/maps/MapLegend";
import { reverseGeocodeAddress } from "@/kit/maps/places";
import { rememberEach } from "@/data/remember";
import { kvaText } from "../pieces/panel-card/panel-record";
import { placeOf } from "../pieces/pointers";
import type { MapThing } from "./map-things";
import type { MapSlot } from "./options";

/** A thing's picture, and whether it tells where it is while the pointer rests on it. */
export type PinOf<Shown> = (shown: Shown) => Pick<FleetPointer, "icon" | "isRunning">;

interface Props<Shown extends MapThing> extends MapSlot<Shown> {
  /** Keep it the same function: another one draws all pins anew. */
  pinOf: PinOf<Shown>;
  legends: readonly LegendEntry[];
  isGrouped?: boolean;
}

const pointerOf = rememberEach((shown: MapThing, pinOf: PinOf<MapThing>): FleetPointer => {
  const { thing, row } = shown;
  return {
    id: thing.id,
    ...placeOf(thing, row),
    hoverText: thing.name,
    kva: kvaText(thing),
    ...pinOf(shown),
  };
});

/** The things as pins, or the way that the panel shows. */
export function PinMap<Shown extends MapThing>(props: Props<Shown>) {
  const { live, shown, way, view, pinOf, onPick } = props;
  const pointers = useMemo(
    () => shown.map((one) => pointerOf(one, pinOf as PinOf<MapThing>)),
    [shown, pinOf],
  );
  return (
    <FleetMapGoogle
      data={{ rawData: live.rows, modifiedResponseRaw: live.digest }}
      mapPointers={pointers}
      legends={way ? undefined : props.legends}
      isGrouped={!way && props.isGrouped !== false}
      mapOnClick={(id) => onPick(Number(id))}
      reverseGeocode={reverseGeocodeAddress}
      trip_drawer_visible={Boolean(way)}
      latLngData={way?.points}
      zoomLevel={view?.zoom}
      centerValue={view?.center}
      viewTurn={view?.turn}
    />
  );
}
