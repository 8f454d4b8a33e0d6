import { CustomerSpecificIds } from "@/data/access";
import { addThings, getSerialNoLinkStatus } from "@/data/endpoints/things";
import type { ThingInfo, ThingRecord } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { deviceName, type StockAssignments } from "../shared/owners";
import { replaceThing } from "../shared/replace-thing";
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
export async function sendThing(
  page: DevicePageProps,
  draft: ThingDraft,
  { unassigned }: Choices,
  { customers, categories }: Basics,
  assignments: StockAssignments,
): Promise<ThingRecord> {
  const record = recordOf(draft);
  const { holder, application, assigner } = partiesOf(page, draft);
  const fromStock = isGeneratorOnly(draft) ? [] : unassigned.filter(({ id }) => id === draft.device);
  const assignment = {
    device_ids: fromStock.map((device) => ({ id: device.id, serial_no: deviceName(device) })),
    customer_id: holder,
    customer_name: customers.find(({ id }) => id === holder)?.name,
    application_id: application,
    device_vendor_id: draft.fields.vendorName,
    convert_device_to_things: Number(page.client_id) === CustomerSpecificIds.plainDevicesClient,
  };
  const { stored, is_gps_available } = draft;
  const { customer_id, thing_id } = routeIdsOf(page);
  const untouched = (thing: ThingInfo) => {
    const category = categories.find(({ id }) => id === Number(thing.category));
    return recordOf({ ...draftOf(thing, category), is_gps_available });
  };
  return assignments.before<ThingRecord>(assigner, assignment, async () => {
    if (stored) {
      const ids = { client_id: customer_id, application_id: application, thing_id };
      return replaceThing(ids, { read: stored, edited: record, untouched });
    }
    await replyOf(addThings({ client_id: holder, application_id: application }, { things: [record] }));
    return record;
  });
}
