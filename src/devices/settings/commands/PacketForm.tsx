import { Component } from "react";
import CheckCircleOutlined from "@ant-design/icons/CheckCircleOutlined";
import CloseCircleOutlined from "@ant-design/icons/CloseCircleOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { tellOutcome } from "@/kit/feedback/notify-user";
import { Field } from "@/kit/forms/Field";
import type { DeviceLink } from "../../shared/DeviceLink";
import { CustomPacketType, isValidPacket, previewOf } from "./packets";

interface Props {
  device_id: string;
  link: DeviceLink;
}

interface State {
  type: number;
  text: string;
  isSending: boolean;
}

export class PacketForm extends Component<Props, State> {
  override state: State = { type: 1, text: "", isSending: false };

  /** The text leaves the form only once the service has it. */
  private readonly sendCustomMessagesToDevice = async () => {
    const { device_id, link } = this.props;
    const { type, text: message } = this.state;
    this.setState({ isSending: true });
    const outcome = await link.ask(
      "send_custom_message_to_device",
      { device_id, type, message },
      "device_message_queued_successfully",
    );
    const isQueued = tellOutcome(outcome, "Message queued successfully");
    this.setState(({ text }) => ({ isSending: false, text: isQueued && text === message ? "" : text }));
  };

  override render() {
    const { type, text, isSending } = this.state;
    const isValid = isValidPacket(text);
    return (
      <section className="klvr-card device-packet">
        <Field label="Type">
          <AntSelect
            placeholder="Select a Type"
            options={CustomPacketType}
            value={type}
            onChange={(chosen: number) => this.setState({ type: chosen })}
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
          <AntButton
            type="primary"
            disabled={!isValid}
            loading={isSending}
            onClick={this.sendCustomMessagesToDevice}
          >
            Send
          </AntButton>
        </div>
      </section>
    );
  }
}
