import { useContext } from "react";
import { viewerOf } from "@/data/access";
import { fullNameOf } from "@/data/records";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { namedApart, searchByLabel } from "@/kit/controls/options";
import { WasStopped } from "@/kit/forms/CheckedField";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import { TextField } from "@/kit/forms/TextField";
import { type Draft, type Gaps, type ScheduleSubject, withStart, withUnknown } from "./draft";
import { durationOptions, durationText } from "./durations";
import { frequencyOptions, getDateText } from "./frequencies";
import { kindOf } from "./kinds";
import { PartnerFields } from "./PartnerFields";
import { applicationOf, type Choices } from "./requests";
import { StartPicker } from "./StartPicker";

interface Props {
  subject: ScheduleSubject;
  choices: Choices;
  draft: Draft;
  /** What the form of a saved schedule began with. */
  stored?: Draft;
  gaps: Gaps;
  /** Why the users can't be sent this report. */
  objection?: string;
  change(changes: Partial<Draft>): void;
}

export function ScheduleFields({ subject, choices, draft, stored, gaps, objection, change }: Props) {
  const { report_type, zone } = subject;
  const { users, things, stock } = choices;
  const kind = kindOf(report_type);
  const errors = useContext(WasStopped) ? gaps : {};
  return (
    <>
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
          options={withUnknown(namedApart(things), draft.things, "Unknown thing")}
          value={draft.things}
          onChange={(ids: number[]) => change({ things: ids })}
        />
      )}
      {stock && (
        <PartnerFields
          stock={stock}
          hasPartners={viewerOf({ application_id: applicationOf(subject) }).side === "owner"}
          draft={draft}
          stored={stored}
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
          namedApart(users.map((user) => ({ id: user.contact_id, name: fullNameOf(user) }))),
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
        <StartPicker
          zone={zone}
          value={draft.start}
          stored={stored?.start}
          onChange={(start) => change(withStart(draft, start, subject, stored))}
        />
      </Field>
      <Field label="Scheduling Frequency *" error={errors.frequency}>
        <AntRadioGroup
          className="schedule-choice"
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
          className="schedule-choice"
          options={kind.formats.map((value) => ({ value, label: value.toUpperCase() }))}
          value={draft.format}
          onChange={({ target }) => change({ format: target.value })}
        />
      </Field>
    </>
  );
}
