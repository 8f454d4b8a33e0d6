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
import { type Outcome, outcomeOf, replyOf, settled } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { askFirst } from "@/kit/feedback/ask-first";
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
  edited?: ScheduledReport;
}

type Change = Exclude<ScheduleAction, "edit">;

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

  private async change(action: Change, report: ScheduledReport) {
    const ids = { customer_id: this.props.client_id, report_id: report.id };
    const status = action === "pause" ? ScheduleStatus.paused : ScheduleStatus.active;
    const outcome = await settled(
      action === "delete"
        ? replyOf(deleteScheduledReport(ids), "Error deleting the report")
        : replyOf(
            updateScheduledReport(ids, { status }),
            `Error ${action === "pause" ? "pausing" : "starting"} the scheduling`,
          ),
    );
    const changed = `Scheduled report ${action === "pause" ? "paused" : "started"} successfully: ${titleOf(report)}`;
    if (outcome.kind !== "done") return notifyUser("error", outcome.message, "corner");
    notifyUser("success", action === "delete" ? outcome.reply.message : changed, "corner");
    void this.getScheduleReportData();
  }

  private choose(action: ScheduleAction, report: ScheduledReport) {
    if (action === "edit") return this.setState({ edited: report });
    askFirst({
      title: `Do you want to ${action} scheduled report ?`,
      icon: icons[action],
      about: titleOf(report),
      okText: "Yes",
      cancelText: "Close",
      isDangerous: action !== "start",
      onOk: () => this.change(action, report),
    });
  }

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
            onAction={(action) => this.choose(action, report)}
          />
        ))}
      </ul>
    );
  }

  private getDrawer(edited: ScheduledReport) {
    const { application_id, ...subject } = this.props;
    return (
      <ReportScheduleDrawer
        {...subject}
        app_id={application_id}
        formData={edited}
        report_type={edited.report_type}
        getScheduleReportData={this.getScheduleReportData}
        scheduleDrawerClosed={() => this.setState({ edited: undefined })}
      />
    );
  }

  override render() {
    const { edited } = this.state;
    return (
      <div className="klvr-card schedule-list">
        <AfterLostAnswer load={this.getScheduleReportData} />
        {this.getRows()}
        {edited && this.getDrawer(edited)}
      </div>
    );
  }
}
