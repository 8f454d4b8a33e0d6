import { useState } from "react";
import { listOf } from "@/data/lenient";
import type { EventType } from "@/data/records";
import { formatTime } from "@/data/time";
import { FormattedText } from "@/kit/text/FormattedText";
import { ALL_NOTIFICATIONS, EventPanel } from "@/kit/events/EventPanel";

interface EventItem {
  type: number;
  /** Of the thing. */
  name: string;
  event: string;
  /** Unix seconds. */
  date: number;
}

interface Props {
  data?: readonly EventItem[];
  type?: readonly EventType[];
  /** Id of the shown type. */
  selectedTab?: number;
  eventChange?: (type: number) => void;
  viewMore?: boolean;
  history?: { push(path: string): void };
  className?: string;
}

const rowOf = ({ name, event, date }: EventItem) => ({
  title: name,
  caption: (
    <span>
      <FormattedText text={event} />, {formatTime(date, "DD MMM YYYY, HH:mm")}
    </span>
  ),
});

/** All events of one type, with the number of every type's events. */
export function ActivityPanel({ type, selectedTab, eventChange, viewMore, history, ...props }: Props) {
  // The select keeps the user's choice, whatever the page makes of it.
  const [chosen, setChosen] = useState(selectedTab);
  const data = listOf(props.data);
  return (
    <EventPanel
      className={props.className}
      choices={listOf(type).map(({ id, name }) => ({
        id,
        name,
        count: data.filter((item) => item.type === id).length,
      }))}
      chosen={chosen}
      onChoose={(id) => {
        setChosen(id);
        eventChange?.(id);
      }}
      items={data.filter((item) => item.type === selectedTab)}
      rowOf={rowOf}
      onViewMore={viewMore ? () => history?.push(ALL_NOTIFICATIONS) : undefined}
    />
  );
}
