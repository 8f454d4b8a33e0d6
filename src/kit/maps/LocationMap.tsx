import type { ReactNode } from "react";
import AimOutlined from "@ant-design/icons/AimOutlined";
import { classes } from "@/kit/controls/classes";
import type { AskedView } from "./DrawnMap";
import type { Placed, Position } from "./geometry";
import { MapView, type MapViewProps } from "./MapView";
import { colourPin } from "./pictures";
import type { Place } from "./places";
import { PlaceSearch } from "./PlaceSearch";
import "./LocationMap.css";

interface Props extends AskedView, Pick<MapViewProps, "zoomAt" | "scrollsPage"> {
  /** The chosen place. */
  place?: Placed;
  /** What the search box asks for. */
  placeholder?: string;
  /** A press on the map, or the dragged pin. Without it the place is only shown. */
  onPick?: (position: Position) => void;
  /** The user asks for their own place. */
  onPickOwn: () => void;
  onFind: (place: Place) => void;
  /** More buttons beside the one for the user's own place. */
  children?: ReactNode;
}

const pin = colourPin("1F66B5");

/** A map to choose one place on: by pointing, by dragging, by name, or by being there. */
export function LocationMap({ place, placeholder = "Search Places", onPick, onFind, ...props }: Props) {
  return (
    <div className={classes("klvr-location-map", props.zoomAt && "has-zoom-above")}>
      <MapView
        pins={place && [{ ...place, id: "place", hoverText: "Chosen place", icon: pin }]}
        zoom={props.zoom}
        center={props.center}
        turn={props.turn}
        zoomAt={props.zoomAt}
        scrollsPage={props.scrollsPage}
        onClick={onPick}
        onPinDrop={onPick && ((_, position) => onPick(position))}
      />
      <PlaceSearch placeholder={placeholder} onFind={onFind} />
      <div className="klvr-location-buttons">
        <button type="button" aria-label="My location" title="My location" onClick={props.onPickOwn}>
          <AimOutlined />
        </button>
        {props.children}
      </div>
    </div>
  );
}
