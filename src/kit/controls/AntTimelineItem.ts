import type { TimelineItemProps } from "antd";

export type AntTimelineItemProps = Omit<TimelineItemProps, "key">;

/** One entry of `AntTimeline`, which reads it: alone it draws nothing. */
export const AntTimelineItem = (_props: AntTimelineItemProps) => null;
