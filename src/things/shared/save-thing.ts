import { getThingInfo, updateThingDetails } from "@/data/endpoints/things";
import { onlyOf } from "@/data/only";
import type { ThingInfo, ThingRecord } from "@/data/records";
import { done, type Outcome, replyOf } from "@/data/requests/outcome";
import { saveOver } from "@/data/save-over";
import { deviceIdsOf } from "./configurations";

interface Edit {
  /** The thing as the page has read it. */
  read: ThingInfo;
  edited: ThingRecord;
  /** What the page sends of a thing in which nothing was changed. */
  untouched(thing: ThingInfo): ThingRecord;
}

/** Who changes what a device reads must not bring back one that somebody has exchanged meanwhile. */
const withDevice = (record: ThingRecord) => ({ ...record, device: onlyOf(deviceIdsOf(record)) });

function recordOf({ device, ...record }: ReturnType<typeof withDevice>): ThingRecord {
  const read = onlyOf(deviceIdsOf(record));
  if (!device || !read || device === read) return record;
  return { ...record, configurations: record.configurations?.map((one) => ({ ...one, source_id: device })) };
}

/** Saves only what was changed on a page, and gives the thing as it is stored then. */
export async function saveThing(
  ids: Parameters<typeof getThingInfo>[0],
  { read, edited, untouched }: Edit,
  endIfLeft: () => void,
  options?: Parameters<typeof getThingInfo>[1],
): Promise<Outcome<ThingInfo & ThingRecord>> {
  const ask = async () => (await replyOf(getThingInfo(ids, options))) as ThingInfo;
  const outcome = await saveOver(
    { read, draft: withDevice(edited), draftOf: (thing) => withDevice(untouched(thing)), ask },
    (draft) => updateThingDetails(ids, recordOf(draft), options),
    endIfLeft,
  );
  if (outcome.kind !== "done") return outcome;
  const { now, draft } = outcome.reply;
  return done({ ...now, ...recordOf(draft) } as ThingInfo & ThingRecord);
}
