import type { DeviceCalibrations } from "@/data/socket";
import type { DevicePageProps } from "../../shared/paths";
import { isSameDevice } from "../../shared/sync";
import { DeviceTabFrame, type TabSource } from "../DeviceTabFrame";
import { CalibrationList } from "./CalibrationList";

const source: TabSource<DeviceCalibrations> = {
  tab: "calibration",
  handshake: "dashboard",
  open(link, device_id, keep) {
    link.on("update_device_calibrations", (message) => {
      if (message && isSameDevice(message.device_id, device_id)) keep(() => message, message);
    });
    return () => link.send("get_device_calibrations", { device_id });
  },
};

/** How a device corrects what its sensors read. */
export const DeviceCalibration = (page: DevicePageProps) => (
  <DeviceTabFrame page={page} source={source}>
    {(stored, device) => <CalibrationList page={page} stored={stored} {...device} />}
  </DeviceTabFrame>
);
