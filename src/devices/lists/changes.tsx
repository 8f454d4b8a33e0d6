import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import { deleteDevices, unassignDevices, updateDeviceStatus } from "@/data/endpoints/devices";
import { outcomeOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AntConfirmModal } from "@/kit/feedback/AntConfirmModal";
import { confirmStatus } from "@/kit/feedback/confirm-status";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { tickedText } from "@/kit/lists/ticked";
import { isBlocked } from "../shared/states";
import type { DeviceRow } from "./rows";

/* The changes that need only a question. Each tells the user how it ended. */

export interface Changing {
  client_id: number;
  /** Those that the list shows now. */
  shown(): readonly DeviceRow[];
  /** Until its end the list shows that a change runs, and takes no other. */
  during(change: () => Promise<void>): void;
  onChanged(): void;
  /** These devices have left the list. */
  onGone(ids: readonly number[]): void;
}

const idsOf = (rows: readonly DeviceRow[]) => rows.map(({ id }) => id);

export function unassignDevice(rows: readonly DeviceRow[], { client_id, shown, during, onGone }: Changing) {
  const devices = rows.map(({ id, client_id, vendor_id = 0, qr_code }) => ({
    id,
    customer_id: client_id || vendor_id,
    serial_no: qr_code,
  }));
  const onOk = () =>
    during(async () => {
      const outcome = await outcomeOf(unassignDevices(client_id, { devices, client_id }));
      if (tellOutcome(outcome, "Device/s unassigned successfully")) onGone(idsOf(rows));
    });
  if (!isPhone()) {
    const title = "Do you want to un-assign all selected device/s";
    return AntConfirmModal({ title, content: tickedText(rows, shown()), onOk });
  }
  // What a partner holds in stock has no customer yet.
  const { qr_code, customer, vendor_name = "" } = rows[0]!;
  return AntConfirmModal({
    icon: <DisconnectOutlined />,
    title: `Do you want to Un-assign the device ${qr_code} to the customer ${customer || vendor_name} ?`,
    okText: "Yes,Sure",
    cancelText: "Close",
    onOk,
  });
}

const setBlocked = (
  rows: readonly DeviceRow[],
  is_blocked: boolean,
  { client_id, during, onChanged }: Changing,
) =>
  during(async () => {
    const outcome = await outcomeOf(updateDeviceStatus(client_id, { is_blocked, device_ids: idsOf(rows) }));
    if (tellOutcome(outcome, "Device/s status updated successfully")) onChanged();
  });

export const updateStatus = (rows: readonly DeviceRow[], action: "block" | "unblock", changing: Changing) =>
  AntConfirmModal({
    title: `Do you want to ${action} all selected device/s`,
    content: tickedText(rows, changing.shown()),
    onOk: () => setBlocked(rows, action === "block", changing),
  });

export function toggleStatus(row: DeviceRow, changing: Changing) {
  const blocks = !isBlocked(row);
  return confirmStatus(row.qr_code, blocks, () => setBlocked([row], blocks, changing));
}

export function deleteDevice(rows: readonly DeviceRow[], { client_id, shown, during, onGone }: Changing) {
  if (!rows.every(({ is_editable }) => is_editable)) {
    notifyUser("error", "Only bulk or single added device can be deleted");
    return undefined;
  }
  return AntConfirmModal({
    title: rows.length > 1 ? "Are you sure delete these devices?" : "Are you sure delete this device?",
    content: tickedText(rows, shown()),
    okText: "Yes",
    okType: "danger",
    cancelText: "No",
    onOk: () =>
      during(async () => {
        const outcome = await outcomeOf(deleteDevices(client_id, { device_ids: idsOf(rows) }));
        if (tellOutcome(outcome, "Device/s deleted successfully")) onGone(idsOf(rows));
      }),
  });
}
