import { Component } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { type HubProps, readQuery, readQueryId } from "@/data/page-paths";
import { RunStatus, ThingCategoryId } from "@/data/records";
import { remember } from "@/data/remember";
import { RENEWAL } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import {
  AqiScale,
  fetchAqiHours,
  LiveAsking,
  LiveThings,
  type LiveList,
  type LiveThingsOptions,
} from "@/monitoring";
import { AirQualityStationList } from "./AirQualityStationList";
import { AirQualityStationMap } from "./AirQualityStationMap";
import { SelectedStation } from "./SelectedStation";
import { hasPollutants, stationsOf, type HoursByStation } from "./stations";
import "./air-quality.css";

const PATH = "/environment-monitoring/dashboard";

const options: LiveThingsOptions = {
  state: (_row, isFresh) => (isFresh ? RunStatus.running : RunStatus.notConnected),
  flushEvery: 60_000,
};

const halves = { map_view: "Map View", list_view: "List View" };
type Half = keyof typeof halves;

interface Props {
  page: PageProps & HubProps;
  live: LiveList;
}

interface State {
  /** The hub's address is not this page's to change: there the choice is kept here. */
  selectedInHub?: number;
  /** Which half a narrow window shows. */
  buttonSelect: Half;
}

const stationNamedIn = ({ location }: PageProps) => readQueryId(location.search, "thing_id");

function categoryOf({ page, live }: Props): number {
  if (page.dg_in_iot_mode) return Number(page.thing_type);
  const listed = live.digest.category_list_tree.map(({ key }) => Number(key.replace("0-", "")));
  // The platform may list categories of which the customer has nothing.
  const first = listed.find((id) => live.things.some(({ category }) => category === id)) ?? listed[0];
  return Number(readQuery(page.location.search)["thing_category"] ?? first);
}

class Stations extends Component<Props, State> {
  override state: State = {
    selectedInHub: stationNamedIn(this.props.page),
    buttonSelect: "map_view",
  };
  private readonly tabSelect = categoryOf(this.props);
  private readonly stations = remember(stationsOf);
  private stopListening = noop;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({ picked: () => this.selectedThing });
  }

  override componentWillUnmount() {
    this.stopListening();
  }

  private get selectedThing() {
    const { page } = this.props;
    return page.dg_in_iot_mode ? this.state.selectedInHub : stationNamedIn(page);
  }

  getAggrData = () => fetchAqiHours(this.props.page, this.props.live.digest.all_thing_ids);

  thingOnClick = (id?: number) => {
    const { page } = this.props;
    if (page.dg_in_iot_mode) this.setState({ selectedInHub: id });
    else if (id !== this.selectedThing) page.history.push(id ? `${PATH}?thing_id=${id}` : PATH);
  };

  panelClose = () => this.thingOnClick(undefined);

  buttonOnClick = (buttonSelect: Half) => this.setState({ buttonSelect });

  private readonly renderStations = ({ hasCome, data: hours, failure, renew }: Answer<HoursByStation>) => {
    const { page, live } = this.props;
    const { buttonSelect } = this.state;
    if (!hasCome && !failure) return <Loading show_logo={page.loading_logo} />;
    const stations = this.stations(live.things, live.rows, hours);
    const id = this.selectedThing;
    return (
      <div
        id="dashboard"
        className={classes("air-dashboard", buttonSelect, id !== undefined && "has-station")}
      >
        {failure && (
          <FailedNotice isLine message="The AQI could not be loaded." failure={failure} onRetry={renew} />
        )}
        <div className="air-halves">
          {(Object.keys(halves) as Half[]).map((half) => (
            <AntButton
              key={half}
              type={half === buttonSelect ? "primary" : "default"}
              aria-pressed={half === buttonSelect}
              onClick={() => this.buttonOnClick(half)}
            >
              {halves[half]}
            </AntButton>
          ))}
        </div>
        <div className="air-map klvr-card">
          <AirQualityStationMap stations={stations} selected={id} mapOnClick={this.thingOnClick} />
          {hasPollutants(live.digest.param_key_data) && <AqiScale />}
        </div>
        <AirQualityStationList
          stations={this.tabSelect === ThingCategoryId.environmentStation ? stations : undefined}
          isHidden={id !== undefined}
          moreDetailsClick={this.thingOnClick}
        />
        {id !== undefined && (
          <SelectedStation
            key={id}
            page={page}
            live={live}
            thing={findByThing(live.things, id)}
            row={findByThing(live.rows, id)}
            panelClose={this.panelClose}
          />
        )}
      </div>
    );
  };

  override render() {
    const { live } = this.props;
    if (live.digest.category_list_tree.length === 0)
      return <NoDataComponent text="No Thing Category Found" />;
    if (live.things.length === 0) return <NoDataComponent text="No Thing Found" />;
    return (
      <LiveAsking live={live} ask={this.getAggrData} every={RENEWAL}>
        {this.renderStations}
      </LiveAsking>
    );
  }
}

/** Air-quality stations by their index, on a map and in a list, and all about the chosen one. */
export const EnvironmentDashboard = (page: PageProps) => (
  <LiveThings page={page} options={options}>
    {(live) => <Stations page={page} live={live} />}
  </LiveThings>
);
