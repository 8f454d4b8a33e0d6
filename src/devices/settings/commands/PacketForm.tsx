import { Component } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import type { QueuedDeviceMessage } from "@/data/socket";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { onFirstPress } from "@/kit/controls/first-press";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { Field } from "@/kit/forms/Field";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { type DeviceLink, unsent } from "../../shared/DeviceLink";
import { CustomPacketType, isValidPacket, previewOf } from "./packets";

interface Props {
  device_id: string;
  link: DeviceLink;
  queue: readonly QueuedDeviceMessage[];
}

/** A packet that nobody confirmed, with what was queued before it. */
interface Unconfirmed {
  message: string;
  before: Props["queue"];
}

interface State {
  type: number;
  text: string;
  unconfirmed?: Unconfirmed;
}

const QUEUED = "Message queued successfully";

function isQueued({ message, before }: Unconfirmed, queue: Props["queue"]) {
  const known = new Set(before.map(({ id }) => id));
  return queue.some((entry) => entry.message === message && !known.has(Number(entry.id)));
}

export class PacketForm extends Component<Props, State> {
  override state: State = { type: 1, text: "" };

  /** Nobody shall send a packet twice because its confirmation was lost: the queue tells, too. */
  override componentDidUpdate() {
    const { unconfirmed } = this.state;
    if (!unconfirmed || !isQueued(unconfirmed, this.props.queue)) return;
    notifyUser("success", QUEUED);
    this.setState({ unconfirmed: undefined });
    this.takeOut(unconfirmed.message);
  }

  private takeOut(message: string) {
    this.setState(({ text }) => ({ text: text === message ? "" : text }));
  }

  /** The text leaves the form only once the service has it. */
  private readonly sendCustomMessagesToDevice: Job = async (endIfLeft) => {
    const { device_id, link, queue: before } = this.props;
    const { type, text: message, unconfirmed } = this.state;
    // In a dead line a packet would wait, and reach the machine minutes later. A question may.
    const line = await link.ask(
      "get_latest_messages_in_device_message_queue",
      { device_id },
      "device_message_queue_updated",
    );
    if (line.kind !== "done") return unsent(line);
    // The answer may hold what was sent before the line was lost.
    const isThere = unconfirmed?.message === message && isQueued(unconfirmed, line.reply?.messages ?? []);
    if (isThere) return undefined;
    endIfLeft();
    this.setState({ unconfirmed: undefined });
    const outcome = await link.ask(
      "send_custom_message_to_device",
      { device_id, type, message },
      "device_message_queued_successfully",
    );
    if (outcome.kind === "done") this.takeOut(message);
    if (outcome.kind === "failed") this.setState({ unconfirmed: { message, before } });
    return outcome;
  };

  override render() {
    const { type, text } = this.state;
    const isValid = isValidPacket(text);
    return (
      <section className="klvr-card device-packet">
        <HoldsEntries when={() => text !== ""} />
        <Field label="Type">
          <AntSelect
            placeholder="Select a Type"
            options={CustomPacketType}
            value={type}
            // The queue doesn't tell of which type a packet is.
            onChange={(chosen: number) => this.setState({ type: chosen, unconfirmed: undefined })}
          />
        </Field>
        <Field label="Preview">
          <output aria-live="off">{previewOf(type, text)}</output>
        </Field>
        <Field label="Packet">
          <AntTextArea
            rows={4}
            placeholder="Enter Packet here"
            autoCapitalize="none"
            autoCorrect="off"
            spellCheck={false}
            value={text}
            onChange={({ target }) => this.setState({ text: target.value })}
          />
        </Field>
        <div className="device-tab-tools">
          {text && (
            <p className={isValid ? "device-packet-valid" : "klvr-error"}>
              {isValid ? <CheckCircleOutlined aria-hidden /> : <CloseCircleOutlined aria-hidden />}{" "}
              {isValid ? "Valid Packet" : "Please input valid JSON packet"}
            </p>
          )}
          <Sending>
            {({ isBusy, send }) => (
              <AntButton
                type="primary"
                disabled={!isValid}
                loading={isBusy}
                onClick={onFirstPress(() => void send(this.sendCustomMessagesToDevice, { doneText: QUEUED }))}
              >
                Send
              </AntButton>
            )}
          </Sending>
        </div>
      </section>
    );
  }
}
