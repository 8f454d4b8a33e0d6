import { Component, type ReactNode } from "react";
import { isEqual, noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { remember } from "@/data/remember";
import { isDesk } from "@/data/screen";
import { BackCloses } from "@/kit/controls/BackCloses";
import { classes } from "@/kit/controls/classes";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { positionOf, type Placed } from "@/kit/maps/geometry";
import { viewAlong, viewOnPage, type View } from "@/kit/maps/view";
import type { LiveList } from "../live-things/options";
import { placeOf } from "../pieces/pointers";
import { hasThingView } from "../pieces/thing-views";
import { namedThingOf, ownerOf, thingViewPath, withThing, withoutThing } from "./address";
import { PlaceBesideMap } from "./BesideMap";
import { DrawerButton } from "./DrawerButton";
import { mapThingsOf, type MapThing } from "./map-things";
import type { ListSlot, MapSlot, PickOptions } from "./options";
import type { MapPanelProps, MapWay } from "./panel-props";
import { PickedThing } from "./PickedThing";
import "./map-page.css";

interface Props<Shown extends MapThing> {
  id: string;
  page: PageProps;
  live: LiveList;
  options: PickOptions;
  /** The things that pass the page's filter, and its name: the map is fitted to each new one. */
  shown: readonly Shown[];
  filter: string;
  /** Any of the page's things, also one that the filter hides. */
  find(thing_id: number): Shown | undefined;
  /** What stands above the map. `showList` ends the pick and opens the drawer, unless that `staysClosed`. */
  renderBar(showList: () => void): ReactNode;
  renderMap(slot: MapSlot<Shown>): ReactNode;
  renderList(slot: ListSlot<Shown>): ReactNode;
}

interface State {
  isNarrow: boolean;
  isOpen: boolean;
  picked?: number;
  /** Key of the sheet's tab, once the user has chosen one. */
  tab?: string;
  way?: MapWay;
  view?: View;
  beside: HTMLElement | null;
}

const noPick = { picked: undefined, tab: undefined, way: undefined };

const placeOfShown = ({ thing, row }: MapThing) => placeOf(thing, row);

/**
 * One map with its drawer, which holds the list or the picked thing. It knows no kind of thing. The
 * view changes with a pick, a filter or a way, and goes along with what moves: what the user zoomed stays.
 */
export class MapPage<Shown extends MapThing> extends Component<Props<Shown>, State> {
  override state: State = {
    isNarrow: !isDesk(),
    isOpen: Boolean(this.props.options.beginsOpen),
    beside: null,
  };
  private stopListening = noop;
  /** As it was last in sight: behind a panel or a closed drawer it stays as it was searched and scrolled, and costs nothing. */
  private list?: ReactNode;
  /** What was pressed to pick: the keyboard goes on there afterwards. */
  private opener?: Element | null;
  private followed?: Placed;
  /** A truck that stops while only moving ones are shown stays on the map as long as its panel is open. */
  private readonly withPicked = remember((shown: readonly Shown[], picked: Shown | undefined) =>
    !picked || shown.includes(picked) ? shown : [...shown, picked],
  );
  private readonly pageOf = remember((page: PageProps, client_id: number) =>
    client_id === page.client_id ? page : { ...page, client_id },
  );

  override componentDidMount() {
    window.addEventListener("resize", this.windowResize);
    this.stopListening = this.props.live.listen({ picked: () => this.state.picked });
    this.pickNamed();
  }

  override componentDidUpdate(previous: Props<Shown>, before: State) {
    const { picked } = this.state;
    // After a lost connection the renewed list may lack it.
    if (picked !== undefined && !this.thingOf(picked)) return this.closePanel();
    const { page, filter } = this.props;
    if (namedThingOf(page.location.search) !== namedThingOf(previous.page.location.search)) {
      this.followAddress();
    }
    this.moveView(before, filter !== previous.filter);
    const isClosed = before.picked !== undefined && this.state.picked === undefined;
    if (isClosed && document.activeElement === document.body && this.opener instanceof HTMLElement) {
      this.opener.focus({ preventScroll: true });
    }
  }

  override componentWillUnmount() {
    window.removeEventListener("resize", this.windowResize);
    this.stopListening();
  }

  private readonly windowResize = () => {
    if (isDesk() === this.state.isNarrow) this.setState({ isNarrow: !isDesk() });
  };

  private thingOf(thing_id: number | undefined): MapThing | undefined {
    return thing_id === undefined ? undefined : mapThingsOf([thing_id], this.props.live)[0];
  }

  /** After the layout has changed, so that the points fit what is left of the map. */
  private moveView(before: State, hasOtherFilter: boolean) {
    const { way, isNarrow, view } = this.state;
    const hasOtherWay = way?.key !== before.way?.key;
    if (way && hasOtherWay) return this.fit(way.points);
    if (way) {
      const moved = way === before.way ? view : viewAlong(view, way.points);
      return moved === view ? undefined : this.setState({ view: moved });
    }

    const picked = this.thingOf(this.state.picked);
    // A sheet covers the map, and leaves it as it was.
    const hasOtherPick = !isNarrow && this.state.picked !== before.picked;
    if (!picked || isNarrow) {
      if (hasOtherWay || hasOtherPick || hasOtherFilter) this.fit(this.props.shown.map(placeOfShown));
      return;
    }
    const place = placeOfShown(picked);
    const center = positionOf(place);
    const hasMoved = !isEqual(place, this.followed);
    this.followed = place;
    if (hasOtherWay || hasOtherPick) this.fit([place]);
    else if (hasMoved && center && view && this.props.options.isMoving?.(picked, this.props.live)) {
      this.setState({ view: { ...view, center } });
    }
  }

  /** Without a point that is somewhere, the map stays where it is. */
  private fit(points: readonly Placed[]) {
    const fitted = points.some(positionOf) && viewOnPage(points);
    if (fitted) this.setState(({ view }) => ({ view: { ...fitted, turn: (view?.turn ?? 0) + 1 } }));
  }

  private pickNamed() {
    const named = this.thingOf(namedThingOf(this.props.page.location.search));
    if (named) this.pick(named.thing.id);
  }

  private followAddress() {
    if (namedThingOf(this.props.page.location.search)) this.pickNamed();
    // The menu's entry leads to the map as it began, not to what lies over it.
    else if (this.state.picked !== undefined) {
      this.setState({ ...noPick, isOpen: Boolean(this.props.options.beginsOpen) });
    }
  }

  private readonly pick = (picked: number) => {
    if (picked === this.state.picked) return;
    this.opener = document.activeElement;
    this.setState({ ...noPick, picked, isOpen: true });
    const { history, location } = this.props.page;
    const { search } = history.location;
    if (namedThingOf(search) !== picked) history.replace(location.pathname + withThing(search, picked));
  };

  private endPick(isOpen: boolean) {
    const { history, location } = this.props.page;
    const { search } = history.location;
    // Else a reload would bring it back, and the same notification could not.
    if (namedThingOf(search)) history.replace(location.pathname + withoutThing(search));
    this.setState({ ...noPick, isOpen });
  }

  private readonly showList = () => this.endPick(this.state.isOpen || !this.props.options.staysClosed);
  private readonly closePanel = () => this.endPick(!(this.state.isNarrow && this.props.options.closesToMap));
  private readonly toggleDrawer = () => this.endPick(!this.state.isOpen);
  private readonly changeTab = (tab: string) => this.setState({ tab });
  private readonly takeBeside = (beside: HTMLElement | null) => this.setState({ beside });

  /** A panel that is going may still have something to say. */
  private readonly wayHandlerOf = remember((thing_id: number) => (way?: MapWay) => {
    this.setState(({ picked }) =>
      picked === thing_id ? { way: way?.points.length ? way : undefined } : null,
    );
  });

  private panelOf(picked: MapThing): MapPanelProps {
    const { page, live, options } = this.props;
    const { thing, row, on_off_moving_status: status } = picked;
    const { totalData, digest, socket } = live;
    return {
      page: this.pageOf(page, ownerOf(page, thing)),
      live,
      thing,
      row,
      status,
      totalData,
      digest,
      socket,
      isInside: true,
      isNarrow: this.state.isNarrow,
      onClose: this.closePanel,
      onWay: this.wayHandlerOf(thing.id),
      goTo: (view) => page.history.push(thingViewPath(page, view, thing, options.isGeneric)),
      canGoTo: (view) =>
        options.hasView?.(view, picked, live) !== false && hasThingView(page, view, thing, options.isGeneric),
    };
  }

  override render() {
    const { id, page, live, options, shown, find, renderBar, renderMap, renderList } = this.props;
    const { isNarrow, isOpen, picked, way, view, beside } = this.state;
    const thing = this.thingOf(picked);
    const panel = thing && this.panelOf(thing);
    const tabs = (panel && isNarrow && options.tabsOf?.(panel)) || [];
    const open = tabs.find(({ key }) => key === this.state.tab) ?? tabs[0];
    const slot = { page, live, shown, picked, onPick: this.pick };
    if (isOpen && !panel) this.list = renderList(slot);
    return (
      <div
        id={id}
        className={classes(
          "map-page",
          isNarrow ? "narrow" : "wide",
          isOpen && "open",
          panel && "picked",
          open?.showsMap && "shows-map",
          way && "has-way",
        )}
      >
        {/* First, so that the style sheet can tell the others whether something stands here. */}
        <div className="map-beside" ref={this.takeBeside} />
        <div className="map-bar">{renderBar(this.showList)}</div>
        <DrawerButton isOpen={isOpen} isNarrow={isNarrow} onClick={this.toggleDrawer} />
        <div className="map-drawer" hidden={!isOpen}>
          <div className="map-list" hidden={Boolean(panel)}>
            <PartGuard name="The list">{this.list}</PartGuard>
          </div>
          {panel && isNarrow && <BackCloses onBack={this.closePanel} />}
          {panel && (
            <PlaceBesideMap value={beside}>
              <PickedThing
                key={picked}
                Header={options.Header}
                Panel={options.Panel}
                panel={{ ...panel, tab: open?.key }}
                tabs={tabs}
                open={open}
                onTab={this.changeTab}
              />
            </PlaceBesideMap>
          )}
        </div>
        <div className="map-stage">
          {live.things.length > 0 ? (
            renderMap({
              ...slot,
              shown: this.withPicked(shown, picked === undefined ? undefined : find(picked)),
              way,
              view,
            })
          ) : (
            <NoDataComponent page_name="thing" text="No Thing Found" />
          )}
        </div>
      </div>
    );
  }
}
