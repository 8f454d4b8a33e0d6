import { Component } from "react";
import type { PageProps } from "@/data/access";
import { processThingsList, type ThingsDigest } from "@/data/digest";
import { getClientThingsList } from "@/data/endpoints/things";
import {
  fetchMissionList,
  findByThing,
  getfaultApi,
  LiveFeed,
  markNotConnected,
  realTimeDrawerFunc,
  updateEntityDetails,
  urgentOf,
  type LatestRow,
} from "@/data/live";
import { getMaintenanceDueText, getMaintenanceServiceAlerts } from "@/data/maintenance";
import { filterDgInIotThingsByProps } from "@/data/page-paths";
import {
  RunStatus,
  ThingCategoryId,
  type DetailsUpdate,
  type LatestDataRecord,
  type Thing,
  type ThingsListResponse,
} from "@/data/records";
import { remember } from "@/data/remember";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { AntDivider } from "@/kit/controls/AntDivider";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Loading } from "@/kit/feedback/Loading";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { CardGrid } from "@/kit/lists/CardGrid";
import { OnSight, type Answers } from "../on-sight";
import { arrangeMachines, byName, isNamed, type Machine } from "./arrange";
import { MachineCard, type MachineHistory } from "./MachineCard";
import type { PanelViewOptions } from "./options";
import { PanelHeader } from "./PanelHeader";
import "./machine-panels.css";

interface Props {
  page: PageProps;
  options: PanelViewOptions;
}

interface State {
  failure?: string;
  totalData?: ThingsListResponse;
  digest?: ThingsDigest;
  rows: LatestRow[];
  histories: Answers<MachineHistory>;
  services?: Awaited<ReturnType<typeof getMaintenanceServiceAlerts>>;
  search: string;
  selectedOption: string[];
}

const CARD_HEIGHT = 520;

const sorted = (things: readonly Thing[] = []) => [...things].sort(byName);

/** A customer's machines as cards beside each other, all live. What differs between customers stands in the options. */
export class MachinePanels extends Component<Props, State> {
  private live = new LiveFeed();
  private sight?: OnSight<MachineHistory>;
  private readonly sorted = remember(sorted);

  override state: State = { rows: [], histories: {}, search: "", selectedOption: [] };

  override componentDidMount() {
    void this.open();
  }

  override componentWillUnmount() {
    this.live.close();
  }

  private get ids() {
    const { client_id, application_id } = this.props.page;
    return { client_id, application_id };
  }

  private readonly open = async () => {
    const live = (this.live = new LiveFeed(this.changeToOffline));
    const { page, options } = this.props;
    const { hasCard = () => true, prepare = (thing) => thing, flushEvery } = options;
    this.sight = new OnSight<MachineHistory>(live, this.questions, (histories) =>
      this.setState({ histories }),
    );
    this.setState({ failure: undefined, histories: {} });
    const reply = await getClientThingsList(this.ids).catch(() => ({ message: UNABLE_TO_LOAD }));
    if (live.isClosed) return;
    if (!("things" in reply)) return this.setState({ failure: reply.message || UNABLE_TO_LOAD });

    const listed = filterDgInIotThingsByProps(reply, page);
    const totalData = { ...listed, things: listed.things?.filter(hasCard).map(prepare) };
    const digest = processThingsList(totalData);
    const rows = live.offlineTimeOutFunction(undefined, digest.latest_parameter_data, digest);
    this.setState({ totalData, digest, rows });

    const ids = digest.all_thing_ids;
    live.open({
      subscriptions: () => ({ raw: ids, details: ids }),
      onData: ({ raw_data }) =>
        this.realtimeData(flushEvery ? urgentOf(raw_data, this.state.rows, totalData.things) : raw_data),
      ...(flushEvery && { flushEvery, onFlush: ({ raw_data }) => this.realtimeData(raw_data) }),
      onDetails: this.handleDetails,
      catchUp: () => getClientThingsList(this.ids),
    });
    if (!options.hasUpkeep) return;
    const services = await getMaintenanceServiceAlerts(page.client_id).catch(() => undefined);
    if (!live.isClosed) this.setState({ services });
  };

