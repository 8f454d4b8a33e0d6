import { useState, type SyntheticEvent } from "react";
import { ApplicationCode } from "@/data/access";
import { fullNameOf } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { asOption } from "@/kit/controls/options";
import {
  draftOf,
  gapsOf,
  objectionTo,
  withOfferedFrequency,
  type Draft,
  type ScheduleSubject,
} from "./draft";
import { durationOptions, durationText } from "./durations";
import { frequencyOptions, getDateText } from "./frequencies";
import { kindOf } from "./kinds";
import { PartnerFields } from "./PartnerFields";
import { applicationOf, type Choices } from "./requests";
import { ScheduleField, SelectField } from "./ScheduleField";
import { StartPicker } from "./StartPicker";

interface Props {
  subject: ScheduleSubject;
  choices: Choices;
  isSaving?: boolean;
  onSubmit(draft: Draft): void;
}

export function ScheduleForm({ subject, choices: { users, things, stock }, isSaving, onSubmit }: Props) {
  const { report_type, formData, zone } = subject;
  const [draft, setDraft] = useState(() => draftOf(subject));
  const [wasSubmitted, setWasSubmitted] = useState(false);
  // Those who get a saved report are not judged until somebody chooses anew.
  const [hasPickedUsers, setHasPickedUsers] = useState(false);

  const kind = kindOf(report_type);
  const gaps = gapsOf(draft, report_type);
  const errors = wasSubmitted ? gaps : {};
  const objection = hasPickedUsers && !kind.isPartnerReport ? objectionTo(draft, users) : undefined;
  const change = (changes: Partial<Draft>) =>
    setDraft((old) => withOfferedFrequency({ ...old, ...changes }, subject));

  function submit(event: SyntheticEvent) {
    event.preventDefault();
    setWasSubmitted(true);
    if (Object.keys(gaps).length === 0) onSubmit(draft);
  }

  return (
    <form className="schedule-form" noValidate onSubmit={submit}>
      <ScheduleField label="Report Name*">
        {(ties) => (
          <AntInput
            {...ties}
            placeholder={report_type}
            value={draft.name}
            onChange={({ target }) => change({ name: target.value })}
          />
        )}
      </ScheduleField>
      {kind.asksThings && (
        <SelectField
          label="Select Things*"
          placeholder="Select Thing"
          mode="multiple"
          error={errors.things}
          options={things.map(asOption)}
          value={draft.things}
          onChange={(ids: number[]) => change({ things: ids })}
        />
      )}
      {stock && (
        <PartnerFields
          stock={stock}
          hasPartners={applicationOf(subject) === ApplicationCode.platformOwner}
          draft={draft}
          onChange={change}
        />
      )}
      <SelectField
        label="Users*"
        placeholder="Select Users"
        mode="multiple"
        error={objection ?? errors.user_ids}
        options={users.map((user) => ({
          value: user.contact_id,
          label: fullNameOf(user),
        }))}
        value={draft.user_ids}
        onChange={(user_ids: number[]) => {
          setHasPickedUsers(true);
          change({ user_ids });
        }}
      />
      <ScheduleField
        label="Start Date & Time *"
        error={errors.start}
        hint={getDateText(draft.frequency, draft.start, zone)}
      >
        {(ties) => (
          <StartPicker
            {...ties}
            zone={zone}
            status={errors.start ? "error" : undefined}
            value={draft.start}
            onChange={(start) => change({ start })}
          />
        )}
      </ScheduleField>
      <ScheduleField label="Scheduling Frequency *" error={errors.frequency}>
        {(ties) => (
          <AntRadioGroup
            {...ties}
            options={frequencyOptions(kind.canBeHourly, draft.start, zone)}
            value={draft.frequency ?? null}
            onChange={({ target }) => change({ frequency: target.value })}
          />
        )}
      </ScheduleField>
      {kind.asksDuration && (
        <SelectField
          label="Report Data Duration *"
          showSearch={false}
          hint={durationText(draft.duration, zone)}
          options={durationOptions(kind.isPartnerReport)}
          value={draft.duration}
          onChange={(duration: string) => change({ duration })}
        />
      )}
      <ScheduleField label="Attach Report as *">
        {(ties) => (
          <AntRadioGroup
            {...ties}
            options={kind.formats.map((value) => ({ value, label: value.toUpperCase() }))}
            value={draft.format}
            onChange={({ target }) => change({ format: target.value })}
          />
        )}
      </ScheduleField>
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
