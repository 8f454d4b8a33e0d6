import { partition } from "es-toolkit";
import { getActivityData } from "@/data/live";
import type { Event, EventType, Thing, TimeFormat } from "@/data/records";
import { formatTimeByPreference } from "@/data/time";
import { newsOf } from "../../pieces/event-texts";
import type { ActivityRecord } from "../../pieces/widgets/activity-fault/records";

const MOST_EVENTS = 100;

/** The newest events of a thing, those since the start of today apart. */
export function activityRecordOf(
  events: readonly Event[],
  eventTypesArray: readonly EventType[],
  thing: Thing,
  today: number,
  time_format?: TimeFormat,
): ActivityRecord {
  // Today's say only what happened; older ones add what the message has behind the thing's name.
  const textOf = (event: Event) => {
    const rule = event.details?.rule_template_name ?? "";
    const text = newsOf(event, thing);
    return !text || text === rule || (rule && event.generated_at >= today) ? rule : `${rule} - ${text}`;
  };
  const items = getActivityData(events, [thing.id], [thing], {
    textOf,
    formatDate: (at) => formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm"),
    limit: MOST_EVENTS,
  });
  const [todayActivities, activityViolance] = partition(items, ({ unixDate }) => unixDate >= today);
  return { todayActivities, activityViolance, eventTypesArray };
}
