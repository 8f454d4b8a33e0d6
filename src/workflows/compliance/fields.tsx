import { endOf, now, startOf } from "@/data/time";
import { wallClock } from "@/data/time/zone";
import { InstantPicker, type InstantPickerProps } from "@/kit/dates/InstantPicker";
import { Field } from "@/kit/forms/Field";
import { momentOf, type WorkflowDraft } from "./workflows";

interface MomentProps extends InstantPickerProps {
  label: string;
  name: keyof WorkflowDraft;
  /** A day without its time begins then; of any other moment it is the end that counts. */
  isStart?: boolean;
}

export const MomentField = ({ label, name, isStart, ...picker }: MomentProps) => (
  <Field label={label} name={name}>
    <InstantPicker
      format="DD-MM-YYYY HH:mm"
      showTime={{ format: "HH:mm", defaultOpenValue: wallClock((isStart ? startOf : endOf)("day", now())) }}
      showNow={false}
      {...picker}
    />
  </Field>
);

type Period = Pick<WorkflowDraft, "start_time" | "end_time">;

interface PeriodProps {
  labels: [start: string, end: string];
  period: Period;
  allowClear?: boolean;
  onChange(change: Period): void;
}

/**
 * Each of the two pickers offers only the days that the other leaves. Typed is any: who moves a period
 * begins with its start, and what is wrong with both is said when they are saved.
 */
export function PeriodFields({ labels, period, allowClear, onChange }: PeriodProps) {
  const [start, end] = [momentOf(period.start_time), momentOf(period.end_time)];
  return (
    <>
      <MomentField
        isStart
        label={labels[0]}
        name="start_time"
        placeholder="Select start date"
        allowClear={allowClear}
        takesAnyDate
        value={start}
        opensAt={end}
        disabledDate={(day) => end !== undefined && day > endOf("day", end)}
        onChange={(start_time) => onChange({ start_time })}
      />
      <MomentField
        label={labels[1]}
        name="end_time"
        placeholder="Select end date"
        allowClear={allowClear}
        takesAnyDate
        value={end}
        opensAt={start}
        disabledDate={(day) => start !== undefined && day < startOf("day", start)}
        onChange={(end_time) => onChange({ end_time })}
      />
    </>
  );
}
