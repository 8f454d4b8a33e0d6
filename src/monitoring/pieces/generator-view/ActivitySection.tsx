import { useState } from "react";
import type { PageProps } from "@/data/access";
import { addLiveEvents, getActivityData, getEvents } from "@/data/live";
import type { Event, EventType, Thing } from "@/data/records";
import type { PlatformSocket } from "@/data/socket";
import { formatTime, lastDays } from "@/data/time";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { LoadedPart } from "../LoadedPart";
import { Section } from "./Section";

interface Props {
  page: PageProps;
  thing: Thing;
  socket: PlatformSocket;
  isPhone: boolean;
}

interface Happened {
  events: Event[];
  event_types: EventType[];
}

/** What the rule is called that noticed it, else what the message says behind the thing's name. */
function textOf({ details, message }: Event): string {
  const text = message?.split(" - ")[1];
  return details?.rule_template_name || (text ? ` - ${text}` : "");
}

const ACTIVITY = 2;

function Events({ events, event_types, thing, isPhone }: Happened & Omit<Props, "page" | "socket">) {
  const [type, setType] = useState(ACTIVITY);
  return (
    <EventActivityPanel
      data={getActivityData(events, [thing.id], [thing], {
        textOf,
        formatDate: (at) => formatTime(at, "DD MMM YYYY, HH:mm"),
      })}
      type={event_types}
      selectedTab={type}
      eventChange={setType}
      singleThingActivity={!isPhone}
    />
  );
}

/** What happened to the generator in the last days. */
export const ActivitySection = ({ page, socket, ...props }: Props) => (
  <Section className="generator-activity" title="Activity & Violation">
    <LoadedPart
      load={() => getEvents(page, lastDays(30), props.thing.id)}
      socket={socket}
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
