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
import { replyOf, settled } from "@/data/requests/outcome";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { againIfRefused, askFirst } from "@/kit/feedback/ask-first";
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
  "client_id" | "parent_application_id" | "all_things_list" | "zone"
> {
  application_id: number;
}

type Change = Exclude<ScheduleAction, "edit">;

const icons = { delete: <DeleteOutlined />, pause: <PauseCircleOutlined />, start: <PlayCircleOutlined /> };

/** A client's schedules, to edit, delete, pause and start. */
export class ScheduledReportsList extends Component<Props, { edited?: ScheduledReport }> {
  override state = { edited: undefined };

  private async change(action: Change, report: ScheduledReport, reload: () => void) {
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
    if (outcome.kind !== "done") {
      notifyUser("error", outcome.message, "corner");
      return againIfRefused(outcome);
    }
    notifyUser(
      "success",
      action === "delete"
        ? `${titleOf(report)}: ${outcome.reply.message || "Scheduled report deleted successfully"}`
        : changed,
      "corner",
    );
    reload();
  }

  private choose(action: ScheduleAction, report: ScheduledReport, reload: () => void) {
    if (action === "edit") return this.setState({ edited: report });
    askFirst({
      title: `Do you want to ${action} scheduled report ?`,
      icon: icons[action],
      about: titleOf(report),
      okText: "Yes",
      cancelText: "Close",
      isDangerous: action !== "start",
      onOk: () => this.change(action, report, reload),
    });
  }

  private getRows({ data, failure, retry }: Answer<{ data?: ScheduledReport[] }>) {
    if (failure) return <FailedNotice failure={failure} onRetry={retry} />;
    if (!data) return <SkeletonRows count={2} rows={2} />;
    const reports = listOf(data.data);
    if (reports.length === 0) return <p className="schedule-none">No reports scheduled</p>;
    return (
      <ul>
        {reports.map((report) => (
          <ScheduleRow
            key={report.id}
            report={report}
            zone={this.props.zone}
            onAction={(action) => this.choose(action, report, retry)}
          />
        ))}
      </ul>
    );
  }

  private getDrawer(edited: ScheduledReport, reload: () => void) {
    const { application_id, ...subject } = this.props;
    return (
      <ReportScheduleDrawer
        {...subject}
        app_id={application_id}
        formData={edited}
        report_type={edited.report_type}
        getScheduleReportData={reload}
        scheduleDrawerClosed={() => this.setState({ edited: undefined })}
      />
    );
  }

  override render() {
    const { edited } = this.state;
    return (
      <div className="klvr-card schedule-list">
        <Asking ask={() => replyOf(getScheduledReportsList(this.props.client_id))}>
          {(answer) => (
            <>
              <AfterLostAnswer load={answer.retry} />
              {this.getRows(answer)}
              {edited && this.getDrawer(edited, answer.retry)}
            </>
          )}
        </Asking>
      </div>
    );
  }
}
