import { listOf } from "../lenient";
import type { Event, EventTag, Thing } from "../records";
import { findByThing, thingIdOf } from "./lookup";

export interface ActivityItem {
  /** Name of the thing. */
  name: string;
  event: string;
  type?: number | string;
  tags?: EventTag[];
  unixDate: number;
  date: string;
}

export interface ActivityOptions {
  /** What the page calls an event; by default the name of the rule that raised it. */
  textOf?(event: Event): string;
  formatDate(at: number): string;
  /** Leaves out events that a thing's kind doesn't show. */
  keep?(event: Event, thing: Thing | undefined): boolean;
  /** Of each thing. */
  limit?: number;
}

const ruleNameOf = (event: Event) => event.details?.rule_template_name || "NA";

/** The events of the given things for the activity panel, newest first. */
export function getActivityData(
  events: readonly Event[] | undefined,
  thing_ids: readonly number[],
  things: readonly Thing[] | undefined,
  { textOf = ruleNameOf, formatDate, keep = () => true, limit = 500 }: ActivityOptions,
): ActivityItem[] {
  const counts = new Map(thing_ids.map((id) => [id, 0]));
  const items: ActivityItem[] = [];
  for (const event of listOf(events)) {
    if (event.entity_type && event.entity_type !== "thing") continue;
    const id = thingIdOf(event.entity_id);
    const count = counts.get(id) ?? limit;
    const thing = findByThing(things, id);
    if (count >= limit || !keep(event, thing)) continue;
    counts.set(id, count + 1);
    items.push({
      name: thing?.name ?? "",
      event: textOf(event),
      type: event.type,
      tags: event.tags,
      unixDate: event.generated_at,
      date: formatDate(event.generated_at),
    });
  }
  return items.sort((one, other) => other.unixDate - one.unixDate);
}
