import type { Outcome } from "@/data/requests/outcome";
import { UNABLE_TO_LOAD } from "@/data/requests/services";

/** A change that failed without a reason is not told in the words of a failed load. */
export const withReason = <Reply>(outcome: Outcome<Reply>, message: string): Outcome<Reply> =>
  outcome.kind !== "done" && outcome.message === UNABLE_TO_LOAD ? { ...outcome, message } : outcome;
