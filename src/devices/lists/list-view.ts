import { CustomerSpecificIds, type Side, viewerOf } from "@/data/access";
import { isPhone } from "@/data/screen";
import { maySeeRawLog } from "../debug/tabs";
import { type Assignment, type DevicePageProps, devicesPath } from "../shared/paths";
import {
  hasFeature,
  holdsAny,
  mayChangeDevices,
  mayCommand,
  mayUploadFirmware,
  mayViewDevices,
} from "../shared/rights";

/** Everything by which one device list differs from another. */
export interface ListView {
  assignment: Assignment;
  side: Side;
  /** Inside customer management, for one customer. */
  isEmbedded: boolean;
  /** A phone has them for the unassigned devices alone. */
  hasSelects: boolean;
  /** Only the outline of the devices is shown. */
  isPlain: boolean;
  /** Where the pages of the devices stand. */
  devicesPath: string;
  /** A partner's table has the status switch only with the feature. */
  hasDeactivation: boolean;
  /** Without the feature, a firmware is only a version. */
  hasFirmware: boolean;
  may: Record<"change" | "assign" | "block" | "delete" | "updateFirmware", boolean>;
  sees: Record<"rawLog" | "settings" | "commands", boolean>;
}

export function listViewOf(
  page: DevicePageProps,
  assignment: Assignment,
  application?: number | string,
): ListView {
  const { side } = viewerOf(page);
  const isEmbedded = Boolean(page.is_application_filter);
  const hasFirmware = hasFeature(page, "FirmwareManagement:FirmwareManagement");
  const viewed = [page.client_id, isEmbedded && page.customer_id].map(Number);
  return {
    assignment,
    side,
    isEmbedded,
    hasSelects: !isEmbedded && (!isPhone() || assignment === "unassigned"),
    isPlain: viewed.includes(CustomerSpecificIds.plainDevicesClient),
    devicesPath: devicesPath(page, assignment, application),
    hasDeactivation: page.enabled_features.includes("DeviceManagement:DeviceDeactivate"),
    hasFirmware,
    may: {
      change: mayChangeDevices(page),
      assign: holdsAny(page, ["DeviceManagement:Assign"]),
      block: holdsAny(page, ["DeviceManagement:DeviceDeactivate"]),
      delete: holdsAny(page, ["DeviceManagement:Delete"]),
      updateFirmware: hasFirmware && mayUploadFirmware(page),
    },
    sees: {
      rawLog: maySeeRawLog(page),
      settings: mayViewDevices(page),
      commands: mayViewDevices(page) && mayCommand(page),
    },
  };
}

export type ColumnKey =
  | "qr"
  | "created_at"
  | "version"
  | "station"
  | "customer"
  | "percent"
  | "network_percent"
  | "power_status"
  | "sim_details"
  | "configure"
  | "device_status"
  | "plain_qr"
  | "plain_customer"
  | "active"
  | "plain_status"
  | "description";

function assignedColumns({ side, isEmbedded, isPlain }: ListView): ColumnKey[] {
  if (isPlain) return ["plain_qr", "plain_customer", "active", "plain_status", "description"];
  const first: ColumnKey[] = ["qr", "created_at", "version", "station"];
  const connection: ColumnKey[] = ["network_percent", "power_status", "sim_details"];
  if (side === "partner")
    return [...first, ...(isEmbedded ? [] : ["customer" as const]), ...connection, "configure"];
  return side === "owner" && !isEmbedded
    ? [...first, "customer", ...connection, "percent", "configure", "device_status"]
    : [...first, "percent", ...connection, "configure", "device_status"];
}

const ofCustomers = new Set<ColumnKey>(["station", "customer", "plain_customer", "percent"]);

export function columnKeysOf(view: ListView): ColumnKey[] {
  const keys = assignedColumns(view);
  if (view.side === "partner" && view.hasDeactivation) keys.push("device_status");
  return view.assignment === "assigned" ? keys : keys.filter((key) => !ofCustomers.has(key));
}

export type SectionKey = "firmware" | "type" | "customer" | "things" | "network" | "power" | "sim";

/** What a phone's drawer tells of a device. */
export function sectionKeysOf({ assignment, side, isEmbedded, isPlain }: ListView): SectionKey[] {
  const isAssigned = assignment === "assigned";
  const isCustomers = side === "customer";
  const hasType = !isAssigned || (!isCustomers && !(side === "partner" && isEmbedded));
  if (isPlain && isAssigned) return hasType ? ["customer", "type"] : ["customer"];
  if (isPlain && !isCustomers) return [];
  const keys: (SectionKey | false)[] = [
    "firmware",
    hasType && "type",
    !isCustomers && !isEmbedded && "customer",
    isAssigned && "things",
    "network",
    "power",
    "sim",
  ];
  return keys.filter((key) => key !== false);
}
