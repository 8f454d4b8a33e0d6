import { useContext } from "react";
import { viewerOf } from "@/data/access";
import { fullNameOf } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { WasStopped } from "@/kit/forms/CheckedField";
import { Field } from "@/kit/forms/Field";
import { SelectField } from "@/kit/forms/SelectField";
import { TextField } from "@/kit/forms/TextField";
import {
  type Draft,
  type Gaps,
  newThingsOf,
  offeredThings,
  type ScheduleSubject,
  withUnknown,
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
  draft: Draft;
  /** As the form began. */
  first: Draft;
  gaps: Gaps;
  /** Why the users can't be sent this report. */
  objection?: string;
  change(changes: Partial<Draft>): void;
}

type AllThingsProps = Pick<Props, "draft" | "first" | "change"> & Pick<Choices, "things">;

/** The platform keeps a list of things also for a report of all, so that new ones have to be added. */
function AllThings({ draft, first, things, change }: AllThingsProps) {
  const added = newThingsOf(draft, things).map(({ id }) => id);
  const isLonger = draft.things.length > first.things.length;
  return (
    <p className="schedule-things">
      Things in this report: {draft.things.length}.{" "}
      {added.length > 0 ? (
        <>
          New since then: {added.length}.{" "}
          <AntButton type="link" onClick={() => change({ things: [...draft.things, ...added] })}>
            Add the new ones
          </AntButton>
        </>
      ) : isLonger ? (
        <AntButton type="link" onClick={() => change({ things: first.things })}>
          Leave the new ones out
        </AntButton>
      ) : (
        "To add things that come later, edit the schedule."
      )}
    </p>
  );
}

export function ScheduleFields({ subject, choices, draft, first, gaps, objection, change }: Props) {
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
      {!kind.asksThings && !kind.isPartnerReport && <AllThings {...{ draft, first, things, change }} />}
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
