import { isDesk } from "@/data/screen";
import type { Placed } from "./geometry";
import { tripPins } from "./pictures";
import { ThingMap, type ThingMapProps, type ThingPointer, wayLook } from "./ThingMap";

export interface FleetPointer extends ThingPointer {
  /** While it moves, a thing has a card. */
  isRunning?: boolean;
}

interface Props extends ThingMapProps<FleetPointer> {
  hasOnClick?: boolean;
  /** Clicks are passed on when both parts are there. */
  data?: { rawData?: unknown; modifiedResponseRaw?: unknown };
  mapOnClick?: (id: FleetPointer["id"]) => void;
  /** Anything but an empty value while a trip is shown. */
  trip_drawer_visible?: unknown;
  /** The way of the trip, in driving order. */
  latLngData?: readonly Placed[];
}

const hasCard = ({ isRunning }: FleetPointer) => isDesk() && Boolean(isRunning);

/** The first and the last point; a round trip ends where it began and has only its end. */
function tripEnds(way: readonly Placed[]): FleetPointer[] {
  const first = way[0];
  const last = way[way.length - 1];
  if (!first || !last) return [];
  const end = { lat: last.lat, lng: last.lng, id: "end", hoverText: "End of the trip", icon: tripPins.end };
  if (first.lat === last.lat && first.lng === last.lng) return [end];
  return [
    { lat: first.lat, lng: first.lng, id: "start", hoverText: "Start of the trip", icon: tripPins.start },
    end,
  ];
}

/** The map of the fleet pages: vehicles, or one trip with its ends. */
export function FleetMapGoogle(props: Props) {
  const { mapPointers, latLngData = [], trip_drawer_visible, data, mapOnClick, hasOnClick = true } = props;
  const showsTrip = Boolean(trip_drawer_visible) && latLngData.length > 0;
  const isClickable = hasOnClick && data?.rawData && data.modifiedResponseRaw && !showsTrip;
  return (
    <ThingMap
      {...props}
      id="fleet_mapView"
      mapPointers={showsTrip ? tripEnds(latLngData) : mapPointers}
      path={showsTrip ? { points: latLngData, ...wayLook } : undefined}
      onPinClick={isClickable ? ({ id }) => mapOnClick?.(id) : undefined}
      hasCard={trip_drawer_visible ? undefined : hasCard}
    />
  );
}
