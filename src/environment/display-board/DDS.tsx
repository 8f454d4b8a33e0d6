import { Component } from "react";
import type { PageProps } from "@/data/access";
import { settings } from "@/data/settings";
import {
  BoardMessage,
  closeSocket,
  DISPLAY_BOARD_NAMESPACE,
  LONGEST_BOARD_MESSAGE,
  NOT_SENT,
  openNamespaceSocket,
  type BoardAnswer,
  type Connection,
  type DisplayBoardRecord,
  type ReceivedFromBoard,
} from "@/data/socket";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { askFirst } from "@/kit/feedback/ask-first";
import { notifyUser } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { showTitle } from "@/kit/text/page-title";
import "./dds.css";

interface State {
  /** Absent until the service has told it. */
  dds_data?: DisplayBoardRecord;
  dds_message: string;
  error_msg_data: boolean;
}

/** Milliseconds in which another press still means the message that went out, or was answered, just now. */
const SAME_PRESS = 1000;

/** The service may write line breaks out, as backslash and letter. */
const textOnBoard = ({ sent_at, current_message }: DisplayBoardRecord) =>
  sent_at === 0
    ? "No messages sent till now"
    : (current_message ?? "").replace(/\\n/g, "\n").replace(/\\r/g, "\r");

/** As much of a text as the board takes: what was typed or pasted last, before the cursor, loses its end. */
function fitting(text: string, cursor: number): string {
  const kept = text.slice(0, cursor - (text.length - LONGEST_BOARD_MESSAGE));
  // No half of an emoji stays behind.
  return kept.replace(/[\uD800-\uDBFF]$/, "") + text.slice(cursor);
}

/** The display board at an industry's site: what it shows, and a new message for it. */
export class DDS extends Component<Pick<PageProps, "client_id">, State> {
  override state: State = { dds_message: "", error_msg_data: false };
  private socket?: Connection<ReceivedFromBoard>;
  private giveTitleBack?: () => void;
  /** An answer doesn't name its message: they come in the order of sending. */
  private unanswered: string[] = [];
  /** What was sent last, and when it went out or left the box. */
  private last = { message: "", at: 0 };

  override componentDidMount() {
    this.giveTitleBack = showTitle("DDS - KELVRA® Pollution Monitoring");
    const socket = openNamespaceSocket<ReceivedFromBoard>(
      settings.IOT_PLATFORM_SOCKET_RTAPP_BASEPATH,
      DISPLAY_BOARD_NAMESPACE,
    );
    this.socket = socket;
    socket.on("connect", () => {
      // Answers to a lost connection never come.
      this.unanswered = [];
      socket.emit(BoardMessage.getCurrent, { industry_id: this.props.client_id });
    });
    socket.on(BoardMessage.current, (dds_data) => dds_data && this.setState({ dds_data }));
    socket.on(BoardMessage.sent, this.handleAnswer);
  }

  override componentWillUnmount() {
    closeSocket(this.socket);
    this.giveTitleBack?.();
  }

  private edit({ value, selectionEnd }: HTMLTextAreaElement) {
    const isTooLong = value.length > LONGEST_BOARD_MESSAGE;
    const dds_message = isTooLong ? fitting(value, selectionEnd) : value;
    this.setState({ dds_message, error_msg_data: isTooLong });
  }

  private readonly send = () => {
    const { dds_message: message } = this.state;
    const isSame = !message || message === this.last.message;
    // The second half of a double press: the answer may have emptied the box.
    if (isSame && Date.now() - this.last.at < SAME_PRESS) return;
    if (message.trim()) return this.emit(message);
    askFirst({
      title: "Do you want to clear the display board?",
      about: null,
      content: "The message is empty.",
      okText: "Clear",
      isDangerous: true,
      onOk: () => this.emit(message),
    });
  };

  private emit(message: string) {
    const isSent = this.socket?.emit(BoardMessage.send, { industry_id: this.props.client_id, message });
    if (!isSent) return notifyUser("error", NOT_SENT, "corner");
    this.unanswered.push(message);
    this.last = { message, at: Date.now() };
  }

  private readonly handleAnswer = ({ status, message }: BoardAnswer = {}) => {
    const sent = this.unanswered.shift();
    this.last.at = status === "success" ? Date.now() : 0;
    if (status !== "success") return notifyUser("error", message, "corner");
    notifyUser("success", message, "corner");
    if (sent === undefined) return;
    this.setState(({ dds_data, dds_message }) => ({
      dds_data: { ...dds_data, current_message: sent, sent_at: 1 },
      // What was typed meanwhile is the beginning of the next message.
      dds_message: dds_message === sent ? "" : dds_message,
      error_msg_data: false,
    }));
  };

  private renderBoard(record: DisplayBoardRecord) {
    const { dds_message, error_msg_data } = this.state;
    return (
      <>
        <h2>Currently Displaying Message:</h2>
        <output className="dds-current">{textOnBoard(record)}</output>
        <h2>
          <label htmlFor="dds_message">Modify DDS Message:</label>
        </h2>
        <AntTextArea
          id="dds_message"
          rows={5}
          placeholder="Enter Message here"
          // One more than fits, so that the user is told why it isn't taken.
          maxLength={LONGEST_BOARD_MESSAGE + 1}
          value={dds_message}
          onChange={({ target }) => this.edit(target)}
        />
        {error_msg_data && (
          <p className="klvr-error" role="alert">
            Maximum 400 characters are allowed in the message
          </p>
        )}
        <AntButton type="primary" onClick={this.send}>
          Send
        </AntButton>
      </>
    );
  }

  override render() {
    const { dds_data } = this.state;
    return (
      <div id="dds_display">
        <h1>DDS Message Details</h1>
        <section className="klvr-card">
          {dds_data ? this.renderBoard(dds_data) : <SkeletonRows count={2} rows={2} />}
        </section>
      </div>
    );
  }
}
