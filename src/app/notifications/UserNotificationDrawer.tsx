import { Component } from "react";
import BellOutlined from "@ant-design/icons/BellOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { Link } from "react-router";
import { firstApplication } from "@/data/access";
import type { Id } from "@/data/requests/endpoint";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { LiveFeed } from "@/data/live";
import {
  allQuery,
  applicationChoices,
  type Choice,
  eventViewerOf,
  firstPartner,
  lastDayQuery,
  newestOf,
  type NotificationItem,
  notificationsOf,
  partnerChoices,
  requestEvents,
  tellDayCount,
  withNews,
  workOrderPath,
} from "@/data/notifications";
import type { Customer } from "@/data/records";
import { RequestSlots } from "@/data/requests/slots";
import { type Failure, outcomeOf, withReason } from "@/data/requests/outcome";
import { together } from "@/data/socket";
import { AntBadge } from "@/kit/controls/AntBadge";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AntTabs } from "@/kit/controls/AntTabs";
import { NotificationList } from "@/kit/events/NotificationList";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { firstFailureTeller, notifyUser } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { AccessState } from "../access/state";
import { isServed, type PageRoute } from "../routes";
import { NotificationFilters } from "./NotificationFilters";
import { thingPath } from "./thing-path";
import "./notifications.css";

interface Props {
  clientId: Id;
  access: AccessState;
  routes: PageRoute[];
  handleAppNotificationClose(): void;
}

/** Whose events the platform's own applications show. */
interface Selection {
  application_tree: Choice[];
  selected_application?: number;
  all_partners: Customer[];
  selected_partner?: number;
}

interface State extends Selection {
  /** As many as are shown; nothing while they are loading. */
  user_all_notifications?: NotificationItem[];
  failure?: Failure;
  /** Nothing until they were counted: the events that come live would pass for all. */
  last_24_hr?: NotificationItem[];
}

const MOST_SHOWN = 50;
const nothingToSelect: Selection = { application_tree: [], all_partners: [] };

/** What happened to the user's things, the newest first, with what happens while it is open. */
export default class UserNotificationDrawer extends Component<Props, State> {
  override state: State = nothingToSelect;
  private readonly requests = new RequestSlots();
  private feed?: LiveFeed;
  private readonly tellFirstFailure = firstFailureTeller();

  private readonly viewer = eventViewerOf(this.props.clientId, this.props.access.application_id!);

  override componentDidMount() {
    this.feed = new LiveFeed();
    void this.start(this.feed);
  }

  override componentWillUnmount() {
    this.feed?.close();
    this.requests.close();
  }

  private async start(feed: LiveFeed) {
    if (this.viewer.side !== "customer") {
      const selection = await this.getAllCustomers(feed);
      if (!feed.isClosed) this.setState(selection, this.fetchNotifications);
      return;
    }
    const fetchBoth = () => together([this.fetchCount(feed), this.fetchNotifications()]);
    await fetchBoth();
    feed.open({
      catchUp: fetchBoth,
      subscriptions: () => ({ events: this.viewer.own }),
      onData: ({ event_data }) => {
        const added = notificationsOf(event_data);
        this.setState(({ user_all_notifications: listed, last_24_hr }) => ({
          user_all_notifications: listed && newestOf(withNews(listed, added), MOST_SHOWN),
          last_24_hr: last_24_hr && withNews(last_24_hr, added),
        }));
      },
    });
  }

  private async getAllCustomers(feed: LiveFeed): Promise<Selection> {
    // The store's events come from all applications at once.
    if (this.viewer.isStore) return nothingToSelect;
    const outcome = await outcomeOf(getClientCustomersList(this.props.clientId));
    if (outcome.kind !== "done") {
      if (!feed.isClosed && outcome.kind === "failed")
        notifyUser(
          "error",
          withReason("The applications and partners to choose from could not be loaded.", outcome),
          "corner",
        );
      return nothingToSelect;
    }
    const { reply } = outcome;
    const application_tree = applicationChoices(reply);
    const selected_application = firstApplication(application_tree);
    const all_partners = reply.customers ?? [];
    const selected_partner = firstPartner(this.viewer, all_partners, selected_application);
    return { application_tree, selected_application, all_partners, selected_partner };
  }

