import { getThingInfo, updateThingDetails } from "@/data/endpoints/things";
import type { ThingInfo, ThingRecord } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { laidOver } from "./laid-over";

const parts = ["thing_details", "thing_templates"] as const;

interface Edit {
  /** The thing as the page has read it. */
  read: ThingInfo;
  edited: ThingRecord;
  /** What the page sends of a thing in which nothing was changed. */
  untouched(thing: ThingInfo): ThingRecord;
}

/** What was sent of a reading without an answer: it may be stored, and the user may have thought better of it. */
const unanswered = new WeakMap<ThingInfo, ThingRecord[]>();

function withChanges(record: ThingRecord, before: ThingRecord, edited: ThingRecord): ThingRecord {
  const changed = laidOver(record, before, edited);
  for (const part of parts) {
    if (edited[part]) changed[part] = laidOver({ ...record[part] }, before[part], edited[part]);
  }
  return changed;
}

/** What has been changed on the page, over the thing as it is stored by now. */
const overNewest = (now: ThingInfo, { read, edited, untouched }: Edit) =>
  [untouched(read), ...(unanswered.get(read) ?? [])].reduce(
    (record, before) => withChanges(record, before, edited),
    untouched(now),
  );

/**
 * Saves a thing, and gives it as it is stored then. A save replaces the whole record, and others may have
 * saved theirs since the page was opened: phones keep one open for hours.
 */
export async function replaceThing(
  ids: Parameters<typeof getThingInfo>[0],
  edit: Edit,
  options?: Parameters<typeof getThingInfo>[1],
): Promise<ThingInfo & ThingRecord> {
  const asked = await outcomeOf(getThingInfo(ids, options));
  if (asked.kind !== "done")
    throw new RequestFailure(asked.kind, `The thing was not saved. ${asked.message}`);
  const now = asked.reply as ThingInfo;
  const record = overNewest(now, edit);
  const sent = await outcomeOf(updateThingDetails(ids, record, options));
  if (sent.kind !== "done") {
    if (sent.mayBeDone) unanswered.set(edit.read, [...(unanswered.get(edit.read) ?? []), edit.edited]);
    throw new RequestFailure(sent.kind, sent.message, sent.mayBeDone);
  }
  return { ...now, ...record } as ThingInfo & ThingRecord;
}
