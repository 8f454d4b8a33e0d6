import { useState, type SyntheticEvent } from "react";
import { viewerOf } from "@/data/access";
import { fullNameOf } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import { TextField } from "@/kit/forms/TextField";
import {
  draftOf,
  gapsOf,
  newThingsOf,
  objectionTo,
  offeredThings,
  withOfferedFrequency,
  withUnknown,
  type Draft,
  type ScheduleSubject,
} from "./draft";
import { durationOptions, durationText } from "./durations";
import { frequencyOptions, getDateText } from "./frequencies";
import { kindOf } from "./kinds";
import { PartnerFields } from "./PartnerFields";
import { applicationOf, type Choices } from "./requests";
import { StartPicker } from "./StartPicker";

interface Props {
  subject: ScheduleSubject;
  choices: Choices;
  isSaving?: boolean;
  onSubmit(draft: Draft): void;
}

interface AllThingsProps {
  draft: Draft;
  /** As the form began. */
  first: Draft;
  things: Choices["things"];
  onChange(changes: Partial<Draft>): void;
}

/** The platform keeps a list of things also for a report of all, so that new ones have to be added. */
function AllThings({ draft, first, things, onChange }: AllThingsProps) {
  const added = newThingsOf(draft, things).map(({ id }) => id);
  const isLonger = draft.things.length > first.things.length;
  return (
    <p className="schedule-things">
      Things in this report: {draft.things.length}.{" "}
      {added.length > 0 ? (
        <>
          New since then: {added.length}.{" "}
          <AntButton type="link" onClick={() => onChange({ things: [...draft.things, ...added] })}>
            Add the new ones
          </AntButton>
        </>
      ) : isLonger ? (
        <AntButton type="link" onClick={() => onChange({ things: first.things })}>
          Leave the new ones out
        </AntButton>
      ) : (
        "To add things that come later, edit the schedule."
      )}
    </p>
  );
}

export function ScheduleForm({ subject, choices: { users, things, stock }, isSaving, onSubmit }: Props) {
  const { report_type, formData, zone } = subject;
  const [first] = useState(() => draftOf(subject));
  const [entries, setEntries] = useState(first);
  const draft = withOfferedFrequency(entries, subject);
  const [wasSubmitted, setWasSubmitted] = useState(false);

  const kind = kindOf(report_type);
  const gaps = gapsOf(draft, report_type);
  const errors = wasSubmitted ? gaps : {};
  const objection = kind.isPartnerReport ? undefined : objectionTo(draft, first, users);
  const change = (changes: Partial<Draft>) => setEntries((old) => ({ ...old, ...changes }));

  function submit(event: SyntheticEvent) {
    event.preventDefault();
    setWasSubmitted(true);
    if (Object.keys(gaps).length === 0) onSubmit(draft);
  }

  return (
    <form className="schedule-form" noValidate onSubmit={submit}>
      <TextField
        label="Report Name*"
        placeholder={report_type}
        value={draft.name}
        onChange={(name) => change({ name })}
      />
      {kind.asksThings && (
        <SelectField
          label="Select Things*"
          placeholder="Select Thing"
          mode="multiple"
          showSearch={searchByLabel}
          maxTagCount={2}
          error={errors.things}
          options={withUnknown(
            offeredThings(report_type, things, first.things).map(asOption),
            draft.things,
            "Unknown thing",
          )}
          value={draft.things}
          onChange={(ids: number[]) => change({ things: ids })}
        />
      )}
      {kind.leavesOut && (
        <p className="schedule-things">The {kind.leavesOut} chosen on the page are not part of a schedule.</p>
      )}
      {!kind.asksThings && !kind.isPartnerReport && (
        <AllThings draft={draft} first={first} things={things} onChange={change} />
      )}
      {stock && (
        <PartnerFields
          stock={stock}
          hasPartners={viewerOf({ application_id: applicationOf(subject) }).side === "owner"}
          draft={draft}
          onChange={change}
        />
      )}
      <SelectField
        label="Users*"
        placeholder="Select Users"
        mode="multiple"
        showSearch={searchByLabel}
        maxTagCount={2}
        error={objection ?? errors.user_ids}
        options={withUnknown(
          users.map((user) => ({ value: user.contact_id, label: fullNameOf(user) })),
          draft.user_ids,
          "Unknown user",
        )}
        value={draft.user_ids}
        onChange={(user_ids: number[]) => change({ user_ids })}
      />
      <Field
        label="Start Date & Time *"
        error={errors.start}
        hint={getDateText(draft.frequency, draft.start, zone)}
      >
        <StartPicker zone={zone} value={draft.start} onChange={(start) => change({ start })} />
      </Field>
      <Field label="Scheduling Frequency *" error={errors.frequency}>
        <AntRadioGroup
          options={frequencyOptions(kind.canBeHourly, draft.start, zone)}
          value={draft.frequency ?? null}
          onChange={({ target }) => change({ frequency: target.value })}
        />
      </Field>
      {kind.asksDuration && (
        <SelectField
          label="Report Data Duration *"
          hint={durationText(draft.duration, zone)}
          options={durationOptions(kind.isPartnerReport)}
          value={draft.duration}
          onChange={(duration: string) => change({ duration })}
        />
      )}
      <Field label="Attach Report as *">
        <AntRadioGroup
          options={kind.formats.map((value) => ({ value, label: value.toUpperCase() }))}
          value={draft.format}
          onChange={({ target }) => change({ format: target.value })}
        />
      </Field>
      <AntButton
        type="primary"
        size="large"
        htmlType="submit"
        loading={isSaving}
        disabled={objection !== undefined}
      >
        {formData ? "Update" : "Schedule"}
      </AntButton>
    </form>
  );
}
