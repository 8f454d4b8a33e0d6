import { RequestFailure } from "./RequestFailure";

/** The one record of a reply that was asked for. `what` begins the sentence that says that it is gone. */
export function foundAmong<Stored>(
  records: readonly Stored[] | undefined,
  isIt: (record: Stored) => boolean,
  what: string,
): Stored {
  const found = records?.find(isIt);
  if (!found) throw new RequestFailure("failed", `${what} could not be found.`);
  return found;
}
