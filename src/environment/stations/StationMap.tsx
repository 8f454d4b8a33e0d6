import { Component, createRef } from "react";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import { remember } from "@/data/remember";
import { MapView } from "@/kit/maps/MapView";
import { thingPin } from "@/kit/maps/pictures";
import { viewOf, type View } from "@/kit/maps/view";
import type { CityStation } from "./station-status";
import "./stations.css";

const withoutStations: View = { zoom: 12, center: { lat: 22.5726, lng: 88.3639 } };

interface Props {
  filtered_list: readonly CityStation[];
  /** The names of the kinds of stations, by id. */
  sub_category_object: Partial<Record<number, string>>;
  showIndex(): void;
}

interface State {
  view: View;
  /** Id of the highlighted station. */
  dash?: number;
}

export const createMapTooltip = ({ name, sub_category }: CityStation, kinds: Props["sub_category_object"]) =>
  `${name}\nType: ${kinds[sub_category] ?? "-"}`;

const pinsOf = (stations: readonly CityStation[], kinds: Props["sub_category_object"], dash?: number) =>
  stations.map((station) => ({
    id: station.id,
    lat: station.lat,
    lng: station.long,
    hoverText: createMapTooltip(station, kinds),
    icon: thingPin(
      "dot",
      station.status_code === 1 ? "running" : "notConnected",
      station.id === dash ? "badge" : "drop",
    ),
  }));

/** The flood, rain and pump stations of a city. Markers follow the list; the view moves when the holder says so. */
export class StationMap extends Component<Props, State> {
  override state: State = { view: withoutStations };
  private readonly place = createRef<HTMLDivElement>();
  private readonly pins = remember(pinsOf);

  override componentDidMount() {
    this.categorizeStations();
  }

  categorizeStations = (keepView = false) => {
    if (keepView) return this.forceUpdate();
    const { clientWidth = 0, clientHeight = 0 } = this.place.current ?? {};
    const places = this.props.filtered_list.map(({ lat, long }) => ({ lat, lng: long }));
    const fitted = places.length > 0 ? viewOf(places, clientWidth, clientHeight) : withoutStations;
    this.setState(({ view: { turn = 0 } }) => ({ view: { ...fitted, turn: turn + 1 } }));
  };

  dash = (id: number) => this.setState({ dash: id }, () => this.categorizeStations());

  handleClick = ({ id }: CityStation, isHighlighted: boolean) => {
    if (isHighlighted) this.setState({ dash: id });
  };

  setDash = () => this.setState({ dash: undefined });

  override render() {
    const { filtered_list, sub_category_object, showIndex } = this.props;
    const { view, dash } = this.state;
    return (
      <div id="mapView" className="station-map" ref={this.place}>
        <MapView pins={this.pins(filtered_list, sub_category_object, dash)} {...view} />
        <button
          type="button"
          className="klvr-button"
          title="Click to select additional layers"
          onClick={showIndex}
        >
          <InfoCircleOutlined aria-hidden /> Show Indices
        </button>
      </div>
    );
  }
}
