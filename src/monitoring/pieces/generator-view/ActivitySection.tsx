import { useState } from "react";
import { addLiveEvents, getActivityData, getEvents, type EventList } from "@/data/live";
import { lastDays, startOf } from "@/data/time";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { LoadedPart } from "../LoadedPart";
import { momentText } from "./clock";
import type { ActivityOptions } from "./options";
import { Section } from "./Section";
import type { SectionProps } from "./section-props";

interface Props extends SectionProps {
  options: ActivityOptions;
  isPhone: boolean;
}

const ACTIVITY = 2;

function Events({ events, event_types, thing, clock, options, isPhone }: EventList & Props) {
  const [type, setType] = useState(ACTIVITY);
  const { textOf, Panel = EventActivityPanel } = options;
  return (
    <Panel
      data={getActivityData(events, [thing.id], [thing], {
        textOf: (event) => textOf(event, thing),
        formatDate: (at) => momentText(clock, at),
      })}
      type={event_types}
      selectedTab={type}
      eventChange={setType}
      singleThingActivity={!isPhone}
    />
  );
}

/** What happened to the machine in the last days. */
export const ActivitySection = (props: Props) => (
  <Section className="generator-activity" title="Activity & Violation">
    <LoadedPart
      // Today's are marked as new, and it is another day for a page that stays open.
      key={startOf("day")}
      load={() => getEvents(props.page, lastDays(30), props.thing.id)}
      socket={props.socket}
      thing_id={props.thing.id}
      follow={(list: EventList, { event_data }) => addLiveEvents(list, event_data)}
      failure="The events could not be loaded."
    >
      {(list) => <Events {...props} {...list} />}
    </LoadedPart>
  </Section>
);
