import { Component } from "react";
import type { DeviceLinkStatus } from "@/data/socket";
import { DeviceLink, getDeviceSyncStatus, isSameDevice, mergedStatus, SyncIcon } from "@/devices";
import { notifyUser } from "@/kit/feedback/notify-user";

/** The live sync state of one device; key it by the device. */
export class DeviceSync extends Component<{ device_id: number; name: string }, { status: DeviceLinkStatus }> {
  override state = { status: {} };
  private link!: DeviceLink;

  override componentDidMount() {
    const { device_id } = this.props;
    this.link = new DeviceLink({
      handshake: "direct",
      onReady: () => this.link.send("get_latest_messages_in_device_message_queue", { device_id }),
    });
    this.link.watch(device_id);
    this.link.onRefusal((message) => notifyUser("error", message));
    this.link.on("update_device_details", (message) => {
      if (!message || !isSameDevice(message.device_id, device_id)) return;
      this.setState(({ status }) => ({ status: mergedStatus(status, message) }));
    });
  }

  override componentWillUnmount() {
    this.link.close();
  }

  override render() {
    return (
      <SyncIcon
        withText
        device={this.props.name}
        state={getDeviceSyncStatus(this.state.status)}
        onSync={(state) => this.link.syncSettingsToDevice(this.props.device_id, state)}
      />
    );
  }
}
