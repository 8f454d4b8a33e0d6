import { Component } from "react";
import { noop } from "es-toolkit";
import BellOutlined from "@ant-design/icons/BellOutlined";
import { firstApplication, type PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { addLiveEvents, type LiveBucket, LiveFeed } from "@/data/live";
import {
  applicationChoices,
  eventViewerOf,
  firstPartner,
  lastDayQuery,
  type NotificationItem,
  notificationsOf,
  requestEvents,
  tellDayCount,
  withNews,
  workOrderPath,
} from "@/data/notifications";
import { readQuery } from "@/data/page-paths";
import type { Event, Thing } from "@/data/records";
import { remember } from "@/data/remember";
import { Meanwhile } from "@/data/requests/Meanwhile";
import {
  awaitedAnew,
  type Failure,
  failureIn,
  newerOf,
  type Outcome,
  outcomeOf,
  replyIn,
  replyOf,
  shareOf,
} from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { together } from "@/data/socket";
import { type ChosenPeriod, RENEWAL, renewEvery } from "@/data/time";
import { AntBadge } from "@/kit/controls/AntBadge";
import { classes } from "@/kit/controls/classes";
import { NewDay } from "@/kit/dates/NewDay";
import { NotificationList } from "@/kit/events/NotificationList";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { LoadFailure } from "@/kit/feedback/LoadFailure";
import { firstFailureTeller } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FilterSelectWithSearch } from "@/kit/filters/FilterSelectWithSearch";
import { filterBarOf, type FilterValues, keptRows } from "@/kit/filters/named";
import { ListPage } from "@/kit/lists/ListPage";
import { addressWith } from "../address";
import {
  eventQuery,
  filtersOf,
  FIRST_PERIOD,
  type NotificationChoice,
  type Offers,
  type PageQuestion,
  showsNewest,
} from "./filters";
import { NoNotifications, NotificationCard } from "./NotificationCard";
import { RangeChooser } from "./RangeChooser";
import "./notifications.css";

interface State extends PageQuestion {
  /** Whose events can be shown, where there is a choice. */
  offers?: Outcome<Offers>;
  things?: Outcome<Thing[]>;
  /** Nothing while a page of them is on its way. */
  items?: Outcome<NotificationItem[]>;
  /** Of the last attempt: beside items it says that they could not be renewed. */
  failure?: Failure;
  total: number;
  /** Nothing until they were counted: the events that come live would pass for all. */
  last_24_hr?: NotificationItem[];
}

const noOffers: Offers = { applications: [], customers: [] };

/**
 * All that happened to the things, a page at a time. End customers see new events arrive, others after a while. It
 * keeps its answers itself: each of them decides what the next one is asked for.
 */
export class UserFullNotification extends Component<PageProps, State> {
  override state: State = {
    choice: {},
    period: FIRST_PERIOD,
    page: 1,
    pageSize: 30,
    total: 0,
  };
  private readonly viewer = eventViewerOf(this.props.client_id, this.props.application_id);
  private readonly requests = new RequestSlots();
  private readonly meanwhile = new Meanwhile<Event[]>();
  private readonly filters = remember(filtersOf);
  private feed?: LiveFeed;
  private endRenewal?: () => void;
  private readonly tellFirstFailure = firstFailureTeller();

  override componentDidMount() {
    if (this.viewer.side !== "customer") {
      this.endRenewal = renewEvery(RENEWAL, this.renew);
      return void this.getAllCustomers();
    }
    this.endRenewal = renewEvery(RENEWAL, () => void this.fetchCount());
    void this.getAllThings();
    void this.fetchBoth();
    this.feed = new LiveFeed();
    this.feed.open({
      subscriptions: () => ({ events: this.viewer.own }),
      catchUp: this.fetchBoth,
      onData: this.onEvents,
    });
  }

  override componentDidUpdate({ location }: PageProps) {
    // The header's drawer leads here, too, with an application of its own choice.
    const application = this.applicationOfAddress();
    if (location.search === this.props.location.search || !this.state.offers) return;
    if (application && application !== this.state.choice.application) this.showApplication(application);
  }

