import { memo } from "react";
import { getActivityData, type EventList } from "@/data/live";
import type { Thing, TimeFormat } from "@/data/records";
import type { Failure } from "@/data/requests/outcome";
import { formatTimeByPreference } from "@/data/time";
import { EventActivityPanel } from "@/kit/events/EventActivityPanel";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { DashboardOptions } from "../../pieces/machines/options";

interface Props {
  /** Absent while they are asked for. */
  events?: EventList;
  /** Why those last asked for could not be had. */
  failure?: Failure;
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
  const { events, failure, things, thing_ids, options, time_format } = props;
  const failed = (message: string) => (
    <FailedNotice message={message} failure={failure} onRetry={props.onRetry} />
  );
  if (!events) return failure ? failed("The events could not be loaded.") : <SkeletonRows count={4} />;
  const items = getActivityData(events.events, thing_ids, things, {
    textOf: options.eventText,
    keep: options.keepsEvent,
    formatDate: (at) => formatTimeByPreference(time_format, at, "DD MMM YYYY, HH:mm"),
  });
  const { Activities = EventActivityPanel } = options;
  return (
    <>
      {failure && failed("The events could not be loaded. These are the ones shown before.")}
      <Activities
        data={items}
        type={events.event_types}
        selectedTab={props.selectedTab}
        eventChange={props.onTab}
      />
    </>
  );
});
