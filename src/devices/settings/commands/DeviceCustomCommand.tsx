import type { QueuedDeviceMessage } from "@/data/socket";
import { type DevicePageProps } from "../../shared/paths";
import { mayCommand } from "../../shared/rights";
import { isSameDevice } from "../../shared/sync";
import { DeviceTabFrame, type TabSource } from "../DeviceTabFrame";
import { ClosedTab } from "../TabLayout";
import { PacketForm } from "./PacketForm";
import { PacketQueue } from "./PacketQueue";
import { mergedQueue } from "./packets";

const source: TabSource<QueuedDeviceMessage[]> = {
  tab: "custom-command",
  handshake: "direct",
  open(link, device_id, keep) {
    // The answer to the question is the whole queue: what was deleted while the link was down is not in it.
    let isAsked = false;
    link.on("device_message_queue_updated", (message) => {
      if (!message) return;
      const isWhole = isAsked;
      isAsked = false;
      keep((queue = []) => mergedQueue(isWhole ? [] : queue, message.messages ?? []));
    });
    link.on("message_deleted_from_device_message_queue", (message) =>
      keep((queue) => queue?.filter(({ id }) => id !== Number(message?.message_id))),
    );
    link.on("device_message_queue_cleared", (message) => {
      if (isSameDevice(message?.device_id, device_id)) keep(() => []);
    });
    return () => {
      isAsked = link.send("get_latest_messages_in_device_message_queue", { device_id });
    };
  },
};

/** The packets that wait for a device or have reached it, and the form for another. */
export function DeviceCustomCommand(page: DevicePageProps) {
  if (!mayCommand(page)) return <ClosedTab />;
  return (
    <DeviceTabFrame page={page} source={source}>
      {(queue, device) => (
        <div className="device-commands">
          <PacketQueue queue={queue} {...device} />
          {!device.isReadOnly && <PacketForm link={device.link} device_id={device.id} queue={queue} />}
        </div>
      )}
    </DeviceTabFrame>
  );
}