  override componentWillUnmount() {
    this.feed?.close();
    this.endRenewal?.();
    this.requests.close();
  }

  private get offers() {
    return replyIn(this.state.offers) ?? noOffers;
  }

  private filtersFor(choice: NotificationChoice) {
    return this.filters(this.viewer, this.offers, replyIn(this.state.things), choice);
  }

  private applicationOfAddress() {
    if (this.viewer.side === "customer") return undefined;
    return Number(readQuery(this.props.location.search)["selected_application"]) || undefined;
  }

  private readonly getAllCustomers = async () => {
    const isCurrent = this.requests.claim("customers");
    this.setState(({ offers }) => ({ offers: awaitedAnew(offers) }));
    const outcome = await outcomeOf(getClientCustomersList(this.props.client_id));
    if (!isCurrent()) return;
    const offers = shareOf(outcome, (reply) => ({
      applications: applicationChoices(reply),
      customers: listOf(reply.customers),
    }));
    // Who may not see the customers is still told what happened.
    this.setState({ offers }, () =>
      this.showApplication(
        this.applicationOfAddress() ?? firstApplication(this.offers.applications),
        this.props.history.name,
      ),
    );
  };

  private readonly getAllThings = async () => {
    const isCurrent = this.requests.claim("things");
    const { customer, application } = this.state.choice;
    this.setState({ things: undefined });
    if (this.viewer.isStore || (this.viewer.side !== "customer" && !customer)) return;
    const of =
      customer && application ? { client_id: customer, application_id: application } : this.viewer.own;
    // Only their names are shown: the full list of a large fleet takes seconds.
    const outcome = await outcomeOf(getClientThingsList(of, { lite: true }));
    if (isCurrent()) this.setState({ things: shareOf(outcome, ({ things }) => listOf(things)) });
  };

  private readonly fetchBoth = () => together([this.fetchCount(), this.fetchNotifications()]);

  private readonly beginDay = () => {
    if (this.feed) void this.fetchBoth();
    else if (this.state.offers) void this.fetchNotifications();
  };

  /** No message tells of the events of others' things. Below somebody who reads older ones, nothing moves. */
  private readonly renew = () => {
    if (this.state.items?.kind === "done" && showsNewest(this.state)) void this.fetchNotifications();
  };

  private async fetchCount() {
    const isCurrent = this.requests.claim("count");
    const outcome = await outcomeOf(requestEvents(this.viewer, {}, lastDayQuery()));
    if (!isCurrent()) return outcome;
    this.tellFirstFailure(outcome);
    if (outcome.kind !== "done") return outcome;
    const last_24_hr = notificationsOf(outcome.reply.events);
    this.setState({ last_24_hr });
    tellDayCount(last_24_hr);
  }

  private async fetchNotifications(keepsTotal = false) {
    const isCurrent = this.requests.claim("notifications");
    this.setState(({ items }) => ({ items: awaitedAnew(items), failure: undefined }));
    const query = eventQuery(this.state, keepsTotal);
    const outcome = await this.meanwhile.ask(
      replyOf(requestEvents(this.viewer, this.state.choice, query)),
      ({ events, event_types = [], ...reply }, messages) => ({
        ...reply,
        ...addLiveEvents({ events: listOf(events), event_types }, messages),
      }),
    );
    if (!isCurrent()) return;
    const news = shareOf(outcome, ({ events }) => notificationsOf(events, this.viewer.isStore))!;
    const counts = outcome.kind === "done" && !keepsTotal;
    this.setState(({ items, total }) => ({
      items: newerOf(items, news),
      failure: failureIn(news),
      total: counts ? (outcome.reply.total_results ?? 0) : total,
    }));
    return outcome;
  }

  private readonly onEvents = ({ event_data }: LiveBucket) => {
    const added = notificationsOf(event_data);
    if (added.length === 0) return;
    if (showsNewest(this.state)) this.meanwhile.hear(event_data);
    this.setState(({ choice, items, period, page, pageSize, last_24_hr }) => {
      // What the filters hide must not push out what they show.
      const shown = showsNewest({ page, period }) ? keptRows(added, this.filtersFor(choice), choice) : [];
      return {
        items: shown.length > 0 ? shareOf(items, (list) => withNews(list, shown).slice(0, pageSize)) : items,
        last_24_hr: last_24_hr && withNews(last_24_hr, added),
      };
    });
  };

