import type { Failure, Outcome } from "@/data/requests/outcome";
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

/** Why a change wasn't made. Without an answer nobody knows whether it was. */
export const changeFailure = ({ message }: Failure) =>
  message === UNABLE_TO_LOAD ? "Something Went Wrong. This may not have been saved." : message;

/** Tells the user how work has ended, and the caller whether it was done. What has a `doneText` is a change. */
export function tellOutcome(outcome: Outcome<unknown>, doneText?: string): boolean {
  if (outcome.kind !== "done") notifyUser("error", doneText ? changeFailure(outcome) : outcome.message);
  else if (doneText) notifyUser("success", doneText);
  return outcome.kind === "done";
}
