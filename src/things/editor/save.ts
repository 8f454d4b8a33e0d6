import { CustomerSpecificIds } from "@/data/access";
import { addThings, getSerialNoLinkStatus } from "@/data/endpoints/things";
import type { ThingInfo, ThingRecord } from "@/data/records";
import { done, type Outcome, outcomeOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { chosenFromStock, type StockAssignments } from "../shared/owners";
import { saveThing } from "../shared/save-thing";
import { draftOf, type ThingDraft } from "./draft/draft";
import { isGeneratorOnly, recordOf } from "./draft/record";
import type { Basics, Choices } from "./load";
import { type Parties, partiesOf, routeIdsOf } from "./parties";

/** Whether another thing has one of the serial numbers. A check that fails holds nobody up. */
export async function checkSerialNo(
  { holder, application }: Pick<Parties, "holder" | "application">,
  draft: ThingDraft,
): Promise<boolean> {
  const { engine_sl_no: engine_serial_no, genset_sl_no: genset_serial_no } =
    recordOf(draft).thing_details ?? {};
  if (draft.stored || !(engine_serial_no || genset_serial_no)) return false;
  const outcome = await outcomeOf(
    getSerialNoLinkStatus(
      { client_id: holder, application_id: application },
      { engine_serial_no, genset_serial_no },
    ),
  );
  return outcome.kind === "done" && Boolean(outcome.reply.is_linked);
}

/** Sends a draft that has passed its checks, and gives the record that was stored. */
export function sendThing(
  page: DevicePageProps,
  draft: ThingDraft,
  { unassigned = [] }: Choices,
  { customers, categories }: Basics,
  assignments: StockAssignments,
  endIfLeft: () => void,
): Promise<Outcome<ThingRecord>> {
  const record = recordOf(draft);
  const { holder, application, assigner } = partiesOf(page, draft);
  const { stored, is_gps_available } = draft;
  const { customer_id, thing_id } = routeIdsOf(page);
  const assignment = {
    device_ids: isGeneratorOnly(draft) ? [] : chosenFromStock(unassigned, [draft.device], stored),
    customer_id: holder,
    customer_name: customers.find(({ id }) => id === holder)?.name,
    application_id: application,
    device_vendor_id: draft.fields.vendorName,
    convert_device_to_things: Number(page.client_id) === CustomerSpecificIds.plainDevicesClient,
  };
  const untouched = (thing: ThingInfo) => {
    const category = categories.find(({ id }) => id === Number(thing.category));
    return recordOf({ ...draftOf(thing, category), is_gps_available });
  };
  return assignments.before<ThingRecord>(assigner, assignment, endIfLeft, async () => {
    if (stored) {
      const ids = { client_id: customer_id, application_id: application, thing_id };
      return saveThing(ids, { read: stored, edited: record, untouched }, endIfLeft);
    }
    const added = addThings({ client_id: holder, application_id: application }, { things: [record] });
    const outcome = await outcomeOf(added);
    return outcome.kind === "done" ? done(record) : outcome;
  });
}