  private restart(choice: NotificationChoice, period = this.state.period) {
    const hasOtherThings = choice.customer !== this.state.choice.customer;
    this.setState({ choice, period, page: 1, total: 0, items: undefined }, () => {
      if (hasOtherThings) void this.getAllThings();
      void this.fetchNotifications();
    });
  }

  private showApplication(application?: number, say = this.props.history.replace) {
    const partner = firstPartner(this.viewer, this.offers.customers, application);
    this.restart({ category: this.state.choice.category, application, partner });
    if (application === this.applicationOfAddress()) return;
    say(addressWith(this.props, { selected_application: application }));
  }

  private readonly onCategoryThingFilterChange = (
    values: FilterValues<keyof NotificationChoice>,
    changed: string,
  ) => {
    const choice = values as NotificationChoice;
    if (changed === "application") this.showApplication(choice.application);
    else this.restart(choice);
  };

  private readonly onDateRangeChange = (period: ChosenPeriod) => this.restart(this.state.choice, period);

  private readonly onPaginationChange = (page: number, pageSize: number) =>
    this.setState({ page, pageSize, items: undefined }, () => void this.fetchNotifications(true));

  private readonly retry = () => void this.fetchNotifications();

  private list() {
    const { items, choice } = this.state;
    if (!items) return <SkeletonRows count={2} />;
    if (items.kind !== "done") return <LoadFailure failure={items} onRetry={this.retry} />;
    const shown = keptRows(items.reply, this.filtersFor(choice), choice);
    if (shown.length === 0) return <NoNotifications category={choice.category} />;
    return (
      <NotificationList
        items={[...shown]}
        time_format={this.props.user_preferences.time_format}
        workOrderPath={(service_id) => workOrderPath(this.viewer, service_id, this.props.isServed)}
      />
    );
  }

  override render() {
    const { offers, things, choice, period, items, failure, page, pageSize, total, last_24_hr } = this.state;
    const last_24_hr_count = last_24_hr?.length ?? 0;
    const filters = this.filtersFor(choice);
    return (
      <ListPage
        id="user-full-notification-view"
        title={
          <>
            <BellOutlined aria-hidden /> All Notifications
            <AntBadge count={last_24_hr_count} overflowCount={99} />
            {last_24_hr_count > 0 && <small>in last 24 hours</small>}
          </>
        }
        isLoaded={this.viewer.side === "customer" || Boolean(offers ?? items)}
        onRetry={this.getAllCustomers}
        // Nothing is changed here, and the customers' answer chooses the filters anew.
        onLostAnswer={noop}
      >
        <NewDay onBegin={this.beginDay} />
        <div className={classes("notification-choices", this.viewer.side === "customer" && "of-customer")}>
          {filters.length > 0 && (
            <>
              <span>Filter by</span>
              <FilterSelectWithSearch
                {...filterBarOf(filters, choice, this.onCategoryThingFilterChange)}
                noSpaceForFilterTag
              />
            </>
          )}
          <RangeChooser period={period} onChange={this.onDateRangeChange} />
        </div>
        {offers?.kind === "failed" && (
          <FailedNotice
            isLine
            message="The customers could not be loaded."
            failure={offers}
            onRetry={this.getAllCustomers}
            onReturn={this.getAllCustomers}
          />
        )}
        {things?.kind === "failed" && (
          <FailedNotice
            isLine
            message="The things could not be loaded."
            failure={things}
            onRetry={this.getAllThings}
            onReturn={this.getAllThings}
          />
        )}
        {items?.kind === "done" && failure && (
          <FailedNotice
            isLine
            message="The newest notifications could not be loaded."
            failure={failure}
            onRetry={this.retry}
            onReturn={this.retry}
          />
        )}
        <NotificationCard page={page} pageSize={pageSize} total={total} onTurn={this.onPaginationChange}>
          {this.list()}
        </NotificationCard>
      </ListPage>
    );
  }
}
