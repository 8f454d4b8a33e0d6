import { uniq } from "es-toolkit";
import { getThingInfo, updateThingDetails } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import { onlyOf } from "@/data/only";
import type { SystemConfiguration, ThingInfo, ThingRecord } from "@/data/records";
import { done, type Outcome, replyOf } from "@/data/requests/outcome";
import { saveOver } from "@/data/save-over";
import { configurationsOf, deviceIdsOf } from "./configurations";

export interface Edit {
  /** The thing as the page has read it. */
  read: ThingInfo;
  edited: ThingRecord;
  /** What the page sends of a thing in which nothing was changed. */
  untouched(thing: ThingInfo): ThingRecord;
}

/**
 * A record by its devices. The way a device is read belongs together, so the later save holds for all of it, but it
 * brings back nothing that somebody has done with another one. An only device that is exchanged stays the same one:
 * who changes what it reads must not undo that.
 */
function draftOf({ configurations, ...fields }: ThingRecord, only?: number) {
  const device = onlyOf(deviceIdsOf({ configurations }));
  const ids = uniq(listOf(configurations).map(({ source_id }) => Number(source_id)));
  const devices = ids.map((id) => ({
    id: only && id === device ? only : id,
    own: configurationsOf({ configurations }, id),
  }));
  return { fields, device, devices: configurations && devices };
}

function recordOf({ fields, device, devices }: ReturnType<typeof draftOf>, only?: number): ThingRecord {
  const isExchanged = ({ source_id }: SystemConfiguration) => device && Number(source_id) !== device;
  const configurations = devices?.flatMap(({ id, own }) =>
    own.map((one) => (id === only && isExchanged(one) ? { ...one, source_id: device! } : one)),
  );
  return configurations ? { ...fields, configurations } : fields;
}

/** Saves only what was changed on a page, and gives the thing as it is stored then. */
export async function saveThing(
  ids: Parameters<typeof getThingInfo>[0],
  { read, edited, untouched }: Edit,
  endIfLeft: () => void,
  options?: Parameters<typeof getThingInfo>[1],
): Promise<Outcome<ThingInfo & ThingRecord>> {
  const only = onlyOf(deviceIdsOf(read));
  const ask = async () => (await replyOf(getThingInfo(ids, options))) as ThingInfo;
  const outcome = await saveOver(
    { read, draft: draftOf(edited, only), draftOf: (thing) => draftOf(untouched(thing), only), ask },
    (draft) => updateThingDetails(ids, recordOf(draft, only), options),
    endIfLeft,
  );
  if (outcome.kind !== "done") return outcome;
  const { now, draft } = outcome.reply;
  return done({ ...now, ...recordOf(draft, only) } as ThingInfo & ThingRecord);
}
