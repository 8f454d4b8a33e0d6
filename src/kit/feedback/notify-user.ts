import type { Failure, Outcome } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { isPhone } from "@/data/screen";
import { AntMessage } from "./AntMessage";
import { openNotification } from "./open-notification";

/** A toast on a phone, where a notification would cover the buttons; elsewhere a notification. */
export function notifyUser(type: "success" | "error" | "warning", message?: string): void {
  if (isPhone()) AntMessage(type, message || UNABLE_TO_LOAD);
  else openNotification(type, message);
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
