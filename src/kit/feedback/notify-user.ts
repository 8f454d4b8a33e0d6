import { once } from "es-toolkit";
import type { Outcome } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { isPhone } from "@/data/screen";
import { AntMessage } from "./AntMessage";
import { openNotification } from "./open-notification";

/** A "toast" shows at the top for a moment; in the "corner" a notification stays longer, and can be closed. */
export type NoticePlace = "toast" | "corner";

/**
 * Tells the user something in a sentence: by a toast on a phone, where a notification would cover the
 * buttons, elsewhere in the corner. Some pages have a place of their own for all widths.
 */
export function notifyUser(
  type: "success" | "error" | "warning",
  message?: string,
  place: NoticePlace = isPhone() ? "toast" : "corner",
): void {
  if (place === "corner") openNotification(type, message);
  else AntMessage(type, message || (type === "error" && UNABLE_TO_LOAD));
}

/** Tells why the first load failed. Those that renew it may fail, too, while a phone finds its network again. */
export const firstFailureTeller = () =>
  once((outcome: Outcome<unknown>) => {
    if (outcome.kind === "failed") notifyUser("error", outcome.message, "corner");
  });

/** Tells the user how work has ended, and the caller whether it was done. */
export function tellOutcome(outcome: Outcome<unknown>, doneText?: string, place?: NoticePlace): boolean {
  if (outcome.kind !== "done") notifyUser("error", outcome.message, place);
  else if (doneText) notifyUser("success", doneText, place);
  return outcome.kind === "done";
}
