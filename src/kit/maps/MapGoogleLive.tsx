import { isWiderThanPhone } from "@/data/screen";
import { FigureIcon } from "../icons/FigureIcon";
import type { Placed } from "./geometry";
import type { CardFigure } from "./ThingCard";
import { ThingMap, type ThingMapProps, type ThingPointer, wayLook } from "./ThingMap";

export interface LivePointer extends ThingPointer {
  /** Not 0 while the thing moves. */
  is_moving?: number | boolean;
  moving_start_time?: number | string;
  isDgOffline?: boolean;
}

interface Props<Raw, Digest> extends ThingMapProps<LivePointer> {
  hasOnClick?: boolean;
  /** Clicks are passed on when both parts are there. */
  data?: { rawData?: Raw; modifiedResponseRaw?: Digest };
  mapOnClick?: (
    hoverText: string | undefined,
    rawData: Raw,
    modifiedResponseRaw: Digest,
    id: LivePointer["id"],
    is_moving: LivePointer["is_moving"],
    moving_start_time: LivePointer["moving_start_time"],
    isDgOffline: LivePointer["isDgOffline"],
  ) => void;
  /** The page shows the panel of one thing, `listId`, and knows its way. */
  panelView?: boolean;
  listId?: LivePointer["id"];
  isGpsPathEnabled?: boolean;
  latLngData?: readonly Placed[];
  calculateSpeed?: () => string;
  calculateDistance?: () => string;
  calculateDuration?: () => string;
}

const isTravelling = ({ is_moving, isDgOffline }: LivePointer) => Boolean(is_moving) && !isDgOffline;
const hasCard = (pointer: LivePointer) => isWiderThanPhone() && isTravelling(pointer);

/** The live map of the dashboards. */
export function MapGoogleLive<Raw, Digest>(props: Props<Raw, Digest>) {
  const { mapPointers = [], listId, latLngData = [], data, mapOnClick, hasOnClick = true } = props;
  const { rawData, modifiedResponseRaw } = data ?? {};
  const selected = listId === undefined ? undefined : mapPointers.find(({ id }) => id === listId);
  const travelling = props.isGpsPathEnabled && selected && isTravelling(selected) ? selected : undefined;

  const figuresOf = (pointer: LivePointer): CardFigure[] => {
    // The page's way is that of the selected thing, not of any other under the pointer.
    const textOf = (calculate?: () => string) => (listId && listId !== pointer.id ? "NA" : calculate?.());
    return [
      { name: "Speed", icon: <FigureIcon name="speed" />, text: textOf(props.calculateSpeed) },
      {
        name: "Distance",
        icon: <FigureIcon name="distance_travelled" />,
        text: textOf(props.calculateDistance),
      },
      { name: "Duration", icon: <FigureIcon name="duration" />, text: textOf(props.calculateDuration) },
    ];
  };

  const onPinClick = (pointer: LivePointer) =>
    mapOnClick?.(
      pointer.hoverText,
      rawData!,
      modifiedResponseRaw!,
      pointer.id,
      pointer.is_moving,
      pointer.moving_start_time,
      pointer.isDgOffline,
    );

  return (
    <ThingMap
      {...props}
      mapPointers={props.panelView && travelling ? [travelling] : mapPointers}
      path={travelling && latLngData.length > 0 ? { points: latLngData, ...wayLook } : undefined}
      onPinClick={hasOnClick && rawData && modifiedResponseRaw ? onPinClick : undefined}
      hasCard={hasCard}
      figuresOf={figuresOf}
    />
  );
}
