import { Component } from "react";
import { noop } from "es-toolkit";
import BellOutlined from "@ant-design/icons/BellOutlined";
import type { ClientApplication } from "@/data/requests/endpoint";
import { getEventsList } from "@/data/endpoints/data";
import { LiveFeed } from "@/data/live";
import {
  lastDayQuery,
  type NotificationItem,
  notificationsOf,
  onDayCount,
  withNews,
} from "@/data/notifications";
import { outcomeOf, settled } from "@/data/requests/outcome";
import { AntBadge } from "@/kit/controls/AntBadge";
import { notifyUser } from "@/kit/feedback/notify-user";

interface Props extends ClientApplication {
  /** Without it the bell only opens the notifications. */
  counts: boolean;
  onClick(): void;
}

interface State {
  counted: NotificationItem[];
}

const TRY_AGAIN_AFTER = 30_000;
const AN_HOUR = 3_600_000;
const MOST_SHOWN = 99;

/** Opens the notifications, and counts those of the last day and all that come since. */
export class NotificationBell extends Component<Props, State> {
  override state: State = { counted: [] };
  private feed?: LiveFeed;
  private stopListening = noop;

  override componentDidMount() {
    this.feed = new LiveFeed();
    if (!this.props.counts) return;
    void this.startCounting(this.feed);
    this.stopListening = onDayCount((counted) => this.setState({ counted }));
  }

  override componentWillUnmount() {
    this.feed?.close();
    this.stopListening();
  }

  /** Rejects when the platform is out of reach. */
  private async count(feed: LiveFeed) {
    const { client_id, application_id } = this.props;
    const answer = await getEventsList({ client_id, application_id }, lastDayQuery());
    const outcome = await outcomeOf(Promise.resolve(answer));
    if (feed.isClosed) return;
    if (outcome.kind === "done") {
      this.setState({ counted: notificationsOf(outcome.reply.events) });
    } else if (outcome.kind === "failed") notifyUser("error", `Notifications: ${outcome.message}`, "corner");
  }

  private async startCounting(feed: LiveFeed) {
    const { client_id, application_id } = this.props;
    const counted = await settled(this.count(feed));
    if (counted.kind !== "done") return feed.later(TRY_AGAIN_AFTER, () => void this.startCounting(feed));
    feed.open({
      subscriptions: () => ({ events: { client_id, application_id } }),
      catchUp: () => this.count(feed),
      onData: ({ event_data }) =>
        this.setState(({ counted }) => ({ counted: withNews(counted, notificationsOf(event_data)) })),
    });
    this.renewLater(feed);
  }

  /** What happened more than a day ago leaves the count. */
  private renewLater(feed: LiveFeed) {
    feed.later(AN_HOUR, () => {
      void settled(this.count(feed));
      this.renewLater(feed);
    });
  }

  override render() {
    const notification_count = this.state.counted.length;
    // Who steers by voice says what the badge shows.
    const badge = notification_count > MOST_SHOWN ? `, shown as ${MOST_SHOWN}+` : "";
    const label =
      notification_count > 0
        ? `Notifications, ${notification_count} in the last day${badge}`
        : "Notifications";
    return (
      <button type="button" className="app-header-button" aria-label={label} onClick={this.props.onClick}>
        <AntBadge count={notification_count} overflowCount={MOST_SHOWN} size="small" offset={[2, 0]}>
          <BellOutlined />
        </AntBadge>
      </button>
    );
  }
}