  private async fetchCount(feed: LiveFeed) {
    const outcome = await outcomeOf(requestEvents(this.viewer, {}, lastDayQuery()));
    if (feed.isClosed) return outcome;
    this.tellFirstFailure(outcome);
    if (outcome.kind !== "done") return outcome;
    const last_24_hr = notificationsOf(outcome.reply.events);
    this.setState({ last_24_hr });
    tellDayCount(last_24_hr);
  }

  /** What is shown stays while it is asked for again, and when that fails. */
  private readonly fetchNotifications = async () => {
    const isCurrent = this.requests.claim("notifications");
    this.setState({ failure: undefined });
    const { selected_application: application, selected_partner: partner } = this.state;
    const outcome = await outcomeOf(requestEvents(this.viewer, { application, partner }, allQuery));
    if (!isCurrent()) return;
    if (outcome.kind === "done") {
      const all = notificationsOf(outcome.reply.events, this.viewer.isStore);
      this.setState({ user_all_notifications: newestOf(all, MOST_SHOWN) });
    } else {
      this.setState({ failure: outcome });
    }
    return outcome;
  };

  private readonly onApplication = (selected_application: number) => {
    const selected_partner = firstPartner(this.viewer, this.state.all_partners, selected_application);
    this.setState(
      { selected_application, selected_partner, user_all_notifications: undefined },
      this.fetchNotifications,
    );
  };

  private readonly onPartner = (selected_partner: number) =>
    this.setState({ selected_partner, user_all_notifications: undefined }, this.fetchNotifications);

  private readonly thingPath = (thing_id: number) =>
    thingPath(this.props.access, this.props.routes, thing_id);

  private readonly workOrderPath = (service_id: number) =>
    workOrderPath(this.viewer, service_id, (path) => isServed(this.props.routes, path));

  private readonly leave = () => {
    // The page that is open may go on with another thing. Back leads to where it was before.
    setTimeout(() => window.scrollTo(0, 0));
    this.props.handleAppNotificationClose();
  };

  private renderList() {
    const { user_all_notifications, failure, last_24_hr } = this.state;
    const last_24_hr_count = last_24_hr?.length ?? 0;
    if (!user_all_notifications) {
      if (failure) return <FailedNotice failure={failure} onRetry={this.fetchNotifications} />;
      return <SkeletonRows count={3} rows={2} />;
    }
    if (user_all_notifications.length === 0) {
      return (
        <div className="notifications-empty">
          <BellOutlined />
          <p>No notifications</p>
        </div>
      );
    }
    return (
      <>
        {last_24_hr_count > 0 && (
          <p className="notifications-received">
            Received {last_24_hr_count} notification{last_24_hr_count > 1 && "s"} in last 24 hours
          </p>
        )}
        <NotificationList
          items={user_all_notifications}
          time_format={this.props.access.user_preferences?.time_format}
          thingPath={this.thingPath}
          workOrderPath={this.workOrderPath}
          onLeave={this.leave}
        />
      </>
    );
  }

  override render() {
    const { access, routes, handleAppNotificationClose } = this.props;
    const { last_24_hr, application_tree, selected_application, all_partners, selected_partner } = this.state;
    const chosen = selected_application ? `?selected_application=${selected_application}` : "";
    const allPath = `/${access.app_name}/user-notifications${chosen}`;
    return (
      <AntDrawer
        visible
        placement="right"
        width="min(420px, 100vw)"
        closable={false}
        className="notification-drawer"
        aria-label="All Notifications"
        onClose={handleAppNotificationClose}
      >
        <header>
          <h2>
            <BellOutlined /> All Notifications <AntBadge count={last_24_hr?.length ?? 0} overflowCount={99} />
          </h2>
          <button
            type="button"
            className="app-header-button"
            aria-label="Close"
            onClick={handleAppNotificationClose}
          >
            <CloseOutlined />
          </button>
        </header>
        {application_tree.length > 0 && (
          <NotificationFilters
            applications={application_tree}
            selected_application={selected_application}
            onApplication={this.onApplication}
            partners={
              this.viewer.side === "owner" ? partnerChoices(all_partners, selected_application) : undefined
            }
            selected_partner={selected_partner}
            onPartner={this.onPartner}
          />
        )}
        <div className="notification-drawer-list">
          <AntTabs items={[{ key: "all_notifications", label: "All", children: this.renderList() }]} />
        </div>
        {isServed(routes, allPath) && (
          <footer>
            <Link to={allPath} className="klvr-button" onClick={handleAppNotificationClose}>
              View All Notifications
            </Link>
          </footer>
        )}
      </AntDrawer>
    );
  }
}
