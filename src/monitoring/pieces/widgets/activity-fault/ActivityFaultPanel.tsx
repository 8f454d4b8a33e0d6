import type { ActivityItem } from "@/data/live";
import { isPhone } from "@/data/screen";
import { EventPanel, type EventRow } from "@/kit/events/EventPanel";
import { NoEvents } from "@/kit/events/NoEvents";
import { FormattedText } from "@/kit/text/FormattedText";
import { faultRowOf, FaultStatusPanel, FaultSwitch, NoFaults } from "./FaultStatusPanel";
import type { ActivityRecord, FaultRecord, FaultStatus } from "./records";

interface Props {
  activities: ActivityRecord;
  fault_data: FaultRecord;
  /** Id of an event type, or "fault" for the faults, which phones show in the same place. */
  selectedTab: number | "fault";
  eventChange(tab: number | "fault"): void;
  /** Only the faults that the thing has now. */
  view_active_fault?: boolean;
  faultSwitchChange?(isOn: boolean): void;
}

/** Wide windows have no place for events of this type. */
const ONLY_ON_PHONES = 3;
/** More is no line of a list. */
const LONGEST_EVENT = 250;
/** Stands among the ids of event types, which begin with 1. */
const FAULTS = 0;

interface ShownEvent extends ActivityItem {
  isNew: boolean;
}

const isTagged = ({ tags }: ActivityItem) => Boolean(tags?.length);

function eventsOf({ todayActivities, activityViolance }: ActivityRecord, type: number | "fault") {
  const marked = (items: readonly ActivityItem[], isNew: boolean): ShownEvent[] =>
    items
      .filter((item) => isTagged(item) && item.type === type)
      .filter(({ event }) => event && event.length <= LONGEST_EVENT)
      .map((item) => ({ ...item, isNew }));
  return [...marked(todayActivities, true), ...marked(activityViolance, false)];
}

const eventRowOf = ({ event, date, isNew }: ShownEvent): EventRow => ({
  title: <FormattedText text={event} />,
  caption: (
    <>
      {date}
      {isNew && <span className="event-new">New</span>}
    </>
  ),
});

/** What a machine did, what went wrong, and the state of each of its faults. */
export function ActivityFaultPanel(props: Props) {
  const { activities, fault_data, selectedTab, eventChange } = props;
  const types = activities.eventTypesArray
    .filter(({ id }) => isPhone() || id !== ONLY_ON_PHONES)
    .map(({ id, name }) => ({
      id,
      name,
      count:
        activities.todayActivities.filter((item) => isTagged(item) && item.type === id).length || undefined,
    }));
  const choose = (id: number) => eventChange(id === FAULTS ? "fault" : id);
  const choice = { hasButtons: true, onChoose: choose };

  if (isPhone() && selectedTab === "fault") {
    return (
      <EventPanel<FaultStatus>
        {...choice}
        choices={[...types, { id: FAULTS, name: "Fault Status" }]}
        chosen={FAULTS}
        items={fault_data.faultParams}
        rowOf={(fault) => faultRowOf(fault, fault_data.isOutdated)}
        empty={<NoFaults faults={fault_data} />}
      >
        <FaultSwitch faults={fault_data} {...props} />
      </EventPanel>
    );
  }
  const events = (
    <EventPanel<ShownEvent>
      {...choice}
      choices={isPhone() ? [...types, { id: FAULTS, name: "Fault Status" }] : types}
      chosen={Number(selectedTab)}
      items={eventsOf(activities, selectedTab)}
      rowOf={eventRowOf}
      empty={<NoEvents type={Number(selectedTab)} />}
    />
  );
  if (isPhone()) return events;
  return (
    <div className="activity-fault">
      {events}
      <FaultStatusPanel faults={fault_data} {...props} />
    </div>
  );
}
