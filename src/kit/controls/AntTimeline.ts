import { Timeline, type TimelineProps } from "antd";
import type { AntTimelineItemProps } from "./AntTimelineItem";
import { elementsOf } from "./elements";
import { kitControl } from "./kit-control";

/** Takes its entries as `AntTimelineItem` children or as `items`. */
export const AntTimeline = kitControl(Timeline, ({ children, ...rest }: TimelineProps) => ({
  items: elementsOf<AntTimelineItemProps>(children).map(
    ({ key, props: { children: content, dot, label, ...item } }) => ({
      ...item,
      key,
      content,
      icon: dot,
      title: label,
    }),
  ),
  ...rest,
}));
