import { Component, type ReactNode } from "react";
import DownloadOutlined from "@ant-design/icons/DownloadOutlined";
import type { PageProps } from "@/data/access";
import { getServiceDetails } from "@/data/endpoints/services";
import type { CalibrationRunDetails, Thing } from "@/data/records";
import { replyOf } from "@/data/requests/outcome";
import {
  closeSocket,
  openSocket,
  type PlatformSocket,
  SocketMessage,
  startServiceCalibration,
  subscribeToServiceDetails,
} from "@/data/socket";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AntButton } from "@/kit/controls/AntButton";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { PATIENCE } from "@/kit/feedback/use-is-slow";
import { showFileFailure, writeReport } from "@/kit/report/write-report";
import { PageHeading } from "@/kit/text/PageHeading";
import { CalibrationHeader } from "./CalibrationHeader";
import { CalibrationPanels } from "./CalibrationPanels";
import { calibrationReport } from "./report";
import { titleOf, withUpdate } from "./run";

interface Props extends Pick<PageProps, "client_id" | "vendor_name" | "is_white_label"> {
  calibrationId: string;
  thing?: Thing;
  categoryName?: string;
  /** They could not be loaded, as the notice says. */
  lacksThings?: boolean;
  notice?: ReactNode;
  onClose(): void;
}

interface State {
  isStarting: boolean;
  isWriting: boolean;
}

async function getDetailsCalibData({ client_id, calibrationId }: Props): Promise<CalibrationRunDetails> {
  const { data = {} } = await replyOf(
    getServiceDetails({ customer_id: client_id, service_id: calibrationId }),
  );
  return data;
}

class Calibration extends Component<Props & { answer: Answer<CalibrationRunDetails> }, State> {
  override state: State = { isStarting: false, isWriting: false };
  private socket?: PlatformSocket;
  private patience?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    const socket = openSocket();
    this.socket = socket;
    // What happened before a subscription is in no message.
    socket.on("connect", () => {
      subscribeToServiceDetails(socket, this.props.calibrationId);
      void this.props.answer.renew();
      if (!this.state.isStarting) return;
      // A refusal may have been lost with the connection, while a start that was taken soon shows.
      clearTimeout(this.patience);
      this.patience = setTimeout(() => this.setState({ isStarting: false }), PATIENCE);
    });
    socket.on(SocketMessage.detailsUpdated, (message) =>
      this.props.answer.change((run) => withUpdate(run, (message?.details ?? {}) as CalibrationRunDetails)),
    );
    socket.on(SocketMessage.calibrationFailed, (error) => this.refuseStart(error?.message));
  }

  override componentWillUnmount() {
    closeSocket(this.socket);
    clearTimeout(this.patience);
  }

  private refuseStart(message: string | undefined) {
    clearTimeout(this.patience);
    this.setState({ isStarting: false });
    notifyUser("error", message || "The calibration could not be started.");
  }

  private readonly startClick = () => {
    if (this.state.isStarting) return;
    this.setState({ isStarting: true });
    startServiceCalibration(this.socket!, this.props.calibrationId, ({ status, message }) => {
      if (status !== "success") this.refuseStart(message);
    });
  };

  private async download(run: CalibrationRunDetails) {
    const { calibrationId, thing, vendor_name, is_white_label } = this.props;
    this.setState({ isWriting: true });
    await writeReport(calibrationReport(calibrationId, run, thing), "pdf", {
      isPortrait: true,
      vendor_name,
      is_white_label,
    }).catch(showFileFailure);
    this.setState({ isWriting: false });
  }

  override render() {
    const { calibrationId, thing, categoryName, lacksThings, notice, answer, onClose } = this.props;
    const { data: run, failure, retry } = answer;
    const { isStarting, isWriting } = this.state;
    return (
      <div id="calibration_details" className="list-page">
        <PageHeading title={titleOf(calibrationId, run)}>
          {run && (
            <AntButton
              aria-label="Download"
              icon={<DownloadOutlined />}
              loading={isWriting}
              // The file would lack the measured values.
              disabled={lacksThings}
              onClick={() => this.download(run)}
            >
              Download
            </AntButton>
          )}
          <CloseButton onClick={onClose} />
        </PageHeading>
        {notice}
        {failure && <FailedNotice isLine={Boolean(run)} failure={failure} onRetry={retry} />}
        {!run && !failure && (
          <div className="klvr-card">
            <SkeletonRows count={3} />
          </div>
        )}
        {run && (
          <>
            <CalibrationHeader {...{ run, thing, categoryName, isStarting }} onStart={this.startClick} />
            <CalibrationPanels {...{ run, thing, lacksThings }} />
          </>
        )}
      </div>
    );
  }
}

/** One calibration, followed live from its start to its result. */
export const CalibrationDetailsView = (props: Props) => (
  <Asking ask={() => getDetailsCalibData(props)}>
    {(answer) => <Calibration {...props} answer={answer} />}
  </Asking>
);
