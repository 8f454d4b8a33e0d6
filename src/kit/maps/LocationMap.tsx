import type { ReactNode } from "react";
import AimOutlined from "@ant-design/icons/AimOutlined";
import { classes } from "@/kit/controls/classes";
import { AntMessage } from "@/kit/feedback/AntMessage";
import type { AskedView } from "./DrawnMap";
import type { Placed, Position } from "./geometry";
import { MapView, type MapViewProps } from "./MapView";
import { ownPosition } from "./own-position";
import { colourPin } from "./pictures";
import type { Place } from "./places";
import { PlaceSearch } from "./PlaceSearch";
import "./LocationMap.css";

interface Props extends AskedView, Pick<MapViewProps, "zoomAt"> {
  /** The chosen place. */
  place?: Placed;
  /** What the search box asks for. */
  placeholder?: string;
  /** A press on the map, the dragged pin, or the user's own place, which the map should go to. */
  onPick: (position: Position, isOwn: boolean) => void;
  onFind: (place: Place) => void;
  /** More buttons beside the one for the user's own place. */
  children?: ReactNode;
}

const pin = colourPin("1F66B5");

/** A map to choose one place on: by pointing, by dragging, by name, or by being there. */
export function LocationMap({ place, placeholder = "Search Places", onPick, onFind, ...props }: Props) {
  const pick = (position: Position) => onPick(position, false);
  const pickOwn = () =>
    ownPosition().then(
      (position) => onPick(position, true),
      () => AntMessage("error", "Unable to fetch your location"),
    );
  return (
    <div className={classes("klvr-location-map", props.zoomAt && "has-zoom-above")}>
      <MapView
        pins={place && [{ ...place, id: "place", hoverText: "Chosen place", icon: pin }]}
        zoom={props.zoom}
        center={props.center}
        turn={props.turn}
        zoomAt={props.zoomAt}
        onClick={pick}
        onPinDrop={(_, position) => pick(position)}
      />
      <PlaceSearch placeholder={placeholder} onFind={onFind} />
      <div className="klvr-location-buttons">
        <button type="button" aria-label="My location" title="My location" onClick={pickOwn}>
          <AimOutlined />
        </button>
        {props.children}
      </div>
    </div>
  );
}
