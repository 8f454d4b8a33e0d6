import { Component, createRef, type ReactNode } from "react";
import { isTouchScreen } from "@/kit/controls/touch";
import { type AskedView, DrawnMap, type MapPath } from "./DrawnMap";
import type { Position } from "./geometry";
import { MapCard } from "./MapCard";
import type { MapPin } from "./PinGroups";
import "./MapView.css";

/** What a page may do with a drawn map. */
export type LoadedMap = Pick<DrawnMap, "panBy">;

export interface MapViewProps extends AskedView {
  pins?: readonly MapPin[];
  /** Pins that crowd are drawn as one group unless it is false. */
  isGrouped?: boolean;
  path?: MapPath;
  /** Where the zoom buttons stand; at the bottom right without. */
  zoomAt?: "topright";
  /** On a touch screen one finger scrolls the page, also from a pin, and two move the map. */
  scrollsPage?: boolean;
  /** Information beside a place. */
  card?: { at: Position; content: ReactNode };
  onLoad?: (map: LoadedMap) => void;
  onClick?: (position: Position) => void;
  onPinClick?: (pin: MapPin) => void;
  onPinEnter?: (pin: MapPin) => void;
  onPinLeave?: (pin: MapPin) => void;
  /** With it, pins can be dragged wherever the map can. */
  onPinDrop?: (pin: MapPin, position: Position) => void;
}

interface State {
  map?: DrawnMap;
}

const none: readonly MapPin[] = [];

/** The map that all others are made of: pins, one path and one card. It fills its place. */
export class MapView extends Component<MapViewProps, State> {
  override state: State = {};
  private readonly place = createRef<HTMLElement>();
  private readonly canDrag = !(isTouchScreen && this.props.scrollsPage);
  private map?: DrawnMap;

  override componentDidMount() {
    const { pins = none, path, zoomAt, onLoad } = this.props;
    const map = new DrawnMap(
      this.place.current!,
      pins,
      {
        onMapClick: (position) => this.props.onClick?.(position),
        onPinClick: (pin) => this.props.onPinClick?.(pin),
        onPinEnter: (pin) => this.props.onPinEnter?.(pin),
        onPinLeave: (pin) => this.props.onPinLeave?.(pin),
        onPinDrop: (pin, position) => this.props.onPinDrop?.(pin, position),
      },
      this.canDrag,
      zoomAt,
    );
    this.map = map;
    map.show(this.props);
    map.showPath(path);
    this.showPins();
    this.setState({ map });
    // A page may keep the map for longer than it is shown.
    onLoad?.({ panBy: (x, y) => this.map?.panBy(x, y) });
  }

  override componentDidUpdate({ path }: MapViewProps) {
    this.showPins();
    if (path?.points !== this.props.path?.points) this.map?.showPath(this.props.path);
    this.map?.show(this.props);
  }

  override componentWillUnmount() {
    this.map?.remove();
    this.map = undefined;
  }

  private showPins() {
    const { pins = none, isGrouped = true, onPinClick, onPinEnter, onPinDrop } = this.props;
    this.map?.markers.show(pins, {
      isGrouped,
      isInteractive: Boolean(onPinClick ?? onPinEnter ?? onPinDrop),
      isDraggable: this.canDrag && Boolean(onPinDrop),
    });
  }

  override render() {
    const { card } = this.props;
    const { map } = this.state;
    return (
      <div className="klvr-map">
        <section id="map_id" className="map-container-class" aria-label="Map" ref={this.place} />
        {card && map && (
          <MapCard map={map} at={card.at}>
            {card.content}
          </MapCard>
        )}
      </div>
    );
  }
}
