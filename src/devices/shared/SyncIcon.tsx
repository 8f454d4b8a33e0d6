import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import { NOT_SENT } from "@/data/socket";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { askFirst } from "@/kit/feedback/ask-first";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type DeviceSyncState, isPushing } from "./sync";
import "./devices.css";

const looks = {
  in_sync: { text: "In Sync", icon: <CheckCircleOutlined /> },
  not_in_sync: { text: "Device not in sync", icon: <ExclamationCircleOutlined /> },
  syncing: { text: "Syncing...", icon: <SyncOutlined spin /> },
  waiting_for_device: { text: "Waiting for device to connect...", icon: <ClockCircleOutlined /> },
};

interface Props {
  /** Its serial number. */
  device: string;
  state: DeviceSyncState;
  /** Gets the state that the user was asked about; tells whether the command went out. Without it the state is only shown. */
  onSync?(state: DeviceSyncState): boolean;
  /** The state in words beside the picture: a phone shows no tooltips. */
  withText?: boolean;
}

/** Shows whether a device runs its stored settings; a press starts or stops their push, after a question. */
export function SyncIcon({ device, state, onSync, withText }: Props) {
  const { text, icon } = looks[state];
  const showSyncPopup = () =>
    askFirst({
      title: isPushing(state) ? "Stop sync settings to device ?" : "Sync settings to device ?",
      about: device,
      onOk: () => onSync?.(state) || notifyUser("error", NOT_SENT),
    });
  return (
    <AntTooltip title={withText ? undefined : text}>
      <button
        type="button"
        className={`device-sync ${state}`}
        aria-label={text}
        disabled={!onSync}
        onClick={showSyncPopup}
      >
        {icon}
        {withText && <span>{text}</span>}
      </button>
    </AntTooltip>
  );
}
