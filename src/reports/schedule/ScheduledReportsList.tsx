import { Component } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import PauseCircleOutlined from "@ant-design/icons/PauseCircleOutlined";
import PlayCircleOutlined from "@ant-design/icons/PlayCircleOutlined";
import {
  deleteScheduledReport,
  getScheduledReportsList,
  updateScheduledReport,
} from "@/data/endpoints/reports";
import { listOf } from "@/data/lenient";
import type { ScheduledReport } from "@/data/records";
import { mayHaveChanged, type Outcome, outcomeOf, replyOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AntPasswordModal } from "@/kit/dialogs/AntPasswordModal";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { ScheduleSubject } from "./draft";
import { ReportScheduleDrawer } from "./ReportScheduleDrawer";
import { ScheduleStatus, titleOf } from "./saved";
import { ScheduleRow, type ScheduleAction } from "./ScheduleRow";
import "./schedule-list.css";

interface Props extends Pick<
  ScheduleSubject,
  "client_id" | "parent_application_id" | "all_things_list" | "zone" | "is_rental_selected"
> {
  application_id: number;
}

interface State {
  list?: Outcome<{ data?: ScheduledReport[] }>;
  /** What is being edited or waits for its confirmation. */
  pending?: { action: ScheduleAction; report: ScheduledReport };
  isSending?: boolean;
}

const icons = { delete: <DeleteOutlined />, pause: <PauseCircleOutlined />, start: <PlayCircleOutlined /> };

/** A client's schedules, to edit, delete, pause and start. */
export class ScheduledReportsList extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentDidMount() {
    void this.getScheduleReportData();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  getScheduleReportData = async () => {
    const isCurrent = this.requests.claim("list");
    this.setState({ list: undefined });
    const list = await outcomeOf(getScheduledReportsList(this.props.client_id));
    if (isCurrent()) this.setState({ list });
  };

  private readonly close = () => this.setState({ pending: undefined });

  private readonly confirm = async () => {
    const { pending, isSending } = this.state;
    if (!pending || isSending) return;
    const { action, report } = pending;
    const ids = { customer_id: this.props.client_id, report_id: report.id };
    const status = action === "pause" ? ScheduleStatus.paused : ScheduleStatus.active;
    this.setState({ isSending: true });
    const outcome = await settled(
      action === "delete"
        ? replyOf(deleteScheduledReport(ids), "Error deleting the report")
        : replyOf(
            updateScheduledReport(ids, { status }),
            `Error ${action === "pause" ? "pausing" : "starting"} the scheduling`,
          ),
    );
    this.setState({ isSending: false });
    const changed = `Scheduled report ${action === "pause" ? "paused" : "started"} successfully`;
    if (outcome.kind !== "done") notifyUser("error", outcome.message, "corner");
    else notifyUser("success", action === "delete" ? outcome.reply.message : changed, "corner");
    if (mayHaveChanged(outcome) && this.state.pending === pending) this.close();
    if (outcome.kind === "done") void this.getScheduleReportData();
  };

  private getRows() {
    const { list } = this.state;
    if (!list) return <SkeletonRows count={2} rows={2} />;
    if (list.kind !== "done") return <FailedNotice failure={list} onRetry={this.getScheduleReportData} />;
    const reports = listOf(list.reply.data);
    if (reports.length === 0) return <p className="schedule-none">No reports scheduled</p>;
    return (
      <ul>
        {reports.map((report) => (
          <ScheduleRow
            key={report.id}
            report={report}
            zone={this.props.zone}
            onAction={(action) => this.setState({ pending: { action, report } })}
          />
        ))}
      </ul>
    );
  }

  private getPending({ action, report }: NonNullable<State["pending"]>) {
    const { application_id, ...subject } = this.props;
    if (action === "edit") {
      return (
        <ReportScheduleDrawer
          {...subject}
          app_id={application_id}
          formData={report}
          report_type={report.report_type}
          getScheduleReportData={this.getScheduleReportData}
          scheduleDrawerClosed={this.close}
        />
      );
    }
    return (
      <AntPasswordModal
        isVisible
        title={`Do you want to ${action} scheduled report ?`}
        icon={icons[action]}
        customBody={titleOf(report)}
        okTitle="Yes"
        closeLoading={this.state.isSending}
        onOk={this.confirm}
        onCancel={this.close}
        onClose={this.close}
      />
    );
  }

  override render() {
    const { pending } = this.state;
    return (
      <div className="klvr-card schedule-list">
        <AfterLostAnswer load={this.getScheduleReportData} />
        {this.getRows()}
        {pending && this.getPending(pending)}
      </div>
    );
  }
}
