import CloudUploadOutlined from "@ant-design/icons/CloudUploadOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import DisconnectOutlined from "@ant-design/icons/DisconnectOutlined";
import EditOutlined from "@ant-design/icons/EditOutlined";
import StopOutlined from "@ant-design/icons/StopOutlined";
import UserAddOutlined from "@ant-design/icons/UserAddOutlined";
import { onlyOf } from "@/data/only";
import type { Device } from "@/data/records";
import { isPhone } from "@/data/screen";
import type { AddWay } from "@/kit/lists/AddControl";
import type { SelectionAction } from "@/kit/lists/SelectionBar";
import { isBlocked } from "../shared/states";
import { type Changing, deleteDevice, unassignDevice, updateStatus } from "./changes";
import { shareFirmware } from "./firmware-choices";
import type { ListView } from "./list-view";
import type { DeviceRow } from "./rows";

/** A dialog or drawer over the list, with the devices that it is for. */
export interface Dialog {
  kind: "firmware" | "sim" | "connection" | "assign" | "add" | "bulk";
  ids: readonly number[];
}

/** What cells, cards and the selection bar can ask of their list. */
export interface ListActions extends Changing {
  open(kind: Dialog["kind"], rows?: readonly DeviceRow[]): void;
  edit(row: DeviceRow): void;
  /** The device as it is stored now: what an edit starts from. */
  ask(row: DeviceRow): Promise<Device>;
}

/** The only type whose serials are the user's own to choose. */
const hasOwnSerial = ({ type_id }: DeviceRow) => type_id === 17;

export function selectionActions(
  rows: readonly DeviceRow[],
  view: ListView,
  list: ListActions,
): SelectionAction[] {
  const { assignment, hasFirmware, may } = view;
  const single = onlyOf(rows);
  const firmware = {
    label: "Update Firmware",
    icon: <CloudUploadOutlined />,
    shown: hasFirmware && shareFirmware(rows, assignment),
    allowed: may.updateFirmware,
    run: () => list.open("firmware", rows),
  };
  if (assignment === "assigned") {
    const block = { label: "Block", run: () => updateStatus(rows, "block", list) };
    const unblock = { label: "Unblock", run: () => updateStatus(rows, "unblock", list) };
    const choices = single ? [isBlocked(single) ? unblock : block] : [unblock, block];
    return [
      {
        label: "Un-assign",
        icon: <DisconnectOutlined />,
        allowed: may.assign,
        run: () => unassignDevice(rows, list),
      },
      { label: "Update Status", icon: <StopOutlined />, allowed: may.block, choices },
      firmware,
    ];
  }
  return [
    {
      label: "Assign To Customer",
      icon: <UserAddOutlined />,
      allowed: may.assign,
      run: () => list.open("assign", rows),
    },
    firmware,
    { label: "Delete", icon: <DeleteOutlined />, allowed: may.delete, run: () => deleteDevice(rows, list) },
    {
      label: "Edit",
      icon: <EditOutlined />,
      shown: single !== undefined && hasOwnSerial(single),
      allowed: may.change,
      run: () => single && list.edit(single),
    },
  ];
}

export function addWays({ assignment, may }: ListView, list: ListActions): AddWay[] {
  if (assignment === "assigned" || !may.change) return [];
  return [
    { label: "Add Device", run: () => list.open("add") },
    { label: "Bulk Add", run: () => list.open("bulk") },
    // A phone's cards can't be ticked.
    ...(isPhone() && may.assign ? [{ label: "Assign Device", run: () => list.open("assign") }] : []),
  ];
}
