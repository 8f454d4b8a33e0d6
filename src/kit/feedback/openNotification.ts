import { AntNotification } from "./AntNotification";

/** How a request went, told in the corner of the screen. */
export const openNotification = (type: "success" | "error", message?: string) =>
  AntNotification({ type, message, placement: "bottomLeft", className: `alert-${type}` });
