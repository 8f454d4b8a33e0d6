import { Component } from "react";
import { isEmptyObject } from "es-toolkit";
import { getWorkflowReport, updateWorkflowReport } from "@/data/endpoints/services";
import { changesTo } from "@/data/edits";
import { wholeOf } from "@/data/lenient";
import type { WorkflowReport } from "@/data/records";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { saveOver } from "@/data/save-over";
import { formatTime } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { Input, Select } from "@/kit/controls/plain";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { type Job, Sending } from "@/kit/feedback/Sending";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { Facts } from "@/kit/text/Facts";
import { PageHeading } from "@/kit/text/PageHeading";
import { PeriodFields } from "./fields";
import { momentOf, periodProblemOf, REGULATOR, threadOf, WorkflowStatus } from "./workflows";

interface Props {
  client_id: number;
  workflow_id: string;
  openListPage(): void;
}

type Edits = Pick<WorkflowReport, "status" | "start_time" | "end_time">;

interface State {
  /** Over the stored values, until they are saved and have come back. */
  edits: Edits;
  comment_value: string;
}

const editsOf = ({ status, start_time, end_time }: WorkflowReport): Edits => ({
  status,
  start_time,
  end_time,
});

const timeText = (value: unknown) => formatTime(momentOf(value), "DD MMM YYYY, HH:mm");

export class WorkflowDetails extends Component<Props, State> {
  override state: State = { edits: {}, comment_value: "" };
  private savedEdits?: Edits;

  private get ids() {
    const { client_id, workflow_id } = this.props;
    return { client_id, id: workflow_id };
  }

  private readonly fetchWorkFlow = async () => {
    const { data } = await replyOf(getWorkflowReport(this.ids));
    if (!data) throw new RequestFailure("failed", "This workflow could not be found.");
    return data;
  };

  private edit(stored: WorkflowReport, change: Edits) {
    this.setState(({ edits }) => ({ edits: changesTo<Edits>(stored, { ...edits, ...change }) }));
  }

  private readonly dropSavedEdits = () =>
    this.setState(({ edits }) => (edits === this.savedEdits ? { edits: {} } : null));

  private readonly save =
    (read: WorkflowReport): Job =>
    async (endIfLeft) => {
      const { edits } = this.state;
      const send = async (whole: Edits) => {
        const problem = periodProblemOf(whole);
        if (problem) throw new RequestFailure("failed", problem);
        return updateWorkflowReport(this.ids, whole);
      };
      const draft = editsOf({ ...read, ...edits });
      const outcome = await saveOver(
        { read, draft, draftOf: editsOf, ask: this.fetchWorkFlow },
        send,
        endIfLeft,
      );
      if (outcome.kind === "done") this.savedEdits = edits;
      return outcome;
    };

  private update(stored: WorkflowReport, reload: () => void) {
    const { status, start_time, end_time } = { ...stored, ...this.state.edits };
    const edit = (change: Edits) => this.edit(stored, change);
    const code = wholeOf(status);
    return (
      <FieldGrid className="klvr-card">
        <h3 className="is-wide">Update Status</h3>
        <Field label="Assigned To:">
          <Input disabled value={REGULATOR} />
        </Field>
        <Field label="Status">
          <Select
            options={WorkflowStatus.map(({ label }, value) => ({ value, label }))}
            value={Number.isNaN(code) ? status : code}
            onChange={(chosen) => edit({ status: chosen })}
          />
        </Field>
        <PeriodFields
          labels={["Start Time:", "End Time:"]}
          allowClear={false}
          period={{ start_time, end_time }}
          onChange={edit}
        />
        <Sending>
          {({ isBusy, send }) => (
            <AntButton
              type="primary"
              className="is-wide"
              aria-label="Update"
              loading={isBusy}
              onClick={() =>
                send(this.save(stored), { doneText: "Workflow updated successfully!", onDone: reload })
              }
            >
              Update
            </AntButton>
          )}
        </Sending>
      </FieldGrid>
    );
  }

  private comments(stored: WorkflowReport, reload: () => void) {
    const { comment_value } = this.state;
    const upload = () => outcomeOf(updateWorkflowReport(this.ids, { comment: comment_value }));
    const onDone = () => {
      // What was typed meanwhile is the next comment.
      this.setState((now) => (now.comment_value === comment_value ? { comment_value: "" } : null));
      reload();
    };
    return (
      <section className="klvr-card workflow-comments">
        <h3>Comments</h3>
        <ol>
          {threadOf(stored).map(({ time, comment }, place) => (
            // oxlint-disable-next-line react/no-array-index-key -- comments have no id
            <li key={place}>
              <time>{timeText(time)}</time>
              <p>{comment}</p>
            </li>
          ))}
        </ol>
        <Sending>
          {({ isBusy, send }) => (
            <div className="workflow-comment-entry">
              <Input
                aria-label="Enter a comment"
                placeholder="Enter a comment"
                value={comment_value}
                onChange={({ target }) => this.setState({ comment_value: target.value })}
                onPressEnter={() => comment_value.trim() && send(upload, { onDone })}
              />
              <AntButton
                aria-label="Comment"
                disabled={!comment_value.trim()}
                loading={isBusy}
                onClick={() => send(upload, { onDone })}
              >
                Comment
              </AntButton>
            </div>
          )}
        </Sending>
      </section>
    );
  }

  private body(stored: WorkflowReport, reload: () => void) {
    const shown = { ...stored, ...this.state.edits };
    return (
      <>
        <div className="klvr-card">
          <Facts
            asGrid
            facts={[
              ["Station Type:", shown.station_type || "-"],
              ["Station Name:", shown.station_name || "-"],
              ["Event:", shown.event],
              ["Start Time:", timeText(shown.start_time)],
              ["End Time:", timeText(shown.end_time) || "-"],
            ]}
          />
        </div>
        {this.update(stored, reload)}
        {this.comments(stored, reload)}
      </>
    );
  }

  private readonly holdsEntries = () =>
    !isEmptyObject(this.state.edits) || this.state.comment_value.trim() !== "";

  override render() {
    return (
      <div id="details_workflow" className="list-page">
        <PageHeading title="Workflows" back={{ onClick: this.props.openListPage }} />
        <HoldsEntries when={this.holdsEntries} />
        <Asking ask={this.fetchWorkFlow} onAnswer={this.dropSavedEdits}>
          {(answer) => (
            <>
              <AfterLostAnswer load={answer.retry} />
              <Answered answer={answer}>{(stored) => this.body(stored, answer.retry)}</Answered>
            </>
          )}
        </Asking>
      </div>
    );
  }
}
