import { Component, useEffect, useState } from "react";
import { debounce, noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { isPellmoraVendor } from "@/data/categories";
import { updateUserPreferences } from "@/data/endpoints/session";
import { getPagePath, type HubProps } from "@/data/page-paths";
import { keepEqual, remember } from "@/data/remember";
import { isDesk } from "@/data/screen";
import { groupThingsByStatus } from "@/data/things";
import { RENEWAL } from "@/data/time";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { ThingStatusCounts } from "@/kit/figures/ThingStatusCounts";
import { filterPiecesOf, readFilter } from "@/kit/filters/address";
import { genericThings } from "../../live-things/generic-things";
import { LiveAsking } from "../../live-things/LiveAsking";
import { LiveThings } from "../../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../../live-things/options";
import { passes, type Asset } from "../../pieces/assets/assets";
import { listingOf, readPanelFilters, type PanelViewFilters } from "../../pieces/assets/filters";
import { fetchHourlyAqi } from "../../pieces/assets/hourly-aqi";
import { StatusDot } from "../../pieces/StatusDot";
import { ownerOf } from "../address";
import { runningFirst } from "../map-things";
import { MapPage } from "../MapPage";
import { MapThingList } from "../MapThingList";
import type { ListSlot, MapSlot } from "../options";
import { PinMap } from "../PinMap";
import { AssetRow } from "./AssetRow";
import { ClusterSwitch } from "./ClusterSwitch";
import { MapThingFilter } from "./MapThingFilter";
import { pickOptions } from "./pick-options";
import { aqiLegend, assetsOf, iconOf, isMoving, legendOf, type HourlyAqi } from "./things";
import "./generic-map.css";

interface Props {
  page: PageProps;
  live: LiveList;
}

interface State {
  cluster_view: boolean;
  /** The search that the pins follow: the list's, once the typing pauses. */
  mapSearch: string;
}

const A_MINUTE = 60_000;
const TYPING_PAUSE = 350;

const searchOf = ({ location }: PageProps) => readFilter(location.search, "search") ?? "";

const choicePiecesOf = (search: string) =>
  filterPiecesOf(search).filter((piece) => !piece.startsWith("search:"));

type Choice = [
  site: PanelViewFilters["site"],
  category: PanelViewFilters["category"],
  on_off_status: string,
  search: string,
];

/** Also one that no thing has: it shows nothing, and there is no state to choose. */
const categoryOf = (search: string) => Number(readFilter(search, "category")) || "all";

const narrowed = (assets: readonly Asset[], ...[site, category, on_off_status, search]: Choice) =>
  assets.filter(passes({ site, category, on_off_status, search }));

const dotLegend = (
  <p className="map-dot-legend" aria-hidden>
    <StatusDot status="1" /> Running/Online <StatusDot status="0" /> Stopped <StatusDot status="2" /> Offline
  </p>
);

class GenericMap extends Component<Props, State> {
  override state: State = {
    cluster_view: Boolean(
      this.props.page.currentUserPreferences?.map_cluster_view ??
      this.props.page.user_preferences.map_cluster_view,
    ),
    mapSearch: searchOf(this.props.page),
  };
  private readonly assetsOf = remember(assetsOf);
  private readonly inListOrder = remember(runningFirst<Asset>);
  private readonly listed = remember(narrowed);
  private readonly mapped = remember(narrowed);
  private readonly countsOf = remember(groupThingsByStatus<Asset>);
  private readonly listingOf = remember(listingOf);
  private readonly readFilters = remember(readPanelFilters);
  /** The same record, also where there is no station, spares the pins their drawing. */
  private readonly sameAqi = keepEqual<HourlyAqi>();
  private readonly pinsOf = remember(
    (vendor_id: number | undefined, hourlyAqi: HourlyAqi) => (asset: Asset) => ({
      icon: iconOf(asset, vendor_id, hourlyAqi),
      isRunning: isMoving(asset),
    }),
  );
  private readonly followSearch = debounce(
    () => this.setState({ mapSearch: searchOf(this.props.page) }),
    TYPING_PAUSE,
  );

  /** The options come from a walk over all things, which a typed letter doesn't need. */
  private readonly choicesOf = (search: string): PanelViewFilters => {
    const choices = this.readFilters(
      `?filter=${choicePiecesOf(search)}`,
      this.listingOf(this.props.live.totalData),
    );
    return choices.category === categoryOf(search) ? choices : { ...choices, onOffStatus: [] };
  };

  override componentDidUpdate(previous: Props) {
    if (searchOf(this.props.page) !== searchOf(previous.page)) this.followSearch();
  }

  override componentWillUnmount() {
    this.followSearch.cancel();
  }

  private readonly aqiHourlyData = async () => {
    const { page, live } = this.props;
    const { client_id, application_id, vendor_id } = page;
    return this.sameAqi(await fetchHourlyAqi({ client_id, application_id }, live.things, vendor_id));
  };

  /** The choice holds for this visit even if the platform doesn't keep it. */
  private readonly clusterChange = (map_cluster_view: boolean) => {
    const { user_id, client_id, application_id, ownPlace, ...page }: PageProps & HubProps = this.props.page;
    this.setState({ cluster_view: map_cluster_view });
    page.updateCurrentUserPreference?.({ ...page.currentUserPreferences, map_cluster_view });
    const ids = { user_id: user_id!, client_id, application_id, ...ownPlace };
    updateUserPreferences(ids, { map_cluster_view }).catch(noop);
  };

  private drawMap(slot: MapSlot<Asset>, states: string[], hourlyAqi: HourlyAqi) {
    const { vendor_id } = slot.page;
    return (
      <PinMap
        {...slot}
        pinOf={this.pinsOf(vendor_id, hourlyAqi)}
        legends={isPellmoraVendor(vendor_id) ? [...aqiLegend, ...legendOf(states)] : legendOf(states)}
        isGrouped={this.state.cluster_view}
      />
    );
  }

  private drawList({ page, live, onPick }: ListSlot<Asset>, listed: Asset[], aqi: Answer<HourlyAqi>) {
    const { application_id, vendor_id } = page;
    const shared = {
      application_id,
      vendor_id,
      socket: live.socket,
      getRemoteAccess: page.getRemoteAccess(),
      getRemoteLockAccess: Boolean(page.getRemoteLockAccess?.()),
      onPick,
    };
    const top = (
      <>
        <MapThingFilter page={page} choicesOf={this.choicesOf} />
        {dotLegend}
        {aqi.failure && (
          <FailedNotice message="The AQI could not be loaded." failure={aqi.failure} onRetry={aqi.renew} />
        )}
      </>
    );
    return (
      <MapThingList things={listed} top={top}>
        {(asset) => (
          <AssetRow
            {...shared}
            asset={asset}
            client_id={ownerOf(page, asset.thing)}
            aqi={aqi.data?.[asset.thing.id]}
          />
        )}
      </MapThingList>
    );
  }

  /** An index that can't be had stays as it was: "NA" at first. */
  private readonly drawPage = (aqi: Answer<HourlyAqi>) => {
    const { page, live } = this.props;
    const { cluster_view, mapSearch } = this.state;
    const { site, on_off_status, onOffStatus } = this.choicesOf(page.location.search);
    const category = categoryOf(page.location.search);
    const assets = this.assetsOf(live.things, live.totalData.things_categories, live.rows);
    const listed = this.listed(this.inListOrder(assets), site, category, on_off_status, searchOf(page));
    const states = onOffStatus.map(({ value }) => String(value));
    return (
      <MapPage
        id="generic_map_view_page"
        page={page}
        live={live}
        options={pickOptions}
        shown={this.mapped(assets, site, category, on_off_status, mapSearch)}
        filter={[...choicePiecesOf(page.location.search), mapSearch].join()}
        find={(id) => assets.find(({ thing }) => thing.id === id)}
        renderBar={() => (
          <div className="generic-map-bar">
            <ThingStatusCounts data={this.countsOf(listed)} status_options={states} />
            <ClusterSwitch isOn={cluster_view} onChange={this.clusterChange} />
          </div>
        )}
        renderMap={(slot) => this.drawMap(slot, states, aqi.data ?? this.sameAqi({}))}
        renderList={(slot) => this.drawList(slot, listed, aqi)}
      />
    );
  };

  override render() {
    return (
      <LiveAsking live={this.props.live} ask={this.aqiHourlyData} every={RENEWAL}>
        {this.drawPage}
      </LiveAsking>
    );
  }
}

const options: LiveThingsOptions = {
  ...genericThings,
  hasPartnerList: true,
  hubView: "map-view",
  // On a phone this is the only list of things that there is.
  keep: (thing, { things_categories }) =>
    !isDesk() || things_categories?.find(({ id }) => id === thing.category)?.pages?.map !== false,
  events: true,
  followsOfflineEvents: true,
  flushEvery: A_MINUTE,
};

/** All things of a customer on one map, whatever their kind. */
export function GenericMapView(page: PageProps) {
  const { history, location, dg_in_iot_mode } = page;
  const path = getPagePath(page, "map-view", true);
  const isNamed = Boolean(dg_in_iot_mode) || location.pathname === path;
  // The search writes this path. If that were a new one, what is typed until it is drawn would be lost.
  const [hasBegun, setHasBegun] = useState(isNamed);
  if (isNamed && !hasBegun) setHasBegun(true);
  useEffect(() => {
    if (!isNamed) history.name(path + location.search);
  });
  return (
    <LiveThings page={page} options={options}>
      {(live) =>
        hasBegun ? <GenericMap page={page} live={live} /> : <Loading show_logo={page.loading_logo} />
      }
    </LiveThings>
  );
}
