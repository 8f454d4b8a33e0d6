import { Component, type ReactNode } from "react";
import type { PageProps } from "@/data/access";
import { hubCustomerOf } from "@/data/page-paths";
import type { Thing, ThingsListResponse } from "@/data/records";
import type { ClientApplication } from "@/data/requests/endpoint";
import { settled, type Failure } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import type { PlatformSocket } from "@/data/socket";
import { NewDay } from "@/kit/dates/NewDay";
import { PageDialogs } from "@/kit/dialogs/PageDialogs";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { Loading } from "@/kit/feedback/Loading";
import { getThingsList, isPartnerList, shownThingsOf } from "./load";
import type { LiveList, LiveThingsOptions } from "./options";
import { ThingsFeed } from "./ThingsFeed";

interface Props {
  page: PageProps;
  options: LiveThingsOptions;
  /** Whose things they are, where that is not the page's customer. */
  ids?: ClientApplication;
  /** The list and the socket of a surrounding page. */
  given?: ThingsListResponse;
  socket?: PlatformSocket;
  /** Fetches the list, where that is not the customer's usual one. */
  load?(): Promise<ThingsListResponse>;
  /** In place of loader and failure, for what can be shown without live data. */
  renderMeanwhile?(retry: () => void, failure?: Failure): ReactNode;
  /** Says yes where the page has sent the user elsewhere on seeing its things: nothing is opened then. */
  leaves?(things: readonly Thing[]): boolean;
  children(live: LiveList): ReactNode;
}

interface State {
  failure?: Failure;
  live?: LiveList;
}

/** Loads the things of a page and keeps them live. Only this list holds a page up; a new `key` begins anew. */
export class LiveThings extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();
  private feed?: ThingsFeed;

  override componentDidMount() {
    void this.open();
  }

  override componentWillUnmount() {
    this.requests.close();
    this.feed?.close();
  }

  private readonly open = async () => {
    const isCurrent = this.requests.claim("things");
    const { page, options, given, socket, load, leaves } = this.props;
    const { ids = { client_id: page.client_id, application_id: page.application_id } } = this.props;
    const ask = load ?? (() => getThingsList(page, options, ids));
    const reload = async () => shownThingsOf(await ask(), page, options);
    this.setState({ failure: undefined });
    const outcome = given
      ? ({ kind: "done", reply: shownThingsOf(given, page, options) } as const)
      : await settled(reload());
    if (!isCurrent()) return;
    if (outcome.kind !== "done") return this.setState({ failure: outcome });

    const totalData = outcome.reply;
    if (leaves?.(totalData.things ?? [])) return;
    const customerOf = options.hasPartnerList && isPartnerList(page) ? hubCustomerOf : undefined;
    const source = { ids, socket, reload, isGiven: given !== undefined, customerOf };
    this.feed = new ThingsFeed(totalData, options, source, (live, then) => this.setState({ live }, then));
    this.feed.open();
  };

  /** No message may come for what says "today": a silent machine's. */
  private readonly beginDay = () => this.forceUpdate();

  override render() {
    const { failure, live } = this.state;
    const { page, renderMeanwhile, children } = this.props;
    if (renderMeanwhile && !live) return renderMeanwhile(this.open, failure);
    if (failure) return <LoadFailure failure={failure} onRetry={this.open} />;
    if (!live) return <Loading show_logo={page.loading_logo} />;
    // A password dialog outlives the row that it was opened in, which may leave its list.
    return (
      <PageDialogs>
        <NewDay onBegin={this.beginDay} />
        {children(live)}
      </PageDialogs>
    );
  }
}
