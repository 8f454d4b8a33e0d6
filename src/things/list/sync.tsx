import { Component, createContext, type ReactNode, useContext } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import ExclamationCircleOutlined from "@ant-design/icons/ExclamationCircleOutlined";
import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import MinusCircleOutlined from "@ant-design/icons/MinusCircleOutlined";
import SyncOutlined from "@ant-design/icons/SyncOutlined";
import { without } from "es-toolkit";
import type { ThingDevice } from "@/data/records";
import { NOT_SENT } from "@/data/socket";
import { DeviceLink } from "@/devices";
import { askFirst } from "@/kit/feedback/ask-first";
import { notifyUser } from "@/kit/feedback/notify-user";

interface State {
  /** By device, as the service tells it. */
  sync_data: Partial<Record<number, string>>;
  /** Asks whether a failed sync is tried again. */
  ask(device: ThingDevice): void;
}

const SyncStates = createContext<State>({ sync_data: {}, ask() {} });

/** Follows the sync states of some devices for the `SyncCell`s inside it. A message draws only these. */
export class SyncWatch extends Component<{ device_ids: readonly number[]; children: ReactNode }, State> {
  override state: State = {
    sync_data: {},
    ask: ({ id, qr_code }) =>
      askFirst({
        icon: <SyncOutlined />,
        title: "Syncing Error !!!",
        about: qr_code ?? String(id),
        content: "Seems like there was a problem in syncing. Do you want to retry your syncing process?",
        okText: "Retry",
        cancelText: "Close",
        onOk: () => this.syncSettingsToDevice(id),
      }),
  };
  private link!: DeviceLink;
  /** Devices whose retry the service hasn't answered yet, in the order of asking. */
  private retried: number[] = [];

  override componentDidMount() {
    this.link = new DeviceLink({ handshake: "dashboard", onReady: () => void (this.retried = []) });
    this.link.onRefusal((message, event) => {
      notifyUser("error", message);
      const refused = event === "sync_settings_to_device" ? this.retried.shift() : undefined;
      if (refused !== undefined) this.setDeviceSyncStatus(refused, "not_in_sync");
    });
    this.link.on("update_device_details", (message) => {
      // A message holds only what it tells.
      const { device_id, device_sync_status } = message ?? {};
      if (!device_sync_status) return;
      this.retried = without(this.retried, Number(device_id));
      this.setDeviceSyncStatus(Number(device_id), device_sync_status);
    });
    this.link.follow(this.props.device_ids);
  }

  override componentDidUpdate() {
    this.link.follow(this.props.device_ids);
  }

  override componentWillUnmount() {
    this.link.close();
  }

  private setDeviceSyncStatus(id: number, status: string) {
    this.setState(({ sync_data }) =>
      sync_data[id] === status ? null : { sync_data: { ...sync_data, [id]: status } },
    );
  }

  private syncSettingsToDevice(device_id: number) {
    if (!this.link.send("sync_settings_to_device", { device_id })) return notifyUser("error", NOT_SENT);
    this.retried.push(device_id);
    this.setDeviceSyncStatus(device_id, "syncing");
  }

  override render() {
    return <SyncStates.Provider value={this.state}>{this.props.children}</SyncStates.Provider>;
  }
}

const waiting = { text: "waiting for device to connect...", icon: <ClockCircleOutlined /> };
const looks: Partial<Record<string, typeof waiting>> = {
  not_configured: { text: "Not configured", icon: <MinusCircleOutlined /> },
  loading: { text: "Fetching sync status...", icon: <LoadingOutlined /> },
  in_sync: { text: "Data synced", icon: <CheckCircleOutlined className="thing-good" /> },
  not_in_sync: { text: "Not synced", icon: <ExclamationCircleOutlined className="thing-bad" /> },
  syncing: { text: "Syncing is in process", icon: <SyncOutlined spin /> },
};

export function SyncCell({ device }: { device?: ThingDevice }) {
  const { sync_data, ask } = useContext(SyncStates);
  const state = device ? (sync_data[device.id] ?? "loading") : "not_configured";
  const { text, icon } = looks[state] ?? waiting;
  return (
    <button
      type="button"
      className="klvr-icon-button"
      title={text}
      aria-label={text}
      disabled={state !== "not_in_sync"}
      onClick={() => ask(device!)}
    >
      {icon}
    </button>
  );
}
