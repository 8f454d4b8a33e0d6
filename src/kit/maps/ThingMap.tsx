import { Component, type ReactNode } from "react";
import { PartGuard } from "@/kit/feedback/PartGuard";
import type { MapPath } from "./DrawnMap";
import { type Placed, type Position, positionOf } from "./geometry";
import { type LegendEntry, MapLegend } from "./MapLegend";
import { type LoadedMap, MapView, type MapViewProps } from "./MapView";
import type { MapPin } from "./PinGroups";
import { type CardFigure, ThingCard } from "./ThingCard";
import "./ThingMap.css";

/** A thing's marker as pages describe it. */
export interface ThingPointer extends MapPin {
  /** The rating behind the name, such as "(125 KVA)"; may be empty. */
  kva?: string;
}

/** What all maps of things take from their pages. */
export interface ThingMapProps<Pointer extends ThingPointer> extends Pick<MapViewProps, "scrollsPage"> {
  mapPointers?: readonly Pointer[];
  legends?: readonly LegendEntry[];
  className?: string;
  zoomLevel?: number;
  centerValue?: Placed;
  /** Counts the times that the page asked for a view anew. */
  viewTurn?: number;
  /** Pins that crowd are drawn as one group unless it is false. */
  isGrouped?: boolean;
  onGoogleApiLoaded?: (map: LoadedMap) => void;
  reverseGeocode?: (position: Position) => Promise<string>;
}

/** How the way of a thing is drawn. */
export const wayLook = { colour: "#8EAFE7", width: 6 };

interface Props<Pointer extends ThingPointer> extends ThingMapProps<Pointer> {
  id?: string;
  path?: MapPath;
  onPinClick?: (pointer: Pointer) => void;
  /** Whether a thing tells more while the pointer rests on it. */
  hasCard?: (pointer: Pointer) => boolean;
  figuresOf?: (pointer: Pointer) => CardFigure[];
}

interface State {
  hovered?: ThingPointer["id"];
  address?: string;
}

/** Things on a map with their legend, and with a card for the one under the pointer. */
export class ThingMap<Pointer extends ThingPointer> extends Component<Props<Pointer>, State> {
  override state: State = {};
  /** What the pointer rests on: an address may arrive when it has gone on. */
  private visited?: { id: ThingPointer["id"] };

  override componentWillUnmount() {
    this.visited = undefined;
  }

  private onEnter = async (pin: MapPin) => {
    const position = positionOf(pin);
    if (!position || !this.props.hasCard?.(pin as Pointer)) return;
    const visited = (this.visited = { id: pin.id });
    try {
      const address = await this.props.reverseGeocode?.(position);
      if (visited === this.visited) this.setState({ hovered: pin.id, address });
    } catch {
      // Without an address there is no card.
    }
  };

  private onLeave = ({ id }: MapPin) => {
    if (id === this.visited?.id) this.close();
  };

  private close = () => {
    this.visited = undefined;
    this.setState({ hovered: undefined });
  };

  private card(): { at: Position; content: ReactNode } | undefined {
    const { mapPointers, hasCard, figuresOf } = this.props;
    const { hovered, address } = this.state;
    if (hovered === undefined) return undefined;
    // Read anew: a live thing goes on under the pointer.
    const pointer = mapPointers?.find(({ id }) => id === hovered);
    const at = pointer && positionOf(pointer);
    if (!at || !hasCard?.(pointer)) return undefined;
    const figures = figuresOf?.(pointer);
    return {
      at,
      content: (
        <ThingCard pointer={pointer} at={at} address={address} figures={figures} onClose={this.close} />
      ),
    };
  }

  override render() {
    const { id, mapPointers, legends, className, onPinClick, hasCard } = this.props;
    return (
      <div id={id} className="klvr-thing-map">
        <PartGuard name="The map">
          <MapView
            pins={mapPointers}
            isGrouped={this.props.isGrouped}
            scrollsPage={this.props.scrollsPage}
            path={this.props.path}
            zoom={this.props.zoomLevel}
            center={this.props.centerValue}
            turn={this.props.viewTurn}
            card={this.card()}
            onLoad={this.props.onGoogleApiLoaded}
            onPinClick={onPinClick && ((pin) => onPinClick(pin as Pointer))}
            onPinEnter={hasCard && this.onEnter}
            onPinLeave={hasCard && this.onLeave}
          />
        </PartGuard>
        <MapLegend legends={legends} className={className} />
      </div>
    );
  }
}
