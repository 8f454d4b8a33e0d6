import { useState } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import type { Outcome } from "@/data/requests/outcome";
import type { QueuedDeviceMessage } from "@/data/socket";
import { formatTime, now } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTable } from "@/kit/controls/AntTable";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { NewDay } from "@/kit/dates/NewDay";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { DEVICE_ZONE } from "../../shared/states";
import type { OpenDevice } from "../DeviceTabFrame";
import { receiptText } from "./packets";

interface Props extends OpenDevice {
  queue: QueuedDeviceMessage[];
}

function Receipt({ received_at, onDelete }: { received_at: number; onDelete?(): void }) {
  const [pendingText, pendingHint] = onDelete ? ["Delete", "Click to delete"] : ["Pending"];
  return (
    <AntTooltip
      title={received_at ? formatTime(received_at, "DD MMM YYYY, HH:mm:ss", DEVICE_ZONE) : pendingHint}
    >
      <button
        type="button"
        className={classes("device-receipt", received_at > 0 && "received")}
        disabled={!onDelete}
        onClick={onDelete}
      >
        {received_at ? <CheckCircleOutlined aria-label="Received" /> : <CloseCircleOutlined aria-hidden />}
        <span>{received_at ? receiptText(received_at) : pendingText}</span>
      </button>
    </AntTooltip>
  );
}

export function PacketQueue({ id: device_id, queue, link, isReadOnly, ask }: Props) {
  const [, setDay] = useState(now);
  const askToDelete = (
    title: string,
    messages: Props["queue"],
    remove: () => Promise<Outcome<unknown>>,
    doneText: string,
  ) =>
    ask({
      title,
      about: messages.map(({ message }) => message),
      okText: "Delete",
      isDangerous: true,
      onOk: async () => tellOutcome(await remove(), doneText),
    });
  const deletePacket = (packet: QueuedDeviceMessage) =>
    askToDelete(
      "Are you sure delete this packet?",
      [packet],
      () =>
        link.ask(
          "delete_message_from_device_message_queue",
          { device_id, message_id: packet.id },
          "device_message_deleted_successfully",
        ),
      `Message deleted successfully: ${packet.message}`,
    );
  const deleteAllPacket = () =>
    askToDelete(
      "Are you sure delete all packets?",
      queue,
      () =>
        link.ask("clear_device_message_queue", { device_id }, "device_message_queue_cleared_successfully"),
      "All Message deleted successfully",
    );
  const rows = queue.map((entry, index) => ({ ...entry, key: entry.id, sl_no: index + 1 }));
  return (
    <section className="klvr-card device-queue">
      {/* "Today" has become a date. */}
      <NewDay zone={DEVICE_ZONE} onBegin={() => setDay(now())} />
      <AntTable<(typeof rows)[number]>
        size="small"
        tableLayout="fixed"
        dataSource={rows}
        pagination={{ pageSize: 10, size: "small", showSizeChanger: false, hideOnSinglePage: true }}
        columns={[
          { title: "Sl No.", dataIndex: "sl_no", width: "15%" },
          { title: "Message", dataIndex: "message", render: (message: string) => <code>{message}</code> },
          {
            title: "Action",
            align: "center",
            width: 144,
            render: (_, packet) => (
              <Receipt
                received_at={Number(packet.received_at)}
                onDelete={isReadOnly ? undefined : () => deletePacket(packet)}
              />
            ),
          },
        ]}
      />
      {rows.length > 1 && !isReadOnly && (
        <div className="device-tab-tools">
          <AntButton icon={<DeleteOutlined aria-hidden />} onClick={deleteAllPacket}>
            Delete all
          </AntButton>
        </div>
      )}
    </section>
  );
}
