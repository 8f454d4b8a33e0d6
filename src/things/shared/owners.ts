import { CustomerType, type PageProps, viewerOf } from "@/data/access";
import { assignDevices, getCustomerDevicesList } from "@/data/endpoints/devices";
import { listOf } from "@/data/lenient";
import { replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";

/** A partner who rents things out, and is no end customer itself. */
export const isRentalPartner = (page: Pick<PageProps, "application_id" | "customer_type">) =>
  viewerOf(page).side === "partner" &&
  Array.isArray(page.customer_type) &&
  page.customer_type.includes(CustomerType.rentalPartner) &&
  !page.customer_type.includes(CustomerType.endCustomer);

export const deviceName = ({ id, qr_code, name }: { id: number; qr_code?: string; name?: unknown }) =>
  qr_code || String(name ?? "") || String(id);

type Owner = Parameters<typeof assignDevices>[0];
type Assignment = Parameters<typeof assignDevices>[1];

/** Devices from stock are assigned before their thing is sent, and only once: the platform refuses a second time. */
export class StockAssignments {
  private readonly done = new Set<string>();
  /** An answer was lost, and with it whether the customer has got the devices. */
  private isUnsure = false;

  /** Rejects with the platform's words, and with whose the devices are by then. Call it after all checks. */
  async before<Sent>(
    owner: Owner,
    { customer_name = "the customer", ...assignment }: Assignment & { customer_name?: string },
    sendThing: () => Promise<Sent>,
  ): Promise<Sent> {
    const state = (belongs: string) =>
      assignment.device_ids.map(
        ({ id, serial_no = id }) => `The device ${serial_no} ${belongs} to ${customer_name} now.`,
      );
    try {
      await this.assign(owner, assignment);
    } catch (error) {
      if (!(error instanceof RequestFailure && error.mayBeDone)) throw error;
      this.isUnsure = true;
      const words = ["No answer came.", ...state("may belong"), "Please save the thing once more."];
      throw new RequestFailure("failed", words.join(" "));
    }
    return sendThing().catch((error: unknown) => {
      if (!(error instanceof RequestFailure)) throw error;
      throw new RequestFailure(error.kind, [error.message, ...state("belongs")].join(" "), error.mayBeDone);
    });
  }

  private async assign(owner: Owner, assignment: Assignment) {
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
    await replyOf(assignDevices(owner, { ...assignment, device_ids }));
    note(device_ids);
  }
}
