import { Component, createElement } from "react";
import type { PageProps } from "@/data/access";
import { getApplicationThingCategories } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { findByThing } from "@/data/live";
import { RunStatus, type ThingCategory, type ThingsListResponse } from "@/data/records";
import { remember } from "@/data/remember";
import { outcomeOf, replyIn, shareOf, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { PlatformSocket } from "@/data/socket";
import { classes } from "@/kit/controls/classes";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LazyPart } from "@/kit/feedback/LazyPart";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { genericThings } from "../live-things/generic-things";
import { LiveThings } from "../live-things/LiveThings";
import type { LiveList, LiveThingsOptions } from "../live-things/options";
import { NoThingFound } from "../pieces/NoThingFound";
import { detailedViewPath, readAddress, type Shown } from "../pieces/thing-header/address";
import { ParameterTrends, type TrendChoice } from "../pieces/parameters/ParameterTrends";
import { ParameterView } from "./parameters/ParameterView";
import { airQualityViewOf, subViewOf } from "./sub-view";
import type { SubViewProps } from "../pieces/sub-view-props";
import { ThingFrame } from "../pieces/thing-header/ThingFrame";
import { isDetailedViewEnabled } from "../pieces/widgets/thing-view";
import "../pieces/thing-page.css";

/** What a page hands over that shows this one inside itself; the address then is that page's. */
interface HostProps {
  /** Its things, where it keeps them live: nothing is loaded or subscribed for them again. */
  live?: LiveList;
  /** Else its list and its socket. */
  total_data?: ThingsListResponse;
  socket?: PlatformSocket;
  selected_id?: number;
  /** The one parameter to show. */
  mobile_selected_param?: string;
  /** Shows things, too, whose category has no detailed view of its own. */
  mobileViewEnabled?: boolean;
  /** The page begins anew when this becomes set. */
  reloadDetailedView?: boolean;
}

type Props = PageProps & HostProps;

interface DetailsProps {
  page: Props;
  live: LiveList;
  /** The categories with the platform's order of their parameters; absent while they are asked for. */
  catalogue?: Outcome<ThingCategory[]>;
  retryCatalogue(): void;
}

interface DetailsState {
  /** What the user chose inside another page. */
  inside: TrendChoice;
}

const noCategories: ThingCategory[] = [];

class Details extends Component<DetailsProps, DetailsState> {
  private readonly address = remember(readAddress);
  private readonly insideChoice = remember(
    (thing_id?: number, selected_param?: string, inside?: TrendChoice): Shown => ({
      thing_id,
      selected_param,
      ...inside,
    }),
  );

  override state: DetailsState = { inside: {} };

  /** Who opens the page without naming a thing can still come back to the one that was shown. */
  override componentDidMount() {
    const { page } = this.props;
    const { thing } = this;
    if (this.isInside || !thing || readAddress(page.history.location.search).thing_id) return;
    page.history.name(detailedViewPath(page, { ...this.shown, thing_id: thing.id }));
  }

  private get isInside() {
    const { live, total_data } = this.props.page;
    return (live ?? total_data) !== undefined;
  }

  private get shown(): Shown {
    const { selected_id, mobile_selected_param, location } = this.props.page;
    return this.isInside
      ? this.insideChoice(selected_id, mobile_selected_param, this.state.inside)
      : this.address(location.search);
  }

  private get thing() {
    const { things } = this.props.live;
    return findByThing(things, this.shown.thing_id ?? things[0]?.id);
  }

  private show(shown: Shown, how: "push" | "name" = "push") {
    const { page } = this.props;
    if (this.isInside) this.setState({ inside: shown });
    else page.history[how](detailedViewPath(page, { ...shown, thing_id: shown.thing_id ?? this.thing?.id }));
  }

  private readonly handleChoice = (choice: TrendChoice) => this.show(choice);
  private readonly handleSettled = (choice: TrendChoice) => this.show(choice, "name");

