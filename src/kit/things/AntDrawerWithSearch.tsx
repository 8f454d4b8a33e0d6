import { Component, type ReactNode } from "react";
import { listOf } from "@/data/lenient";
import { matches } from "@/data/searching";
import { AntDrawer, type AntDrawerProps } from "@/kit/controls/AntDrawer";
import { classes } from "@/kit/controls/classes";
import { SearchInput } from "@/kit/controls/SearchInput";
import { LongList } from "@/kit/lists/LongList";
import "./AntDrawerWithSearch.css";

export interface ThingEntry {
  id: number;
  name: string;
  /** "1" switched on, "2" offline, anything else switched off. */
  onOffStatus?: string;
  /** Says the state in the page's own words; null for things that have none. */
  state?: { look: "online" | "offline" | "switch-off"; text: string } | null;
}

interface Props extends AntDrawerProps {
  totalDrawerArray?: readonly ThingEntry[];
  /** The chosen thing. */
  thingId?: number | string;
  /** Replaces the words for the states. */
  statusText?: { onText?: string; offlineText?: string; offText?: string };
  /** In place of the list when no name matches. */
  empty?: ReactNode;
  /** The search to begin with, and who keeps it for the next time. */
  searchText?: string;
  onSearch?: (text: string) => void;
  drawerVisible?: boolean;
  closeDrawer?: () => void;
  thingsDrawerClick?: (id: number) => void;
}

interface State {
  search: string;
}

const sample: ThingEntry[] = [
  { id: 6434, name: "abc", onOffStatus: "2" },
  { id: 5372, name: "adef", onOffStatus: "1" },
  { id: 3481, name: "ccbed", onOffStatus: "0" },
];

const ROW_HEIGHT = 56;

/** Lets the user go to another thing; it covers only the part of the page that it stands in. */
export class AntDrawerWithSearch extends Component<Props, State> {
  override state: State = { search: this.props.searchText ?? "" };

  private readonly onSearch = (search: string) => {
    this.setState({ search });
    this.props.onSearch?.(search);
  };

  private stateOf({ onOffStatus, state }: ThingEntry): ThingEntry["state"] {
    const { onText, offlineText, offText } = this.props.statusText ?? {};
    if (state !== undefined) return state;
    if (onOffStatus === "1") return { look: "online", text: onText ?? "Switched On" };
    if (onOffStatus === "2") return { look: "offline", text: offlineText ?? "Offline" };
    return { look: "switch-off", text: offText ?? "Switched Off" };
  }

  private row = (thing: ThingEntry) => {
    const { thingId, thingsDrawerClick } = this.props;
    const state = this.stateOf(thing);
    const isChosen = thing.id === Number.parseInt(String(thingId), 10);
    return (
      <button
        type="button"
        className={classes("thing-entry", isChosen && "selected-thing")}
        aria-current={isChosen}
        onClick={() => thingsDrawerClick?.(thing.id)}
      >
        <span className="thing-name">{thing.name}</span>
        {state && <span className={classes("thing-status", state.look)}>{state.text}</span>}
      </button>
    );
  };

  override render() {
    const {
      totalDrawerArray = sample,
      thingId: _id,
      statusText: _texts,
      searchText: _search,
      onSearch: _onSearch,
      empty = <p className="no-value-matched">NO VALUE MATCHED !</p>,
      drawerVisible,
      closeDrawer,
      thingsDrawerClick: _click,
      className,
      ...drawer
    } = this.props;
    const { search } = this.state;
    const found = listOf(totalDrawerArray).filter(({ name }) => matches(name, search));
    return (
      <div
        id="drawer_with_search_container"
        className={classes("drawer-container", !drawerVisible && "hide")}
      >
        <AntDrawer
          visible={drawerVisible}
          aria-label="Things"
          onClose={closeDrawer}
          placement="left"
          width={280}
          closable={false}
          destroyOnClose
          getContainer={false}
          className={classes("custom-drawer", className)}
          {...drawer}
        >
          <SearchInput placeholder="Search Thing" value={search} onSearch={this.onSearch} />
          {found.length > 0 ? (
            <LongList label="Things" rows={found} rowHeight={ROW_HEIGHT} keyOf={({ id }) => id}>
              {this.row}
            </LongList>
          ) : (
            empty
          )}
        </AntDrawer>
      </div>
    );
  }
}
