import { CustomerSpecificIds } from "@/data/access";
import { addThings, getSerialNoLinkStatus, updateThingDetails } from "@/data/endpoints/things";
import type { Customer, ThingRecord } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import type { DevicePageProps } from "@/devices";
import { deviceName, type StockAssignments } from "../shared/owners";
import type { ThingDraft } from "./draft/draft";
import { isGeneratorOnly, recordOf } from "./draft/record";
import type { Choices } from "./load";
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
  customers: readonly Customer[],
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
  const { customer_id, thing_id } = routeIdsOf(page);
  await assignments.before(assigner, assignment, () =>
    replyOf(
      draft.stored
        ? updateThingDetails({ client_id: customer_id, application_id: application, thing_id }, record)
        : addThings({ client_id: holder, application_id: application }, { things: [record] }),
    ),
  );
  return record;
}
