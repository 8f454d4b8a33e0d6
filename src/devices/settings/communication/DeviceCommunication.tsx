import type { DeviceConfigurations } from "@/data/socket";
import type { DevicePageProps } from "../../shared/paths";
import { isSameDevice } from "../../shared/sync";
import { DeviceTabFrame, type TabSource } from "../DeviceTabFrame";
import { CommunicationForm } from "./CommunicationForm";

const source: TabSource<DeviceConfigurations> = {
  tab: "communication",
  handshake: "dashboard",
  open(link, device_id, keep) {
    link.on("update_device_configurations", (message) => {
      if (!message || !isSameDevice(message.device_id, device_id)) return;
      keep(
        (stored) => ({ ...message, configurations: message.configurations ?? stored?.configurations }),
        message,
      );
    });
    return () => link.send("get_device_configurations", { device_id });
  },
};

/** How a device reaches the platform. */
export const DeviceCommunication = (page: DevicePageProps) => (
  <DeviceTabFrame page={page} source={source}>
    {(stored, device) => <CommunicationForm stored={stored} {...device} />}
  </DeviceTabFrame>
);
