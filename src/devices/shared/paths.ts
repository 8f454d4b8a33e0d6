import type { PageProps } from "@/data/access";
import { getPagePath, writeQuery } from "@/data/page-paths";
import type { DeviceId } from "@/data/socket";

/** Customer management shows the device pages for one of its customers, and adds these. */
export interface DevicePageProps extends PageProps {
  is_application_filter?: boolean;
  customer_id?: number | string;
  application_select_list?: { value: number | string; name: string }[];
}

export type Assignment = "assigned" | "unassigned";

/** Device types whose communication settings and calibrations the platform keeps. */
export const isConfigurable = (type_id: number | string | undefined) =>
  [11, 12, 51].includes(Number(type_id));

/** Where the pages of a list's devices stand. Inside customer management that is below one application. */
export function devicesPath(page: DevicePageProps, assignment: Assignment, application?: number | string) {
  if (!page.is_application_filter) return getPagePath(page, `devices/${assignment}`);
  const shown =
    application ?? page.match.params["application_id"] ?? page.application_select_list?.[0]?.value;
  return getPagePath(page, `customer-management/${page.customer_id}/applications/${shown}/devices`);
}

export type DeviceTab = "communication" | "calibration" | "custom-command" | "health";

/** `devices` comes from `devicesPath`. */
export const deviceTabPath = (devices: string, id: DeviceId, tab: DeviceTab, type_id?: number | string) =>
  `${devices}/${id}/${tab}${writeQuery({ type_id })}`;

interface Debugged {
  id: number;
  client_id?: number;
  application_id?: number;
  qr_code?: string;
  type_name?: string;
}

export const deviceDebugPath = (devices: string, device: Debugged, tab?: "raw_log") =>
  `${devices}/${device.id}/debug${writeQuery({
    customer_id: device.client_id,
    application_id: device.application_id,
    device_id: device.id,
    device_qr_code: device.qr_code,
    type_name: device.type_name,
    tab,
  })}`;
