import { CustomerType, inPartnerApplication, type PageProps } from "@/data/access";
import { assignDevices } from "@/data/endpoints";
import { replyOf } from "@/data/requests/outcome";

/** A partner who rents things out, and is no end customer itself. */
export const isRentalPartner = (page: Pick<PageProps, "application_id" | "customer_type">) =>
  inPartnerApplication(page) &&
  Array.isArray(page.customer_type) &&
  page.customer_type.includes(CustomerType.rentalPartner) &&
  !page.customer_type.includes(CustomerType.endCustomer);

export const deviceName = ({ id, qr_code, name }: { id: number; qr_code?: string; name?: unknown }) =>
  qr_code || String(name ?? "") || String(id);

/** Devices from stock are assigned before their thing is sent, and only once: the platform refuses a second time. */
export class StockAssignments {
  private readonly done = new Set<string>();

  /** Rejects with the platform's words. Call it after all checks. */
  async assign(...[owner, assignment]: Parameters<typeof assignDevices>) {
    const keyOf = ({ id }: { id: number }) => `${id} ${assignment.customer_id}`;
    const device_ids = assignment.device_ids.filter((device) => !this.done.has(keyOf(device)));
    if (device_ids.length === 0) return;
    await replyOf(assignDevices(owner, { ...assignment, device_ids }));
    for (const device of device_ids) this.done.add(keyOf(device));
  }
}
