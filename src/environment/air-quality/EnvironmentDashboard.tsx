import { Component } from "react";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { type HubProps, readQuery, readQueryId } from "@/data/page-paths";
import { RunStatus, ThingCategoryId } from "@/data/records";
import { remember } from "@/data/remember";
import { type Failure, failureIn, newerOf, type Outcome, replyIn, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { RENEWAL, renewEvery } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { classes } from "@/kit/controls/classes";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { AqiScale, fetchAqiHours, LiveThings, type LiveList, type LiveThingsOptions } from "@/monitoring";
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
  /** The newest that came; absent while they are first asked for. */
  hourlyAggr?: Outcome<HoursByStation>;
  /** Of the last attempt, also where older hours stand. */
  aqiFailure?: Failure;
  /** Counts the connections that came back. */
  gaps: number;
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
    gaps: 0,
    selectedInHub: stationNamedIn(this.props.page),
    buttonSelect: "map_view",
  };
  private readonly tabSelect = categoryOf(this.props);
  private readonly requests = new RequestSlots();
  private readonly stations = remember(stationsOf);
  private stopListening?: () => void;
  private endRenewal?: () => void;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({
      picked: () => this.selectedThing,
      onCatchUp: this.catchUp,
    });
    this.endRenewal = renewEvery(RENEWAL, this.getAggrData);
    void this.getAggrData();
  }

  override componentWillUnmount() {
    this.endRenewal?.();
    this.stopListening?.();
    this.requests.close();
  }

  private get selectedThing() {
    const { page } = this.props;
    return page.dg_in_iot_mode ? this.state.selectedInHub : stationNamedIn(page);
  }

  getAggrData = async () => {
    const isCurrent = this.requests.claim("hours");
    const { page, live } = this.props;
    const outcome = await settled(fetchAqiHours(page, live.digest.all_thing_ids));
    if (!isCurrent()) return;
    const aqiFailure = failureIn(outcome);
    this.setState(({ hourlyAggr }) => ({ hourlyAggr: newerOf(hourlyAggr, outcome), aqiFailure }));
    return outcome;
  };

  private readonly catchUp = () => {
    this.setState(({ gaps }) => ({ gaps: gaps + 1 }));
    return this.getAggrData();
  };

  thingOnClick = (id?: number) => {
    const { page } = this.props;
    if (page.dg_in_iot_mode) this.setState({ selectedInHub: id });
    else if (id !== this.selectedThing) page.history.push(id ? `${PATH}?thing_id=${id}` : PATH);
  };

  panelClose = () => this.thingOnClick(undefined);

  buttonOnClick = (buttonSelect: Half) => this.setState({ buttonSelect });

  override render() {
    const { page, live } = this.props;
    const { hourlyAggr, aqiFailure, gaps, buttonSelect } = this.state;
    if (live.digest.category_list_tree.length === 0)
      return <NoDataComponent text="No Thing Category Found" />;
    if (live.things.length === 0) return <NoDataComponent text="No Thing Found" />;
    if (!hourlyAggr) return <Loading show_logo={page.loading_logo} />;

    const hours = replyIn(hourlyAggr);
    const stations = this.stations(live.things, live.rows, hours);
    const id = this.selectedThing;
    return (
      <div
        id="dashboard"
        className={classes("air-dashboard", buttonSelect, id !== undefined && "has-station")}
      >
        {aqiFailure && (
          <FailedNotice
            isLine
            message="The AQI could not be loaded."
            failure={aqiFailure}
            onRetry={this.getAggrData}
            onReturn={this.getAggrData}
          />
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
            gaps={gaps}
            panelClose={this.panelClose}
          />
        )}
      </div>
    );
  }
}

/** Air-quality stations by their index, on a map and in a list, and all about the chosen one. */
export const EnvironmentDashboard = (page: PageProps) => (
  <LiveThings page={page} options={options}>
    {(live) => <Stations page={page} live={live} />}
  </LiveThings>
);
