import { Component, createRef } from "react";
import type { PageProps } from "@/data/access";
import { remember } from "@/data/remember";
import { isPhone } from "@/data/screen";
import type { PlatformSocket } from "@/data/socket";
import { SearchInput } from "@/kit/controls/SearchInput";
import { LongList } from "@/kit/lists/LongList";
import { setThingPreference } from "../../one-thing/stored-choices";
import { machineWord } from "../machines/machine-word";
import type { ShownFleet } from "../machines/options";
import { GeneratorRow } from "./GeneratorRow";
import { listRowsOf, rowsShown, type GeneratorListRow } from "./list-rows";
import "./list-view.css";

interface Props {
  page: PageProps;
  fleet: ShownFleet;
  socket?: PlatformSocket;
  /** Machines on the move are marked, and stand first. */
  canMove: boolean;
  /** The machines belong to several customers: each is commanded under its own. */
  namesOwner?: boolean;
  /** A tank stands for the generator that draws from it, and is shown like one. */
  takesTanksForMachines?: boolean;
  listOnClick(thing_id: number): void;
  goToRealTime?(thing_id: number): void;
  /** Something else stands in its place for now. */
  isHidden?: boolean;
}

interface State {
  search: string;
  listId?: number;
}

/** On a phone a long name needs a line more. */
const rowHeight = () => (isPhone() ? 100 : 84);

/** The machines with their state and their switches, to be searched by name. */
export class GeneratorListView extends Component<Props, State> {
  override state: State = { search: "" };
  private readonly listRowsOf = remember(listRowsOf);
  private readonly rowsShown = remember(rowsShown);
  private readonly place = createRef<HTMLDivElement>();

  override shouldComponentUpdate(next: Props) {
    return !(this.props.isHidden && next.isHidden);
  }

  /** Who closed the card by keyboard goes on at the machine that was opened. */
  override componentDidUpdate(previous: Props) {
    const isBack = previous.isHidden && !this.props.isHidden;
    if (!isBack || document.activeElement !== document.body) return;
    this.place.current?.querySelector<HTMLElement>(".chosen button")?.focus({ preventScroll: true });
  }

  onSearch = (search: string) => this.setState({ search });

  listOnClick = (row: GeneratorListRow) => {
    this.setState({ listId: row.key });
    // The pages of one machine open the one that was last chosen here.
    setThingPreference(this.props.page, row.key);
    this.props.listOnClick(row.key);
  };

  override render() {
    const { page, fleet, socket, canMove, namesOwner, goToRealTime, isHidden } = this.props;
    const { search, listId } = this.state;
    const all = this.listRowsOf(fleet.shown, fleet.things, fleet.rows, fleet.statusOf, canMove, namesOwner);
    const rows = this.rowsShown(all, search);
    return (
      <div className="generator-list-view" hidden={isHidden} ref={this.place}>
        <SearchInput
          placeholder={`Search ${machineWord(fleet.things)}`}
          value={search}
          onSearch={this.onSearch}
        />
        {rows.length === 0 ? (
          <p className="generator-list-empty">No results!</p>
        ) : (
          <LongList label="Machines" rows={rows} rowHeight={rowHeight()} keyOf={(shown) => shown.key}>
            {(shown) => (
              <GeneratorRow
                client_id={page.client_id}
                application_id={page.application_id}
                vendor_id={page.vendor_id}
                user_preferences={page.user_preferences}
                socket={socket}
                getRemoteAccess={page.getRemoteAccess()}
                getRemoteLockAccess={page.getRemoteLockAccess?.()}
                goToRealTime={goToRealTime}
                row={shown}
                isTank={shown.fuelTankThing && !this.props.takesTanksForMachines}
                isChosen={shown.key === listId}
                onChoose={this.listOnClick}
              />
            )}
          </LongList>
        )}
      </div>
    );
  }
}
