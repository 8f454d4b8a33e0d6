import { Component } from "react";
import { getWorkflowReport, updateWorkflowReport } from "@/data/endpoints/services";
import { changesTo } from "@/data/edits";
import { wholeOf } from "@/data/lenient";
import type { WorkflowChange, WorkflowReport } from "@/data/records";
import { outcomeOf, replyOf, settled, withReason } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { formatTime } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { Input, Select } from "@/kit/controls/plain";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { Answered } from "@/kit/feedback/Asked";
import { Asking } from "@/kit/feedback/Asking";
import { notifyUser, tellOutcome } from "@/kit/feedback/notify-user";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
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
  sending?: "update" | "comment";
}

const timeText = (value: unknown) => formatTime(momentOf(value), "DD MMM YYYY, HH:mm");

export class WorkflowDetails extends Component<Props, State> {
  override state: State = { edits: {}, comment_value: "" };
  private savedEdits?: Edits;

  private readonly fetchWorkFlow = async () => {
    const { data } = await replyOf(
      getWorkflowReport({ client_id: this.props.client_id, id: this.props.workflow_id }),
    );
    if (!data) throw new RequestFailure("failed", "This workflow could not be found.");
    return data;
  };

  private edit(stored: WorkflowReport, change: Edits) {
    this.setState(({ edits }) => ({ edits: changesTo<Edits>(stored, { ...edits, ...change }) }));
  }

  /** The page may have been open for long: what it didn't change goes back as it is stored now. */
  private async updated(): Promise<WorkflowChange> {
    const stored = await settled(this.fetchWorkFlow());
    if (stored.kind !== "done")
      throw new RequestFailure(stored.kind, withReason("Nothing was saved.", stored));
    const { status, start_time, end_time } = { ...stored.reply, ...this.state.edits };
    const problem = periodProblemOf({ start_time, end_time });
    if (problem) throw new RequestFailure("failed", problem);
    return { status, start_time, end_time };
  }

  private readonly dropSavedEdits = () =>
    this.setState(({ edits }) => (edits === this.savedEdits ? { edits: {} } : null));

  private async upload(change: WorkflowChange, reload: () => void) {
    const { client_id, workflow_id } = this.props;
    const { edits, sending } = this.state;
    if (sending) return;
    const isComment = "comment" in change;
    const problem = !isComment && periodProblemOf(change);
    if (problem) return notifyUser("warning", problem);
    this.setState({ sending: isComment ? "comment" : "update" });
    const body = isComment ? Promise.resolve(change) : this.updated();
    const outcome = await outcomeOf(
      body.then((sent) => updateWorkflowReport({ client_id, id: workflow_id }, sent)),
    );
    this.setState({ sending: undefined });
    if (!tellOutcome(outcome, isComment ? undefined : "Workflow updated successfully!")) return;
    if (isComment) this.setState({ comment_value: "" });
    else this.savedEdits = edits;
    reload();
  }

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
        <AntButton
          type="primary"
          className="is-wide"
          aria-label="Update"
          loading={this.state.sending === "update"}
          onClick={() => this.upload({ status, start_time, end_time }, reload)}
        >
          Update
        </AntButton>
      </FieldGrid>
    );
  }

  private comments(stored: WorkflowReport, reload: () => void) {
    const { comment_value, sending } = this.state;
    const send = () => comment_value.trim() && this.upload({ comment: comment_value }, reload);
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
        <div className="workflow-comment-entry">
          <Input
            aria-label="Enter a comment"
            placeholder="Enter a comment"
            value={comment_value}
            onChange={({ target }) => this.setState({ comment_value: target.value })}
            onPressEnter={send}
          />
          <AntButton
            aria-label="Comment"
            disabled={!comment_value.trim()}
            loading={sending === "comment"}
            onClick={send}
          >
            Comment
          </AntButton>
        </div>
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

  override render() {
    return (
      <div id="details_workflow" className="list-page">
        <PageHeading title="Workflows" back={{ onClick: this.props.openListPage }} />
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
