import { Component, createRef, type ReactNode } from "react";
import { addWorkflowReport } from "@/data/endpoints/services";
import { outcomeOf } from "@/data/requests/outcome";
import { AntButton } from "@/kit/controls/AntButton";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { Input, Select } from "@/kit/controls/plain";
import { isTouchScreen } from "@/kit/controls/touch";
import { BusyCover } from "@/kit/dialogs/BusyCover";
import { MayBeAdded } from "@/kit/feedback/MayBeAdded";
import { notifyUser } from "@/kit/feedback/notify-user";
import { type Sender, Sending } from "@/kit/feedback/Sending";
import { Field, StoppedBy } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { HoldsEntries } from "@/kit/forms/HoldsEntries";
import { showFirstProblem } from "@/kit/forms/problems";
import { FormattedText } from "@/kit/text/FormattedText";
import { PageHeading } from "@/kit/text/PageHeading";
import type { StationCatalogue } from "./catalogue";
import { MomentField, PeriodFields } from "./fields";
import {
  ALL,
  coversAllStations,
  momentOf,
  needsParameters,
  needsStation,
  problemOf,
  problemsOf,
  recordOf,
  REGULATOR,
  stationOf,
  stationTypeText,
  WorkflowCategory,
  type WorkflowDraft,
} from "./workflows";

interface Props {
  client_id: number;
  catalogue: StationCatalogue;
  /** The stations are on their way: "All" would be the only choice. */
  isLoading: boolean;
  /** That the stations could not be loaded. */
  notice?: ReactNode;
  listPath: string;
  openListPage(): void;
}

const all = { value: ALL, label: ALL };
/** A phone's keyboard would only be in the way. */
const searchOfFew = !isTouchScreen && searchByLabel;
const noStation = { station_id: undefined, parameters: undefined };

interface State {
  draft: WorkflowDraft;
  /** A save was stopped: now the fields say what is wrong with them. */
  wasStopped: boolean;
}

export class AddWorkflow extends Component<Props, State> {
  override state: State = { draft: {}, wasStopped: false };
  private readonly page = createRef<HTMLDivElement>();

  private readonly change = (change: WorkflowDraft) =>
    this.setState(({ draft }) => ({ draft: { ...draft, ...change } }));

  private addWorkflowFunc(send: Sender["send"]) {
    const { client_id, catalogue, openListPage } = this.props;
    const { draft } = this.state;
    const problem = problemOf(draft);
    if (problem) {
      this.setState({ wasStopped: true }, () => showFirstProblem(this.page.current));
      return notifyUser("warning", problem);
    }
    void send(() => outcomeOf(addWorkflowReport(client_id, recordOf(draft, catalogue))), {
      doneText: "Workflow added successfully!",
      onDone: openListPage,
    });
  }

  private stationFields() {
    const { catalogue, isLoading } = this.props;
    const { all_stations_list } = catalogue;
    const { station_type, station_id } = this.state.draft;
    const stations = all_stations_list[station_type ?? ""] ?? [];
    return (
      <>
        <Field label="Select station type *" name="station_type">
          <Select
            placeholder="Select station type"
            showSearch={searchOfFew}
            loading={isLoading}
            disabled={isLoading}
            options={[
              all,
              ...Object.keys(all_stations_list).map((value) => ({ value, label: stationTypeText(value) })),
            ]}
            value={station_type}
            onChange={(type) =>
              this.change({ ...noStation, station_type: type, ...(type === ALL && { station_id: ALL }) })
            }
          />
        </Field>
        <Field label="Select station *" name="station_id">
          <Select
            placeholder="Select station(s)"
            showSearch={searchByLabel}
            disabled={station_type === ALL}
            options={[all, ...namedApart(stations)]}
            value={station_id}
            onChange={(id) => this.change({ ...noStation, station_id: id })}
          />
        </Field>
      </>
    );
  }

  private parameterField() {
    const { catalogue } = this.props;
    const { draft } = this.state;
    const named = (stationOf(catalogue, draft)?.params ?? []).flatMap((value) => {
      const name = catalogue.all_parameters[value];
      return name
        ? { value, label: <FormattedText text={name} />, disabled: draft.parameters?.includes(ALL) }
        : [];
    });
    return (
      <Field label="Select Parameter *" name="parameters">
        <Select
          mode="multiple"
          placeholder="Select parameter(s)"
          showSearch={false}
          disabled={coversAllStations(draft)}
          maxTagCount={5}
          maxTagPlaceholder={(others) => `+ ${others.length} parameters selected`}
          options={[all, ...named]}
          value={draft.parameters}
          onChange={(keys) => this.change({ parameters: keys.includes(ALL) ? [ALL] : keys })}
        />
      </Field>
    );
  }

  override render() {
    const { notice, listPath, openListPage } = this.props;
    const { draft, wasStopped } = this.state;
    return (
      <div ref={this.page} id="add_workflow" className="list-page">
        <PageHeading title="Add Workflow" back={{ onClick: openListPage }} />
        <HoldsEntries when={() => Object.values(draft).some(Boolean)} />
        {notice}
        <StoppedBy value={wasStopped ? problemsOf(draft) : {}}>
          <FieldGrid className="klvr-card">
            <Field label="Event Name *" name="event">
              <Input
                placeholder="Please enter an event name"
                value={draft.event}
                onChange={({ target }) => this.change({ event: target.value })}
              />
            </Field>
            <Field label="Select workflow category *" name="category">
              <Select
                placeholder="Choose a workflow category"
                showSearch={searchOfFew}
                options={Object.keys(WorkflowCategory).map((value) => ({ value }))}
                value={draft.category}
                onChange={(category) => this.change({ ...noStation, category, station_type: undefined })}
              />
            </Field>
            {needsStation(draft.category) && this.stationFields()}
            {needsParameters(draft.category) && this.parameterField()}
            <Field label="Assigned to *">
              <Select disabled value={REGULATOR} />
            </Field>
            <FieldGrid className="is-wide">
              <PeriodFields labels={["Start Date *", "End Date *"]} period={draft} onChange={this.change} />
              <MomentField
                label="Time To Respond *"
                name="time_to_respond"
                placeholder="Select time to respond"
                value={momentOf(draft.time_to_respond)}
                onChange={(time_to_respond) => this.change({ time_to_respond })}
              />
              <MomentField
                label="Time To Action *"
                name="time_to_action"
                placeholder="Select time to action"
                value={momentOf(draft.time_to_action)}
                onChange={(time_to_action) => this.change({ time_to_action })}
              />
            </FieldGrid>
            <Field label="Description *" isWide name="description">
              <Input.TextArea
                rows={3}
                placeholder="Please write a description"
                value={draft.description}
                onChange={({ target }) => this.change({ description: target.value })}
              />
            </Field>
            <Sending showsDoubt>
              {({ isBusy, isHeld, doubt, send }) => (
                <>
                  {doubt && (
                    <div className="is-wide">
                      <MayBeAdded doubt={doubt} listPath={listPath} />
                    </div>
                  )}
                  <AntButton
                    type="primary"
                    className="is-wide"
                    aria-label="Add Workflow"
                    loading={isBusy}
                    onClick={() => this.addWorkflowFunc(send)}
                  >
                    Add Workflow
                  </AntButton>
                  {isHeld && <BusyCover visible />}
                </>
              )}
            </Sending>
          </FieldGrid>
        </StoppedBy>
      </div>
    );
  }
}
