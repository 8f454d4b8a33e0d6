import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { RequestSlots } from "@/data/requests/slots";
import { outcomeOf, type Failure } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { SearchInput } from "@/kit/controls/SearchInput";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { fuelLevelsOf, levelsFound, type FuelLevelEntry } from "./levels";

interface Props extends Pick<PageProps, "client_id" | "application_id"> {
  /** The machine whose order page is being asked for. */
  asked?: number;
  openTankoraModal(thing_id: number): void;
}

interface State {
  levels?: FuelLevelEntry[];
  failure?: Failure;
  search: string;
  low_fuel_level_only: boolean;
}

/** The customer's machines by what is left in their tanks. */
export class FuelOrderThingChooser extends Component<Props, State> {
  override state: State = { search: "", low_fuel_level_only: false };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getThingList();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  getThingList = async () => {
    const isCurrent = this.requests.claim("things");
    const { client_id, application_id } = this.props;
    this.setState({ failure: undefined });
    const outcome = await outcomeOf(getClientThingsList({ client_id, application_id }));
    if (!isCurrent()) return;
    if (outcome.kind === "done") this.setState({ levels: fuelLevelsOf(outcome.reply.things ?? []) });
    else this.setState({ failure: outcome });
  };

  onAntSwitchChange = (low_fuel_level_only: boolean) => this.setState({ low_fuel_level_only });
  onSearch = (search: string) => this.setState({ search });

  private renderList() {
    const { levels, failure, search, low_fuel_level_only } = this.state;
    const { asked, openTankoraModal } = this.props;
    if (failure) return <LoadFailure failure={failure} onRetry={this.getThingList} />;
    if (!levels) return <SkeletonRows count={4} rows={1} />;
    const found = levelsFound(levels, search, low_fuel_level_only);
    if (found.length === 0) return <p className="fuel-order-empty">No results!</p>;
    return (
      <ul>
        {found.map(({ id, name, text }) => (
          <li key={id}>
            <div>
              <strong title={name}>{name}</strong>
              <span>FUEL level: {text}</span>
            </div>
            <AntButton
              loading={id === asked}
              disabled={asked !== undefined}
              onClick={() => openTankoraModal(id)}
            >
              Order fuel
            </AntButton>
          </li>
        ))}
      </ul>
    );
  }

  override render() {
    const { search, low_fuel_level_only } = this.state;
    return (
      <div className="fuel-order-chooser">
        <div className="fuel-order-low">
          <span id="fuel_order_low">View DG with low fuel level</span>
          <AntSwitch
            aria-labelledby="fuel_order_low"
            checked={low_fuel_level_only}
            onChange={this.onAntSwitchChange}
          />
        </div>
        <SearchInput placeholder="Search Thing" value={search} onSearch={this.onSearch} />
        {this.renderList()}
      </div>
    );
  }
}
