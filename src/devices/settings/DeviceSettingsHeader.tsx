import { readQuery } from "@/data/page-paths";
import type { DeviceId, DeviceLinkStatus } from "@/data/socket";
import { AntTabs } from "@/kit/controls/AntTabs";
import { classes } from "@/kit/controls/classes";
import {
  type DevicePageProps,
  devicesPath,
  type DeviceTab,
  deviceTabPath,
  isConfigurable,
  mayCommand,
} from "../shared/paths";
import { type DeviceSyncState, getDeviceSyncStatus } from "../shared/sync";
import { SyncIcon } from "../shared/SyncIcon";

export interface DeviceIdentity {
  device_id?: DeviceId;
  device_qr_code?: string;
  location_name?: string;
}

interface Props extends DeviceIdentity {
  page: DevicePageProps;
  tab?: DeviceTab;
  status: DeviceLinkStatus;
  /** Nothing has been heard of the device yet, so nothing is said to be missing. */
  isLoading?: boolean;
  /** Given where the sync state is known and can be changed. */
  syncSettingsToDevice?(state: DeviceSyncState): boolean;
}

export const typeIdOf = (page: DevicePageProps) => readQuery(page.location.search)["type_id"] || 0;

/** The list that the device was reached from. */
export const listPathOf = (page: DevicePageProps) =>
  devicesPath(page, page.location.pathname.includes("/unassigned") ? "unassigned" : "assigned");

function tabsOf(page: DevicePageProps): { key: DeviceTab; label: string }[] {
  const hasSettings =
    isConfigurable(typeIdOf(page)) || page.location.pathname.includes("customer-management");
  const tabs = [
    { key: "communication", label: "Communication" },
    { key: "calibration", label: "Calibration" },
    { key: "custom-command", label: "Custom Command" },
  ] as const;
  return tabs.filter(({ key }) => (key === "custom-command" ? mayCommand(page) : hasSettings));
}

/** Which device this is, whether it runs its stored settings, and the way to its other pages. */
export function DeviceSettingsHeader(props: Props) {
  const { page, tab, device_id, device_qr_code, location_name, status, isLoading, syncSettingsToDevice } =
    props;
  const tabs = device_id === undefined ? [] : tabsOf(page);
  const changeGroup = (key: string) =>
    page.history.push(deviceTabPath(listPathOf(page), device_id!, key as DeviceTab, typeIdOf(page)));
  const { connection_status } = status;
  return (
    <div className={classes("klvr-card device-tab-header", tabs.length > 0 && "with-tabs")}>
      <div className="device-tab-identity">
        <span
          className={classes("device-tab-dot", connection_status === "online" && "online")}
          title={connection_status}
        />
        <div>
          <small>Type not Configured</small>
          <h2>
            {device_qr_code || (isLoading ? "…" : "No QR Code Configured")}{" "}
            {location_name && <span>({location_name})</span>}
          </h2>
        </div>
        {syncSettingsToDevice && (
          <SyncIcon withText state={getDeviceSyncStatus(status)} onSync={syncSettingsToDevice} />
        )}
      </div>
      {tabs.length > 0 && <AntTabs items={tabs} activeKey={tab ?? ""} onChange={changeGroup} />}
    </div>
  );
}
