import { Component, createRef } from "react";
import { remember } from "@/data/remember";
import { SearchInput } from "@/kit/controls/SearchInput";
import { LongList } from "@/kit/lists/LongList";
import { setThingPreference } from "../../one-thing/stored-choices";
import { GeneratorRow } from "./GeneratorRow";
import { rowsShown, type GeneratorListRow } from "./list-rows";
import type { GeneratorListProps } from "./list-props";
import "./list-view.css";

interface State {
  search: string;
  listId?: number;
}

const ROW_HEIGHT = 84;

/** The machines with their state and their switches, to be searched by name. */
export class GeneratorListView extends Component<GeneratorListProps, State> {
  override state: State = { search: "" };
  private readonly rowsShown = remember(rowsShown);
  private readonly place = createRef<HTMLDivElement>();

  /** Who closed the card by keyboard goes on at the machine that was opened. */
  override componentDidUpdate(previous: GeneratorListProps) {
    const isBack = previous.isHidden && !this.props.isHidden;
    if (!isBack || document.activeElement !== document.body) return;
    this.place.current?.querySelector<HTMLElement>(".chosen button")?.focus({ preventScroll: true });
  }

  onSearch = (search: string) => this.setState({ search });

  listOnClick = (row: GeneratorListRow) => {
    const { listOnClick } = this.props;
    this.setState({ listId: row.key });
    if (!listOnClick) return;
    // The pages of one machine open the one that was last chosen here.
    setThingPreference(this.props, row.key);
    listOnClick(row.key, row.is_moving, row.moving_start_time, row.isDgOffline);
  };

  override render() {
    const { data, listOnClick: _listOnClick, isHidden, ...row } = this.props;
    const { search, listId } = this.state;
    const rows = this.rowsShown(data, search);
    return (
      <div className="generator-list-view" hidden={isHidden} ref={this.place}>
        <SearchInput placeholder="Search DG" value={search} onSearch={this.onSearch} />
        {rows.length === 0 ? (
          <p className="generator-list-empty">No results!</p>
        ) : (
          <LongList label="Machines" rows={rows} rowHeight={ROW_HEIGHT} keyOf={(shown) => shown.key}>
            {(shown) => (
              <GeneratorRow
                {...row}
                row={shown}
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
