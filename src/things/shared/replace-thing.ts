import { getThingInfo, updateThingDetails } from "@/data/endpoints/things";
import type { ThingInfo, ThingRecord } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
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

/** What has been changed on the page, over the thing as it is stored by now. */
function overNewest(now: ThingInfo, { read, edited, untouched }: Edit): ThingRecord {
  const [base, before] = [untouched(now), untouched(read)];
  const record = laidOver(base, before, edited);
  for (const part of parts) {
    if (edited[part]) record[part] = laidOver({ ...base[part] }, before[part], edited[part]);
  }
  return record;
}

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
  await replyOf(updateThingDetails(ids, record, options));
  return { ...now, ...record } as ThingInfo & ThingRecord;
}
