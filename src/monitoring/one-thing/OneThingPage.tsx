import { Component, type ReactNode } from "react";
import { noop } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { findByThing } from "@/data/live";
import { getPagePath } from "@/data/page-paths";
import { ThingCategoryId } from "@/data/records";
import { remember } from "@/data/remember";
import { failureIn, replyIn, settled, type Outcome } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { getThingMakeNames, type MakeNames } from "@/data/things";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { AntDrawerWithSearch } from "@/kit/things/AntDrawerWithSearch";
import { LiveThings } from "../live-things/LiveThings";
import type { LiveList } from "../live-things/options";
import { plainPage } from "../pieces/machines/plain-page";
import { NoThingFound } from "../pieces/NoThingFound";
import type { SubViewProps } from "../pieces/sub-view-props";
import { nothingFound } from "../pieces/widgets/ThingSelectDrawer";
import { chosenThingOf, drawerEntriesOf, namedThingOf } from "./choice";
import { MachineHeader } from "./MachineHeader";
import { runWords, type OneThingOptions } from "./options";
import { setThingPreference } from "./stored-choices";
import "../pieces/thing-page.css";

interface Props {
  page: PageProps;
  options: OneThingOptions;
  /** Another thing gets a body of its own. */
  children(subject: SubViewProps): ReactNode;
}

interface State {
  drawerVisible: boolean;
  /** Absent while they are asked for. */
  makes?: Outcome<MakeNames>;
}

/** Who watches dials goes back and forth among the same few machines: their search outlasts the page. */
const lastingSearch = {
  searchText: "",
  onSearch: (text: string) => void (lastingSearch.searchText = text),
};

const noNames: MakeNames = {};

class ChosenThing extends Component<Props & { live: LiveList }, State> {
  override state: State = { drawerVisible: false };
  private readonly requests = new RequestSlots();
  private readonly plainPage = remember(plainPage);
  private stopListening = noop;

  override componentDidMount() {
    this.stopListening = this.props.live.listen({
      shows: (messages) => this.state.drawerVisible || findByThing(messages, this.thing?.id) !== undefined,
    });
    this.settle();
    void this.loadMakes();
  }

  override componentDidUpdate({ page }: Props) {
    if (page.location.search !== this.props.page.location.search) this.settle();
  }

  override componentWillUnmount() {
    this.stopListening();
    this.requests.close();
  }

  private get thing() {
    return chosenThingOf(this.props.page, this.props.live.things);
  }

  private pathOf(thing_id: number) {
    return getPagePath(this.props.page, `${this.props.options.view}/?thing_id=${thing_id}`);
  }

  /** Address and stored choice follow what is shown; a way back leads past an address that named nothing. */
  private settle() {
    const { page } = this.props;
    const { thing } = this;
    if (!thing) return;
    setThingPreference(page, thing.id);
    if (!namedThingOf(page)) page.history.name(this.pathOf(thing.id));
  }

  /** Without their names the makes stand as the machines are set up. */
  private readonly loadMakes = async () => {
    const { page, options } = this.props;
    if (!options.header.lines.includes("make")) return;
    const isCurrent = this.requests.claim("makes");
    const request = getThingMakeNames(page.client_id, page.application_id, ThingCategoryId.generator);
    this.setState({ makes: undefined });
    const makes = await settled(request);
    if (isCurrent()) this.setState({ makes });
  };

  showDrawer = () => this.setState({ drawerVisible: true });
  closeDrawer = () => this.setState({ drawerVisible: false });

  thingsDrawerClick = (thing_id: number) => {
    this.closeDrawer();
    if (thing_id !== this.thing?.id) this.props.page.history.push(this.pathOf(thing_id));
  };

  override render() {
    const { options, live, children } = this.props;
    const { things, rows, totalData, digest, socket } = live;
    const { drawerVisible, makes } = this.state;
    const makesFailure = failureIn(makes);
    const { thing } = this;
    const row = findByThing(rows, thing?.id);
    if (!thing || !row) return <NoThingFound others={things} onChoose={this.thingsDrawerClick} />;

    const page = options.hasUserFormats ? this.props.page : this.plainPage(this.props.page);
    const subject = { page, thing, row, status: live.statusOf(row), totalData, digest, socket };
    return (
      <div id={options.id} className="thing-page">
        <AntDrawerWithSearch
          {...(options.view === "real-time" && lastingSearch)}
          styleType="rounded"
          empty={nothingFound}
          statusText={options.header.words ?? runWords}
          totalDrawerArray={drawerVisible ? drawerEntriesOf(things, rows) : []}
          thingId={thing.id}
          drawerVisible={drawerVisible}
          thingsDrawerClick={this.thingsDrawerClick}
          closeDrawer={this.closeDrawer}
        />
        <MachineHeader
          {...subject}
          options={options.header}
          makes={replyIn(makes) ?? noNames}
          showDrawer={this.showDrawer}
        />
        {makesFailure && thing.thing_details?.make && (
          <FailedNotice
            isLine
            message="The make's name could not be loaded."
            failure={makesFailure}
            onRetry={this.loadMakes}
            onReturn={this.loadMakes}
          />
        )}
        <PartGuard key={thing.id} name="The details">
          {children(subject)}
        </PartGuard>
      </div>
    );
  }
}

/** One machine of a list that stays loaded and live while the user goes from one to the next. */
export const OneThingPage = (props: Props) => (
  <LiveThings page={props.page} options={props.options.things ?? {}}>
    {(live) => <ChosenThing {...props} live={live} />}
  </LiveThings>
);
