import type { ActivityItem } from "@/data/live";
import type { EventType } from "@/data/records";
import { EventPanel } from "@/kit/events/EventPanel";
import { FormattedText } from "@/kit/text/FormattedText";

export interface ActivityPanelProps {
  /** Newest first. */
  data: readonly ActivityItem[];
  type: readonly EventType[];
  /** Id of the shown type. */
  selectedTab: number;
  eventChange(type: number): void;
  /** The events are all of one thing. */
  singleThingActivity?: boolean;
}

/** All events of a type, told by what happened alone: for machines that are watched through their tank. */
export const DashboardActivityPanel = (props: ActivityPanelProps) => (
  <EventPanel
    choices={props.type}
    chosen={props.selectedTab}
    onChoose={props.eventChange}
    hasButtons={!props.singleThingActivity}
    items={props.data.filter(({ type, event }) => type === props.selectedTab && event)}
    rowOf={({ name, event, date }) => ({
      title: (
        <>
          <FormattedText text={event} />
          {!props.singleThingActivity && <span className="event-thing"> - {name}</span>}
        </>
      ),
      caption: date,
    })}
  />
);
