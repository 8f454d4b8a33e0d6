import type { ReactNode } from "react";
import type { NotificationPlacement } from "antd/es/notification/interface";
import { readingTime, services } from "./services";

interface Notification {
  type?: "success" | "error" | "warning" | "info" | "open" | "";
  message?: ReactNode;
  description?: ReactNode;
  placement?: NotificationPlacement | "";
  className?: string;
  /** In seconds; with 0 it stays until somebody closes it. Without one, as long as it takes to read. */
  duration?: number;
}

/** A notification in a corner of the screen: the result of a request, a failure, a warning. */
export function AntNotification({
  type,
  message,
  description,
  placement,
  className,
  duration = readingTime(type ?? "", 4.5, message, description),
}: Notification) {
  services.notification[type || "open"]({
    title: message ?? "",
    description: description ?? "",
    placement: placement || "bottomLeft",
    className: className ?? "",
    duration,
  });
}
