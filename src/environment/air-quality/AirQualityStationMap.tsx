import { useMemo } from "react";
import { colourPin } from "@/kit/maps/pictures";
import { ThingMap } from "@/kit/maps/ThingMap";
import type { Station } from "./stations";

interface Props {
  stations: readonly Station[];
  /** It stays in sight when the map makes room for its details. */
  selected?: number;
  mapOnClick(id: number): void;
}

export function AirQualityStationMap({ stations, selected, mapOnClick }: Props) {
  const mapPointers = useMemo(
    () =>
      stations.map(({ id, lat, lng, name, category, colorId, isOnline }) => ({
        id,
        lat,
        lng,
        hoverText: name,
        icon: colourPin(colorId, category, isOnline ? undefined : "notConnected"),
      })),
    [stations],
  );
  const center = stations.find(({ id }) => id === selected);
  return <ThingMap mapPointers={mapPointers} centerValue={center} onPinClick={({ id }) => mapOnClick(id)} />;
}
