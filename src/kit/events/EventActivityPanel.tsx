import { listOf } from "@/data/lenient";
import type { ActivityItem } from "@/data/live";
import type { EventType } from "@/data/records";
import { formatTime, now } from "@/data/time";
import { FormattedText } from "@/kit/text/FormattedText";
import { ALL_NOTIFICATIONS, EventPanel } from "./EventPanel";
import { NoEvents } from "./NoEvents";

interface Props {
  /** Newest first. */
  data?: readonly ActivityItem[];
  type?: readonly EventType[];
  /** Id of the shown type. */
  selectedTab?: number;
  eventChange?: (type: number) => void;
  /** The events are all of one thing. */
  singleThingActivity?: boolean;
  /** Leads on to all notifications when there are more events than `threshold`. */
  viewMore?: boolean;
  threshold?: number;
  history?: { push(path: string): void };
}

/** Events of this type are listed for a page that selects it, but never offered. */
const NOT_OFFERED = 3;

/** The recent events of dashboards and detailed views, and how many of them are of today. */
export function EventActivityPanel(props: Props) {
  const { selectedTab, eventChange, singleThingActivity, viewMore, threshold = Infinity, history } = props;
  const today = formatTime(now(), "DD MMM YYYY");
  const isNew = ({ date }: ActivityItem) => date.split(",")[0] === today;
  const tagged = listOf(props.data).filter(({ tags }) => tags?.length);
  const ofToday = tagged.filter(isNew);
  const shown = tagged.filter(({ type }) => type === selectedTab);
  const choices = listOf(props.type)
    .filter(({ id }) => id !== NOT_OFFERED)
    .map(({ id, name }) => ({
      id,
      name,
      count: ofToday.filter(({ type }) => type === id).length || undefined,
    }));

  const rowOf = (item: ActivityItem) => ({
    title: (
      <>
        <FormattedText text={item.event} />
        {!singleThingActivity && <span className="event-thing"> - {item.name}</span>}
      </>
    ),
    caption: (
      <>
        {item.date}
        {isNew(item) && <span className="event-new">New</span>}
      </>
    ),
  });

  return (
    <EventPanel
      choices={choices}
      chosen={selectedTab}
      onChoose={(id) => eventChange?.(Number.parseInt(String(id), 10))}
      hasButtons={!singleThingActivity}
      items={shown.filter(({ event }) => event)}
      rowOf={rowOf}
      empty={<NoEvents type={selectedTab} />}
      onViewMore={viewMore && shown.length > threshold ? () => history?.push(ALL_NOTIFICATIONS) : undefined}
    />
  );
}
