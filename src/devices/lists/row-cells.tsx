import type { ReactNode } from "react";
import ApiOutlined from "@ant-design/icons/ApiOutlined";
import BugOutlined from "@ant-design/icons/BugOutlined";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import CloudUploadOutlined from "@ant-design/icons/CloudUploadOutlined";
import CodeOutlined from "@ant-design/icons/CodeOutlined";
import FileTextOutlined from "@ant-design/icons/FileTextOutlined";
import SettingOutlined from "@ant-design/icons/SettingOutlined";
import { CustomerSpecificIds } from "@/data/access";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { NewWindowLink } from "@/kit/controls/NewWindowLink";
import { StateTag } from "@/kit/text/StateTag";
import { LastData } from "../shared/cells";
import { deviceDebugPath, deviceTabPath, isConfigurable } from "../shared/paths";
import { isBlocked, isOnline } from "../shared/states";
import type { ListActions } from "./actions";
import { toggleStatus } from "./changes";
import { takesFirmware } from "./firmware-choices";
import type { ListView } from "./list-view";
import type { DeviceRow } from "./rows";
import { simLines } from "./sims";

export interface CellProps {
  row: DeviceRow;
  view: ListView;
  list: ListActions;
  /** A change runs, or the list is being fetched again. */
  isBusy?: boolean;
}

/** Gateways of other makes, which are told by hand how to reach the platform. */
const CONNECTED_BY_HAND = new Set<number | undefined>([17, 52]);

export const DeviceCell = ({ row, view, list }: CellProps) => (
  <div className="device-identity">
    <strong title={row.qr_code}>{row.qr_code}</strong>
    <small>
      {row.type_name}
      {/* Its key is enough to send data in the device's name. */}
      {view.may.change && CONNECTED_BY_HAND.has(row.type_id) && (
        <button
          type="button"
          className="klvr-button-link device-connect"
          title="Click for more info..."
          onClick={() => list.open("connection", [row])}
        >
          <ApiOutlined aria-hidden /> Connect
        </button>
      )}
    </small>
    <LastData at={row.last_data_receive_time} online={isOnline(row)} />
  </div>
);

interface FirmwareProps extends CellProps {
  /** "version": no marks. "outdated": a button where a newer build exists. "always": also where none is known. */
  offers: "version" | "outdated" | "always";
}

export function FirmwareCell({ row, view, list, offers }: FirmwareProps) {
  const version = row.newest_version !== undefined && row.firmware_version;
  if (offers === "version" || (!version && offers === "outdated")) return version || "-";
  return (
    <span className="device-firmware">
      {version}
      {version === row.newest_version ? (
        <CheckCircleOutlined className="device-good" aria-label="Up to date" title="Up to date" />
      ) : (
        <button
          type="button"
          className="klvr-icon-button"
          title="Update Firmware"
          aria-label={`Update firmware of ${row.qr_code}`}
          disabled={!view.may.updateFirmware || !takesFirmware(row, view.assignment)}
          onClick={() => list.open("firmware", [row])}
        >
          <CloudUploadOutlined />
        </button>
      )}
    </span>
  );
}

/** Names the partner through whom the customer has the device. */
export function VendorTag({ row: { vendor_id, vendor_name, client_id } }: Pick<CellProps, "row">) {
  const isPartners =
    vendor_id && vendor_id !== CustomerSpecificIds.platformOwnerClient && vendor_id !== client_id;
  if (!isPartners || !vendor_name) return null;
  return (
    <StateTag mayBeCut title={vendor_name}>
      {vendor_name}
    </StateTag>
  );
}

const SimIcon = () => (
  <svg className="device-sim-icon" viewBox="0 0 20 20" aria-hidden>
    <path d="M5 2h7l4 4v11a1 1 0 0 1-1 1H5a1 1 0 0 1-1-1V3a1 1 0 0 1 1-1zM7 9h6v6H7zM10 9v6M7 12h6" />
  </svg>
);

export const SimButton = ({ row, view, list }: CellProps) => (
  <button
    type="button"
    className="klvr-icon-button device-sim-button"
    title={simLines(row.sim_details).join("\n")}
    aria-label={`SIM details of ${row.qr_code}`}
    disabled={!view.may.change}
    onClick={() => list.open("sim", [row])}
  >
    <SimIcon />
  </button>
);

export function LinksCell({ row, view: { devicesPath, sees } }: CellProps) {
  const link = (name: string, icon: ReactNode, to: string) => (
    <NewWindowLink className="klvr-icon-button" to={to} title={name} aria-label={name}>
      {icon}
    </NewWindowLink>
  );
  return (
    <div className="device-links">
      {link("Debug", <BugOutlined />, deviceDebugPath(devicesPath, row))}
      {sees.rawLog && link("Raw log", <FileTextOutlined />, deviceDebugPath(devicesPath, row, "raw_log"))}
      {sees.settings &&
        isConfigurable(row.type_id) &&
        link(
          "Configure Device",
          <SettingOutlined />,
          deviceTabPath(devicesPath, row.id, "communication", row.type_id),
        )}
      {sees.commands &&
        link(
          "Custom Command",
          <CodeOutlined />,
          deviceTabPath(devicesPath, row.id, "custom-command", row.type_id),
        )}
    </div>
  );
}

/** It moves only when the list comes back with the new status. */
export const StatusSwitch = ({ row, view, list }: CellProps) => (
  <AntSwitch
    checked={!isBlocked(row)}
    checkedChildren="Active"
    unCheckedChildren="Inactive"
    title={isBlocked(row) ? "Inactive" : "Active"}
    aria-label={`${row.qr_code} is active`}
    disabled={!view.may.block}
    onChange={() => toggleStatus(row, list)}
  />
);
