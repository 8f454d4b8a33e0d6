import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import { deleteDevices, unassignDevices, updateDeviceStatus } from "@/data/endpoints/devices";
import { onlyOf } from "@/data/only";
import type { Unread } from "@/data/requests/endpoint";
import { outcomeOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { askFirst, namesText } from "@/kit/feedback/ask-first";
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
  onChanged(): void;
  /** These devices have left the list. */
  onGone(ids: readonly number[]): void;
}

type Rows = readonly DeviceRow[];

const idsOf = (rows: Rows) => rows.map(({ id }) => id);
const serialsOf = (rows: Rows) => rows.map(({ qr_code }) => qr_code);

/** What a partner holds in stock has no customer yet. */
const holderOf = ({ customer, vendor_name = "" }: DeviceRow) => customer || vendor_name;

const withHolders = (rows: Rows) =>
  rows.map((row) => [row.qr_code, holderOf(row)].filter(Boolean).join(" of "));

async function change(rows: Rows, request: Promise<Unread<object>>, doneText: string, onDone: () => void) {
  const outcome = await outcomeOf(request);
  if (tellOutcome(outcome, `${doneText}: ${namesText(serialsOf(rows))}`)) onDone();
}

export function unassignDevice(rows: Rows, { client_id, shown, onGone }: Changing) {
  const devices = rows.map(({ id, client_id, vendor_id = 0, qr_code }) => ({
    id,
    customer_id: client_id || vendor_id,
    serial_no: qr_code,
  }));
  const onOk = () =>
    change(rows, unassignDevices(client_id, { devices, client_id }), "Device/s unassigned successfully", () =>
      onGone(idsOf(rows)),
    );
  // A phone that was turned may hold several that were ticked before.
  const single = isPhone() ? onlyOf(rows) : undefined;
  if (!single) {
    return askFirst({
      title: "Do you want to un-assign all selected device/s",
      about: withHolders(rows),
      content: tickedText(rows, shown()),
      isDangerous: true,
      onOk,
    });
  }
  const { qr_code } = single;
  return askFirst({
    icon: <DisconnectOutlined />,
    title: `Do you want to Un-assign the device ${qr_code} to the customer ${holderOf(single)} ?`,
    about: qr_code,
    okText: "Yes,Sure",
    cancelText: "Close",
    isDangerous: true,
    onOk,
  });
}

const setBlocked = (rows: Rows, is_blocked: boolean, { client_id, onChanged }: Changing) =>
  change(
    rows,
    updateDeviceStatus(client_id, { is_blocked, device_ids: idsOf(rows) }),
    "Device/s status updated successfully",
    onChanged,
  );

export const updateStatus = (rows: Rows, action: "block" | "unblock", changing: Changing) =>
  askFirst({
    title: `Do you want to ${action} all selected device/s`,
    about: withHolders(rows),
    content: tickedText(rows, changing.shown()),
    isDangerous: action === "block",
    onOk: () => setBlocked(rows, action === "block", changing),
  });

export function toggleStatus(row: DeviceRow, changing: Changing) {
  const blocks = !isBlocked(row);
  return confirmStatus(row.qr_code, blocks, () => setBlocked([row], blocks, changing));
}

export function deleteDevice(rows: Rows, { client_id, shown, onGone }: Changing) {
  if (!rows.every(({ is_editable }) => is_editable)) {
    notifyUser("error", "Only bulk or single added device can be deleted");
    return undefined;
  }
  return askFirst({
    title: rows.length > 1 ? "Are you sure delete these devices?" : "Are you sure delete this device?",
    about: serialsOf(rows),
    content: tickedText(rows, shown()),
    okText: "Yes",
    cancelText: "No",
    isDangerous: true,
    onOk: () =>
      change(
        rows,
        deleteDevices(client_id, { device_ids: idsOf(rows) }),
        "Device/s deleted successfully",
        () => onGone(idsOf(rows)),
      ),
  });
}
