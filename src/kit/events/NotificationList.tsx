import { createElement } from "react";
import AlertOutlined from "@ant-design/icons/AlertOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import ToolOutlined from "@ant-design/icons/ToolOutlined";
import WarningOutlined from "@ant-design/icons/WarningOutlined";
import { Link } from "react-router";
import { groupByDay, type NotificationCategory, type NotificationItem } from "@/data/notifications";
import type { TimeFormat } from "@/data/records";
import { formatClockTimeByPreference } from "@/data/time";
import { phone } from "@/phone";
import "./NotificationList.css";

interface Props {
  items: NotificationItem[];
  time_format?: TimeFormat;
  /** Where a thing is shown; nothing for one that the user has no page for. */
  thingPath?(thing_id: number): string | undefined;
  workOrderPath(service_id: number): string | undefined;
  onLeave?(): void;
}

const icons: Record<NotificationCategory, typeof AlertOutlined> = {
  Fault: AlertOutlined,
  Violation: WarningOutlined,
  Activity: ThunderboltOutlined,
  Maintenance: ToolOutlined,
};

/** Work orders open beside the notifications where there is room for a second window. */
const hasWindows = phone.platform === "browser";

type EntryProps = Omit<Props, "items"> & { item: NotificationItem };

function Entry({ item, time_format, thingPath, workOrderPath, onLeave }: EntryProps) {
  const { message, category, timestamp, thing_id, service_id } = item;
  const path = thingPath?.(thing_id);
  const orderPath = service_id ? workOrderPath(service_id) : undefined;
  return (
    <li className="notification-entry">
      <span className={`notification-icon ${category.toLowerCase()}`} title={category}>
        {createElement(icons[category], { "aria-label": category })}
      </span>
      <div className="notification-text">
        {path ? (
          <Link to={path} className="notification-thing" onClick={onLeave}>
            {message}
          </Link>
        ) : (
          message
        )}
        {orderPath && (
          <Link
            to={orderPath}
            className="notification-view"
            target={hasWindows ? "_blank" : undefined}
            onClick={hasWindows ? undefined : onLeave}
          >
            View
          </Link>
        )}
      </div>
      <time>{formatClockTimeByPreference(time_format, timestamp, "HH:mm")}</time>
    </li>
  );
}

/** Events have no ids of their own. Who reads keeps his place when new ones come above, so no place is counted. */
function keyOf({ timestamp, thing_id }: NotificationItem, before: NotificationItem[]) {
  const twins = before.filter((item) => item.timestamp === timestamp && item.thing_id === thing_id);
  return `${timestamp} ${thing_id} ${twins.length}`;
}

export const NotificationList = ({ items, ...entry }: Props) =>
  groupByDay(items).map(({ day, items: ofDay }) => (
    <section key={day} className="notification-day">
      <h3>{day}</h3>
      <ul>
        {ofDay.map((item, index) => (
          <Entry key={keyOf(item, ofDay.slice(0, index))} item={item} {...entry} />
        ))}
      </ul>
    </section>
  ));
