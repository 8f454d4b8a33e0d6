import { Component } from "react";
import type { PageProps } from "@/data/access";
import { getClientThingsList } from "@/data/endpoints/things";
import { replyOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { SearchInput } from "@/kit/controls/SearchInput";
import { Asked } from "@/kit/feedback/Asked";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { fuelLevelsOf, levelsFound, type FuelLevelEntry } from "./levels";

interface Props extends Pick<PageProps, "client_id" | "application_id"> {
  /** The machine whose order page is being asked for. */
  asked?: number;
  openTankoraModal(thing_id: number): void;
}

interface State {
  search: string;
  low_fuel_level_only: boolean;
}

/** The customer's machines by what is left in their tanks. */
export class FuelOrderThingChooser extends Component<Props, State> {
  override state: State = { search: "", low_fuel_level_only: false };

  getThingList = async () => {
    const { client_id, application_id } = this.props;
    const { things = [] } = await replyOf(getClientThingsList({ client_id, application_id }));
    return fuelLevelsOf(things);
  };

  onAntSwitchChange = (low_fuel_level_only: boolean) => this.setState({ low_fuel_level_only });
  onSearch = (search: string) => this.setState({ search });

  private renderList(levels: FuelLevelEntry[]) {
    const { search, low_fuel_level_only } = this.state;
    const { asked, openTankoraModal } = this.props;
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
        <Asked ask={this.getThingList} waiting={<SkeletonRows count={4} rows={1} />}>
          {(levels) => this.renderList(levels)}
        </Asked>
      </div>
    );
  }
}