  /** Parameter and range go along to the next thing. */
  private readonly handleThing = (thing_id: number) => this.show({ ...this.shown, thing_id });

  private body(subject: SubViewProps) {
    const { thing, page, isOneParameter } = subject;
    const airQualityView = airQualityViewOf(thing, page.vendor_id);
    const ownView = airQualityView ? undefined : subViewOf(thing, isOneParameter);
    if (ownView) return createElement(ownView, { key: thing.id, ...subject });
    const { catalogue, retryCatalogue } = this.props;
    if (!catalogue) return <SkeletonRows count={2} />;
    return (
      <>
        {catalogue.kind !== "done" && (
          <FailedNotice
            isLine
            message="The order of the parameters could not be loaded."
            failure={catalogue}
            onRetry={retryCatalogue}
            onReturn={retryCatalogue}
          />
        )}
        <ParameterTrends
          key={thing.id}
          {...subject}
          catalogue={replyIn(catalogue) ?? noCategories}
          choice={this.shown}
          onChoose={this.handleChoice}
          onSettle={this.handleSettled}
          view={airQualityView ?? ParameterView}
        />
      </>
    );
  }

  override render() {
    const { page, live } = this.props;
    const { totalData, digest, rows, socket } = live;
    const { thing } = this;
    const row = findByThing(rows, thing?.id);
    if (!thing || !row) {
      return <NoThingFound others={this.isInside ? [] : live.things} onChoose={this.handleThing} />;
    }

    return (
      <div
        id="generic_dg_detailed_view"
        className={classes("thing-page", page.bannerToBeShown && "map-banner", this.isInside && "inside")}
      >
        {!this.isInside && (
          <ThingFrame
            page={page}
            view="detailed-view"
            live={live}
            thing={thing}
            row={row}
            onChoose={this.handleThing}
          />
        )}
        <LazyPart key={thing.id} name="The details" waiting={<SkeletonRows count={2} />}>
          {this.body({
            page,
            thing,
            row,
            status: row.OnOffStatus ?? RunStatus.notConnected,
            totalData,
            digest,
            socket,
            isInside: this.isInside,
            isOneParameter: page.mobile_selected_param !== undefined,
          })}
        </LazyPart>
      </div>
    );
  }
}

const withDetailedView: LiveThingsOptions = {
  ...genericThings,
  keep: ({ id }, totalData) => isDetailedViewEnabled(id, totalData),
};

interface State extends Pick<DetailsProps, "catalogue"> {
  /** Counts the times that the page began anew. */
  round: number;
}

/** One thing of any kind: how it is, and all that its kind has to show. */
export class GenericDetailedView extends Component<Props, State> {
  override state: State = { round: 0 };
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.loadCatalogue();
  }

  override componentDidUpdate(previous: Props) {
    if (!this.props.reloadDetailedView || previous.reloadDetailedView) return;
    this.setState(({ round }) => ({ round: round + 1 }));
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  /** Without it the parameters stand in the order in which the thing has them. */
  private readonly loadCatalogue = async () => {
    const isCurrent = this.requests.claim("catalogue");
    const outcome = await outcomeOf(getApplicationThingCategories(this.props.application_id));
    const catalogue = shareOf(outcome, ({ things_categories }) => listOf(things_categories));
    if (isCurrent()) this.setState({ catalogue });
  };

  private readonly details = (live: LiveList) => (
    <Details
      key={this.state.round}
      page={this.props}
      live={live}
      catalogue={this.state.catalogue}
      retryCatalogue={this.loadCatalogue}
    />
  );

  override render() {
    const { live, total_data, socket, mobileViewEnabled } = this.props;
    if (live) return this.details(live);
    return (
      <LiveThings
        key={this.state.round}
        page={this.props}
        options={mobileViewEnabled ? genericThings : withDetailedView}
        given={total_data}
        socket={socket}
      >
        {this.details}
      </LiveThings>
    );
  }
}
