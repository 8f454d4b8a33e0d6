import { Component } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import {
  getMaintenanceDueText,
  getMaintenanceServiceAlerts,
  type MaintenanceOrders,
} from "@/data/maintenance";
import { byName, RunStatus, type Thing } from "@/data/records";
import { remember } from "@/data/remember";
import { failureIn, newerOf } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { matches } from "@/data/searching";
import type { CaughtUp } from "@/data/socket";
import { RENEWAL, renewEvery } from "@/data/time";
import { AntDivider } from "@/kit/controls/AntDivider";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { CardGrid } from "@/kit/lists/CardGrid";
import { LiveThings } from "../../../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../../../live-things/options";
import { machineWord } from "../../../pieces/machines/machine-word";
import { stateOf } from "../../../pieces/machines/states";
import type { MachineHistory } from "../../../pieces/panel-card/panel-record";
import { OnSight, type Answers } from "../on-sight";
import { arrangeMachines, type Machine } from "./arrange";
import { askHistory } from "./history";
import { MachineCard } from "./MachineCard";
import type { PanelViewOptions } from "./options";
import { PanelHeader } from "./PanelHeader";
import "./machine-panels.css";

interface Props {
  page: PageProps;
  options: PanelViewOptions;
}

interface State {
  histories: Answers<MachineHistory>;
  workOrders?: MaintenanceOrders;
  /** Counts the connections that came back. */
  gaps: number;
  search: string;
  selectedOption: string[];
}

const CARD_HEIGHT = 520;

const sorted = (things: readonly Thing[]) => [...things].sort(byName);

const thingsOptionsOf = ({ hasCard, prepare, flushEvery, fuel }: PanelViewOptions): LiveThingsOptions => ({
  prepare: prepare && ((reply) => ({ ...reply, things: reply.things?.map(prepare) })),
  keep: hasCard,
  statusOf: (row, thing) => stateOf(row, thing, "timed", []),
  merge: { mode: "merge", fuel },
  // They tell of fuel that was filled.
  events: true,
  flushEvery,
});

class Panels extends Component<Props & { live: LiveList }, State> {
  private readonly requests = new RequestSlots();
  private stopListening = noop;
  private endRenewal = noop;
  private readonly sorted = remember(sorted);

  override state: State = { histories: {}, gaps: 0, search: "", selectedOption: [] };

  override componentDidMount() {
    this.stopListening = this.props.live.listen({ onCatchUp: this.catchUp });
    this.endRenewal = renewEvery(RENEWAL, () => void this.loadWorkOrders());
    void this.loadWorkOrders();
  }

  override componentWillUnmount() {
    this.stopListening();
    this.endRenewal();
    this.requests.close();
  }

  private get ids() {
    const { client_id, application_id } = this.props.page;
    return { client_id, application_id };
  }

  /** When it fails, so have the cards' own questions, as a rule: each new attempt asks these anew, too. */
  private readonly catchUp = () => {
    this.setState(({ gaps }) => ({ gaps: gaps + 1 }));
    return this.loadWorkOrders();
  };

  private async loadWorkOrders(): Promise<CaughtUp> {
    if (!this.props.options.hasUpkeep) return;
    const isCurrent = this.requests.claim("workOrders");
    const news = await getMaintenanceServiceAlerts(this.props.page.client_id);
    if (!isCurrent()) return;
    this.setState(({ workOrders }) => ({ workOrders: newerOf(workOrders, news) }));
    return news;
  }

  private readonly retry = (thing_id: number) => {
    if (failureIn(this.state.workOrders)) void this.loadWorkOrders();
    this.sight.askAgain(thing_id);
  };

  private readonly questions = (thing_id: number, known?: MachineHistory) =>
    askHistory(this.ids, thing_id, known, this.props.options.hasUpkeep);

  private readonly sight = new OnSight<MachineHistory>(this.questions, (histories) =>
    this.setState({ histories }),
  );

  onSearch = (search: string) => this.setState({ search });
  onFilterChange = (keys: (string | number)[]) => this.setState({ selectedOption: keys.map(String) });

  private statusOf(thing: Thing): string {
    const { rows, statusOf } = this.props.live;
    const row = findByThing(rows, thing.id);
    return row ? statusOf(row) : "";
  }

  private readonly card = ({ thing, status }: Machine) => {
    const { histories, workOrders, gaps, search } = this.state;
    const { rows, digest, socket } = this.props.live;
    const row = findByThing(rows, thing.id);
    return (
      row && (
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
          maintenance={getMaintenanceDueText(workOrders, thing.id)}
          socket={socket}
          isFound={search.trim() !== "" && matches(thing.name, search)}
          gaps={gaps}
          onSight={this.sight.ask}
          onRetry={this.retry}
          failure={failureIn(workOrders)}
        />
      )
    );
  };

  override render() {
    const { search, selectedOption } = this.state;
    const { live, options } = this.props;
    const machines = this.sorted(live.things).map((thing) => ({ thing, status: this.statusOf(thing) }));
    if (machines.length === 0) return <NoDataComponent page_name="thing" text="No Thing Found" />;

    const { found, others } = arrangeMachines(machines, search, selectedOption);
    return (
      <div id="panel_view" className="machine-panels">
        <PanelHeader
          word={machineWord(live.things)}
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

/** A customer's machines as cards beside each other, all live. What differs between customers stands in the options. */
export const MachinePanels = (props: Props) => (
  <LiveThings page={props.page} options={thingsOptionsOf(props.options)}>
    {(live) => <Panels {...props} live={live} />}
  </LiveThings>
);
