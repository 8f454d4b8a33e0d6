import type { ScheduledReport } from "@/data/records";
import { AnsweredOrRefused } from "@/kit/feedback/Asked";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { type Draft, draftOf, gapsOf, objectionTo, type ScheduleSubject } from "./draft";
import { getDateText } from "./frequencies";
import { chosenText } from "./partner-filters";
import { type Choices, loadChoices, loadSchedule, sendSchedule } from "./requests";
import { ScheduleFields } from "./ScheduleFields";
import "./schedule-drawer.css";

interface Props extends ScheduleSubject {
  /** By its close control, or once the schedule is saved: the opener unmounts it. */
  scheduleDrawerClosed(): void;
  /** The platform has taken the schedule. */
  getScheduleReportData?(): void;
}

interface FormProps {
  subject: Props;
  choices: Answer<Choices>;
  edited: Edited<ScheduledReport, Draft>;
}

const frameOf = ({ report_type, scheduleDrawerClosed }: Props) => ({
  title: (
    <>
      Schedule Your Report
      <span className="schedule-base-report">Base Report - {report_type}</span>
    </>
  ),
  width: 800,
  closable: true,
  onClose: scheduleDrawerClosed,
});

function ScheduleForm({ subject, choices, edited }: FormProps) {
  const { stored, first, draft, change, save } = edited;
  const gaps = gapsOf(draft, subject.report_type);
  const { users = [], stock } = choices.data ?? {};
  const objection = stock ? undefined : objectionTo(draft, first, users);
  const doneText = stored ? "Scheduled report updated successfully" : "Report scheduled successfully";
  const submit: Job = async (endIfLeft) => {
    const outcome = await save((whole, now) => sendSchedule(whole, subject, now), endIfLeft);
    if (outcome.kind === "done") notifyUser("success", outcome.reply.message || doneText, "corner");
    return outcome;
  };
  return (
    <FormDrawer
      {...frameOf(subject)}
      okText={stored ? "Update" : "Schedule"}
      okDisabled={!choices.hasCome || objection !== undefined}
      isIncomplete={Object.keys(gaps).length > 0}
      submit={submit}
      onDone={subject.getScheduleReportData}
    >
      <AnsweredOrRefused answer={choices}>
        {(offered) => (
          <ScheduleFields
            {...{ subject, draft, gaps, objection, change }}
            stored={stored && first}
            choices={offered}
          />
        )}
      </AnsweredOrRefused>
    </FormDrawer>
  );
}

/** Has the platform mail a report again and again. It is open as long as it is mounted. */
export function ReportScheduleDrawer(subject: Props) {
  const { formData: listed, zone } = subject;
  return (
    <Asking ask={() => loadChoices(subject)}>
      {(choices) => (
        <RecordDrawer<ScheduledReport, Draft>
          {...frameOf(subject)}
          ask={listed && (() => loadSchedule(subject, listed.id))}
          draftOf={(stored) => draftOf(subject, stored)}
          together={(draft) => ({
            "Start and frequency": getDateText(draft.frequency, draft.start, zone),
            ...(choices.data?.stock && { Things: chosenText(choices.data.stock, draft) }),
          })}
        >
          {(edited) => <ScheduleForm {...{ subject, choices, edited }} />}
        </RecordDrawer>
      )}
    </Asking>
  );
}
