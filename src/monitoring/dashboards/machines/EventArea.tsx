import { memo } from "react";
import { getActivityData, type EventList } from "@/data/live";
import type { Thing, TimeFormat } from "@/data/records";
import type { Outcome } from "@/data/requests/outcome";
import { formatTimeByPreference } from "@/data/time";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { DashboardOptions } from "../../pieces/machines/options";

interface Props {
  /** Absent while they are asked for. */
  events?: Outcome<EventList>;
  onRetry(): void;
  things: readonly Thing[];
  /** The machines whose events are listed. */
  thing_ids: readonly number[];
  options: DashboardOptions;
  time_format?: TimeFormat;
  selectedTab: number;
  onTab(type: number): void;
}

/** What happened to the machines in the chosen days. */
export const EventArea = memo(function EventArea(props: Props) {
  const { events, things, thing_ids, options, time_format } = props;
  if (!events) return <SkeletonRows count={4} />;
  if (events.kind !== "done") {
    return (
      <FailedNotice message="The events could not be loaded." failure={events} onRetry={props.onRetry} />
    );
  }
  const items = getActivityData(events.reply.events, thing_ids, things, {
    textOf: options.eventText,
    keep: options.keepsEvent,
    formatDate: (at) => formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm"),
  });
  const { Activities = EventActivityPanel } = options;
  return (
    <Activities
      data={items}
      type={events.reply.event_types}
      selectedTab={props.selectedTab}
      eventChange={props.onTab}
    />
  );
});
