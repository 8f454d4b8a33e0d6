import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { AntNotification } from "./AntNotification";

/** How a request went, told in the corner of the screen. A refusal may come without a reason. */
export const openNotification = (type: "success" | "error" | "warning", message?: string) =>
  AntNotification({
    type,
    message: message || (type === "error" && UNABLE_TO_LOAD),
    placement: "bottomLeft",
    className: `alert-${type}`,
  });
