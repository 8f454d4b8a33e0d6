import { CustomerType, type PageProps, viewerOf } from "@/data/access";
import { assignDevices, getCustomerDevicesList } from "@/data/endpoints/devices";
import { listOf } from "@/data/lenient";
import type { Device, ThingInfo } from "@/data/records";
import { failureOf, type Outcome, replyOf, settled } from "@/data/requests/outcome";
import { deviceIdsOf } from "./configurations";

/** A partner who rents things out, and is no end customer itself. */
export const isRentalPartner = (page: Pick<PageProps, "application_id" | "customer_type">) =>
  viewerOf(page).side === "partner" &&
  Array.isArray(page.customer_type) &&
  page.customer_type.includes(CustomerType.rentalPartner) &&
  !page.customer_type.includes(CustomerType.endCustomer);

export const deviceName = ({ id, qr_code, name }: { id: number; qr_code?: string; name?: unknown }) =>
  qr_code || String(name ?? "") || String(id);

/** Only what was chosen in this edit is handed over: a thing may still name a device that was taken back since. */
export const chosenFromStock = (
  stock: readonly Device[],
  chosen: readonly (number | undefined)[],
  stored: Pick<ThingInfo, "configurations"> = {},
) =>
  stock
    .filter(({ id }) => chosen.includes(id) && !deviceIdsOf(stored).includes(id))
    .map((device) => ({ id: device.id, serial_no: deviceName(device) }));

type Owner = Parameters<typeof assignDevices>[0];
type Assignment = Parameters<typeof assignDevices>[1];

/** Devices from stock are assigned before their thing is sent, and only once: the platform refuses a second time. */
export class StockAssignments {
  private readonly done = new Set<string>();
  /** An answer was lost, and with it whether the customer has got the devices. */
  private isUnsure = false;

  /** A failure says whose the devices are by then. Call it after all checks. */
  async before<Sent>(
    owner: Owner,
    { customer_name = "the customer", ...assignment }: Assignment & { customer_name?: string },
    endIfLeft: () => void,
    sendThing: () => Promise<Outcome<Sent>>,
  ): Promise<Outcome<Sent>> {
    const state = (belongs: string) =>
      assignment.device_ids.map(
        ({ id, serial_no = id }) => `The device ${serial_no} ${belongs} to ${customer_name} now.`,
      );
    const assigned = await settled(this.assign(owner, assignment, endIfLeft));
    if (assigned.kind !== "done") {
      if (!assigned.mayBeDone) return assigned;
      this.isUnsure = true;
      const words = ["No answer came.", ...state("may belong"), "Please save the thing once more."];
      return { kind: "failed", message: words.join(" ") };
    }
    const sent = await Promise.resolve()
      .then(endIfLeft)
      .then(sendThing)
      .catch((error: unknown) => ({ ...failureOf(error), message: "The thing was not sent." }));
    return sent.kind === "done" ? sent : { ...sent, message: [sent.message, ...state("belongs")].join(" ") };
  }

  private async assign(owner: Owner, assignment: Assignment, endIfLeft: () => void) {
    const { customer_id, application_id } = assignment;
    const keyOf = ({ id }: { id: number }) => `${id} ${customer_id}`;
    const missing = () => assignment.device_ids.filter((device) => !this.done.has(keyOf(device)));
    const note = (devices: readonly { id: number }[]) => {
      for (const device of devices) this.done.add(keyOf(device));
    };
    if (this.isUnsure && missing().length > 0) {
      const { devices } = await replyOf(getCustomerDevicesList({ client_id: customer_id, application_id }));
      note(listOf(devices));
    }
    const device_ids = missing();
    if (device_ids.length === 0) return;
    endIfLeft();
    await replyOf(assignDevices(owner, { ...assignment, device_ids }));
    note(device_ids);
  }
}
