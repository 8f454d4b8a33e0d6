import { colourPin } from "@/kit/maps/pictures";
import { ThingMap, type ThingPointer } from "@/kit/maps/ThingMap";
import type { LegendEntry } from "@/kit/maps/MapLegend";

interface ColouredPointer extends Omit<ThingPointer, "icon" | "kva"> {
  /** Six hexadecimal digits. */
  colorId?: string;
}

interface Props<Raw, Digest> {
  mapPointers?: readonly ColouredPointer[];
  legends?: readonly LegendEntry[];
  /** Joins the points in their order by a line. */
  isPolilineTrue?: boolean;
  hasOnClick?: boolean;
  className?: string;
  /** Clicks are passed on when both parts are there. */
  data?: { rawData?: Raw; modifiedResponseRaw?: Digest };
  mapOnClick?: (
    hoverText: string | undefined,
    rawData: Raw,
    modifiedResponseRaw: Digest,
    id: ColouredPointer["id"],
  ) => void;
}

/** Points as pins in colours of their own. */
export function MapGoogle<Raw, Digest>(props: Props<Raw, Digest>) {
  const { mapPointers = [], legends, isPolilineTrue, hasOnClick = true, className, data, mapOnClick } = props;
  const { rawData, modifiedResponseRaw } = data ?? {};
  const isClickable = hasOnClick && rawData && modifiedResponseRaw;
  return (
    <ThingMap
      id="mapView"
      mapPointers={mapPointers.map(({ colorId, ...point }) => ({
        ...point,
        icon: colorId ? colourPin(colorId) : undefined,
      }))}
      legends={legends}
      className={className}
      path={isPolilineTrue ? { points: mapPointers, colour: "#FF0000", width: 2, opacity: 0.8 } : undefined}
      onPinClick={
        isClickable
          ? ({ hoverText, id }) => mapOnClick?.(hoverText, rawData, modifiedResponseRaw, id)
          : undefined
      }
    />
  );
}