  changeToOffline = (thing_ids: number[]) =>
    this.setState((state) => ({ rows: markNotConnected(state.rows, thing_ids) }));

  realtimeData(messages: readonly LatestDataRecord[]) {
    const { rows, digest, totalData } = this.state;
    if (!digest || messages.length === 0) return;
    realTimeDrawerFunc(rows, messages, totalData?.things, { mode: "merge", fuel: this.props.options.fuel });
    this.setState({ rows: this.live.offlineTimeOutFunction(messages, rows, digest) });
  }

  private readonly handleDetails = (update: DetailsUpdate) =>
    this.setState(({ totalData }) => ({ totalData: updateEntityDetails(totalData, update) }));

  private readonly questions = (thing_id: number, known?: MachineHistory): Promise<MachineHistory>[] => {
    const runs = fetchMissionList(this.ids, thing_id).then(
      (missions) => ({ missions, hasFailed: false }),
      () => ({ missions: known?.missions ?? [], hasFailed: true }),
    );
    if (!this.props.options.hasUpkeep) return [runs];
    const faults = getfaultApi(this.ids, thing_id).catch(() => undefined);
    return [runs, faults.then((newest) => ({ faults: newest ?? known?.faults ?? "failed" }))];
  };

  onSearch = (search: string) => this.setState({ search });
  onFilterChange = (keys: (string | number)[]) => this.setState({ selectedOption: keys.map(String) });

  /** Fuel tanks only are connected or not. */
  private statusOf(thing: Thing): string {
    const status = findByThing(this.state.rows, thing.id)?.OnOffStatus ?? "";
    const isTank = thing.category === ThingCategoryId.fuelTank;
    return isTank && status !== RunStatus.notConnected ? RunStatus.running : status;
  }

  private readonly card = ({ thing, status }: Machine) => {
    const { rows, digest, histories, services, search } = this.state;
    const row = findByThing(rows, thing.id);
    return (
      row &&
      digest &&
      this.sight && (
        <MachineCard
          page={this.props.page}
          options={this.props.options}
          thing={thing}
          row={row}
          values={row.data}
          time={row.time}
          status={status}
          digest={digest}
          history={histories[thing.id]}
          maintenance={getMaintenanceDueText(services, thing.id)}
          socket={this.live.socket}
          isFound={search !== "" && isNamed(thing, search)}
          onSight={this.sight.ask}
        />
      )
    );
  };

  override render() {
    const { failure, totalData, digest, search, selectedOption } = this.state;
    const { page, options } = this.props;
    if (failure) return <FailedNotice message={failure} onRetry={this.open} />;
    if (!digest) return <Loading show_logo={page.loading_logo} />;
    const machines = this.sorted(totalData?.things).map((thing) => ({ thing, status: this.statusOf(thing) }));
    if (machines.length === 0) return <NoDataComponent page_name="thing" text="No Thing Found" />;

    const { found, others } = arrangeMachines(machines, search, selectedOption);
    return (
      <div id="panel_view" className="machine-panels">
        <PanelHeader
          runningThing={machines.filter(({ status }) => status === RunStatus.running).length}
          totalThing={machines.length}
          states={options.states}
          search={search}
          onSearch={this.onSearch}
          selectedOption={selectedOption}
          onFilterChange={this.onFilterChange}
        />
        <CardGrid
          label="Machines"
          items={[...found, ...others]}
          keyOf={({ thing }) => thing.id}
          cardHeight={CARD_HEIGHT}
          divider={
            others.length > 0
              ? {
                  after: found.length,
                  content: (
                    <>
                      {found.length === 0 && <p className="panels-empty">No Data Found</p>}
                      <AntDivider />
                    </>
                  ),
                }
              : undefined
          }
        >
          {this.card}
        </CardGrid>
      </div>
    );
  }
}
