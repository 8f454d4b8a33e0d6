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

/** Why a change wasn't made. Without an answer nobody knows whether it was. For changes that can be sent twice. */
export const changeFailure = ({ message }: Failure) =>
  message === UNABLE_TO_LOAD
    ? "The connection was lost. This may not have been saved: please try again."
    : message;

/** Tells the user how a change has ended, and the caller whether it was done. */
export function tellOutcome(outcome: Outcome<unknown>, doneText?: string): boolean {
  if (outcome.kind !== "done") notifyUser("error", outcome.message);
  else if (doneText) notifyUser("success", doneText);
  return outcome.kind === "done";
}
