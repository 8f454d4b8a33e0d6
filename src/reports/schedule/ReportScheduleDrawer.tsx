import { Component } from "react";
import { type Failure, failureIn } from "@/data/requests/outcome";
import { RequestSlots } from "@/data/requests/slots";
import { isDesk } from "@/data/screen";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { Asked } from "@/kit/feedback/Asked";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { notifyUser } from "@/kit/feedback/notify-user";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { Draft, ScheduleSubject } from "./draft";
import { loadChoices, loadSubject, saveSchedule } from "./requests";
import { ScheduleForm } from "./ScheduleForm";
import "./schedule-drawer.css";

interface Props extends ScheduleSubject {
  /** By its close control, or once the schedule is saved: the opener unmounts it. */
  scheduleDrawerClosed(): void;
  /** The platform has taken the schedule. */
  getScheduleReportData?(): void;
}

interface State {
  isSaving?: boolean;
  /** Of the last attempt. */
  failure?: Failure;
}

/** Has the platform mail a report again and again. It is open as long as it is mounted. */
export class ReportScheduleDrawer extends Component<Props, State> {
  override state: State = {};
  private readonly requests = new RequestSlots();

  override componentWillUnmount() {
    this.requests.close();
  }

  /** After a failure the entries are still there. Who closes the drawer meanwhile is told all the same. */
  private readonly handleSubmit = async (draft: Draft, subject: ScheduleSubject) => {
    const { scheduleDrawerClosed, getScheduleReportData } = this.props;
    if (this.state.isSaving) return;
    const isOpen = this.requests.claim("save");
    this.setState({ isSaving: true, failure: undefined });
    const outcome = await saveSchedule(draft, subject);
    this.setState({ isSaving: false, failure: failureIn(outcome) });
    if (outcome.kind !== "done") {
      // The open form says so itself, until the next attempt.
      if (outcome.mayBeDone && isOpen()) return;
      return notifyUser("error", outcome.message, "corner");
    }
    notifyUser("success", outcome.reply.message, "corner");
    if (isOpen()) scheduleDrawerClosed();
    getScheduleReportData?.();
  };

  override render() {
    const { report_type, scheduleDrawerClosed } = this.props;
    const { isSaving, failure } = this.state;
    return (
      <AntDrawer
        visible
        width={isDesk() ? 800 : "100%"}
        maskClosable={false}
        keyboard={false}
        title={
          <>
            Schedule Your Report
            <span className="schedule-base-report">Base Report - {report_type}</span>
          </>
        }
        onClose={() => scheduleDrawerClosed()}
      >
        <Asked
          ask={() => Promise.all([loadSubject(this.props), loadChoices(this.props)])}
          waiting={<SkeletonRows count={2} rows={2} />}
        >
          {([subject, choices]) => (
            <>
              <ScheduleForm
                subject={subject}
                choices={choices}
                isSaving={isSaving}
                onSubmit={(draft) => this.handleSubmit(draft, subject)}
              />
              {failure?.mayBeDone && <FailedNotice isLine failure={failure} />}
            </>
          )}
        </Asked>
      </AntDrawer>
    );
  }
}
