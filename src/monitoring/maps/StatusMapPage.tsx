import { Component, type ComponentType } from "react";
import type { PageProps } from "@/data/access";
import { latestDataFunc } from "@/data/live";
import { getPagePath, readQuery } from "@/data/page-paths";
import { remember } from "@/data/remember";
import { tileNames } from "../pieces/machines/tiles";
import { LiveThings } from "../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../live-things/options";
import { mapThingsOf } from "./map-things";
import { MapPage } from "./MapPage";
import type { ListSlot, MapSlot, PickOptions } from "./options";
import { StatusFilterCards, type CardOptions } from "./StatusFilterCards";

export interface StatusMapOptions extends PickOptions, CardOptions {
  /** Names the page in its root element. */
  id: string;
  things: LiveThingsOptions;
  /** Where the page stands, if not at "map-view". */
  path?: string;
  /** `type` is the key of the chosen card. */
  Map: ComponentType<MapSlot & { type: string }>;
  List: ComponentType<ListSlot>;
}

interface Props {
  page: PageProps;
  options: StatusMapOptions;
}

const types = ["all_things", "running", "switch_off", "offline"];

function typeOf(search: string): string {
  const { type = "" } = readQuery(search);
  return types.includes(type) ? type : "all_things";
}

class StatusMap extends Component<Props & { live: LiveList }> {
  private readonly sorted = remember((live: LiveList, type: string) => {
    const lists = latestDataFunc(live.rows, type, live.statusOf);
    return { lists, shown: mapThingsOf(lists.latestRcvd, live) };
  });

  private readonly clickHandlerOf = remember((showList: () => void) => (key: string | number) => {
    const { page, options } = this.props;
    const { path = "map-view" } = options;
    showList();
    if (key === typeOf(page.location.search)) return;
    // The hub's own part of the query comes first.
    page.history.push(
      page.dg_in_iot_mode
        ? `${getPagePath(page, path)}&type=${key}`
        : getPagePath(page, `${path}/?type=${key}`),
    );
  });

  override render() {
    const { page, live, options } = this.props;
    const { id, names, phoneNames, neverStop, Map, List } = options;
    const type = typeOf(page.location.search);
    const { lists, shown } = this.sorted(live, type);
    return (
      <MapPage
        id={id}
        page={page}
        live={live}
        options={options}
        shown={shown}
        filter={type}
        find={(id) => mapThingsOf([id], live)[0]}
        renderBar={(showList) => (
          <StatusFilterCards
            names={{ ...tileNames(live.things, { allName: "All Things", tanks: "listed" }), ...names }}
            phoneNames={phoneNames}
            neverStop={neverStop}
            total={live.things.length}
            lists={lists}
            activeKpi={type}
            kpiOnClick={this.clickHandlerOf(showList)}
          />
        )}
        renderMap={(slot) => <Map {...slot} type={type} />}
        renderList={(slot) => <List {...slot} />}
      />
    );
  }
}

/** The map of one kind of things, narrowed by cards that count their states; the address names the chosen card. */
export const StatusMapPage = ({ page, options, ids }: Props & Pick<LiveThings["props"], "ids">) => (
  <LiveThings
    page={page}
    ids={ids}
    options={{ hasPartnerList: true, hubView: "map-view", ...options.things }}
  >
    {(live) => <StatusMap page={page} options={options} live={live} />}
  </LiveThings>
);
