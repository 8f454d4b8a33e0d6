import { useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { readQuery } from "@/data/page-paths";
import type { DeviceId, DeviceLinkStatus } from "@/data/socket";
import { BackButton } from "@/kit/actions/BackButton";
import { AntTabs } from "@/kit/controls/AntTabs";
import { classes } from "@/kit/controls/classes";
import { useWayBack } from "@/kit/controls/NewWindowLink";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { Awaited } from "@/kit/feedback/Awaited";
import { confirmTabChange } from "@/kit/feedback/confirm-discard";
import { askIfUnsaved } from "@/kit/forms/HoldsEntries";
import { type DevicePageProps, type DeviceTab, deviceTabPath, isConfigurable } from "../shared/paths";
import { mayCommand } from "../shared/rights";
import { type DeviceSyncState, getDeviceSyncStatus } from "../shared/sync";
import { SyncIcon } from "../shared/SyncIcon";
import { findListedDevice, type ListedDevice, listPathOf } from "./listed-device";

export interface DeviceIdentity {
  device_id?: DeviceId;
  device_qr_code?: string;
  location_name?: string;
}

interface Props extends DeviceIdentity {
  page: DevicePageProps;
  tab?: DeviceTab;
  status: DeviceLinkStatus;
  hasSyncState?: boolean;
  /** Given where the user may start and stop a sync. */
  syncSettingsToDevice?(state: DeviceSyncState): boolean;
}

export const typeIdOf = (page: DevicePageProps) => readQuery(page.location.search)["type_id"] || 0;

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

/** What the service said holds over the list. Nothing is called missing before one of them has told so. */
function Identity({ listed, ...props }: Props & { listed: Answer<ListedDevice | undefined> }) {
  const { device_id, status, hasSyncState, syncSettingsToDevice } = props;
  const back = useWayBack();
  const { data: device } = listed;
  const isComing = !listed.hasCome && !listed.hasFailed;
  const connection = status.connection_status ?? device?.connection_status;
  const qr_code = props.device_qr_code ?? device?.qr_code;
  const location_name = props.location_name ?? device?.name?.[0];
  const unnamed = isComing ? "…" : `Device ${device_id ?? ""}`;
  return (
    <div className="device-tab-identity">
      {back && <BackButton {...back} />}
      <span className={classes("device-tab-dot", connection === "online" && "online")} title={connection} />
      <div>
        <small>{device ? device.type_name || "Type not Configured" : isComing && "…"}</small>
        <h2>
          {qr_code === undefined ? unnamed : qr_code || "No QR Code Configured"}{" "}
          {location_name ? <span>({location_name})</span> : isComing && <Awaited digits={12} />}
        </h2>
      </div>
      {hasSyncState && (
        <SyncIcon
          withText
          device={qr_code || unnamed}
          state={getDeviceSyncStatus(status)}
          onSync={syncSettingsToDevice}
        />
      )}
    </div>
  );
}

/** Which device this is, whether it runs its stored settings, and the way to its other pages. */
export function DeviceSettingsHeader(props: Props) {
  const { page, tab, device_id } = props;
  const navigate = useNavigate();
  // All tabs have the same way back, also after one that renames its address.
  const [state] = useState<unknown>(useLocation().state);
  const tabs = device_id === undefined ? [] : tabsOf(page);
  const changeGroup = (key: string) =>
    askIfUnsaved(() => {
      const path = deviceTabPath(listPathOf(page), device_id!, key as DeviceTab, typeIdOf(page));
      void navigate(path, { state });
    }, confirmTabChange);
  return (
    <div className={classes("klvr-card device-tab-header", tabs.length > 0 && "with-tabs")}>
      <Asking question={page.match.params["device_id"]} ask={() => findListedDevice(page)}>
        {(listed) => <Identity {...props} listed={listed} />}
      </Asking>
      {tabs.length > 0 && <AntTabs items={tabs} activeKey={tab ?? ""} onChange={changeGroup} />}
    </div>
  );
}
