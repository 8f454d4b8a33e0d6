import { useState } from "react";
import { addLiveEvents, getActivityData, getEvents } from "@/data/live";
import type { Event, EventType } from "@/data/records";
import { lastDays } from "@/data/time";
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

interface Happened {
  events: Event[];
  event_types: EventType[];
}

const ACTIVITY = 2;

function Events({ events, event_types, thing, clock, options, isPhone }: Happened & Props) {
  const [type, setType] = useState(ACTIVITY);
  const { textOf, Panel = EventActivityPanel } = options;
  return (
    <Panel
      data={getActivityData(events, [thing.id], [thing], {
        textOf,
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
      load={() => getEvents(props.page, lastDays(30), props.thing.id)}
      socket={props.socket}
      thing_id={props.thing.id}
      follow={(happened: Happened, { event_data }) =>
        event_data.length > 0 ? { ...happened, events: addLiveEvents(happened.events, event_data) } : happened
      }
      failure="The events could not be loaded."
    >
      {(happened) => <Events {...props} {...happened} />}
    </LoadedPart>
  </Section>
);
