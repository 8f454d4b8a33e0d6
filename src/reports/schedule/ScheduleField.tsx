import { useId, type ReactNode } from "react";
import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";

/** What ties a control to its label and to the line below it. */
interface Ties {
  id: string;
  "aria-labelledby": string;
  "aria-describedby": string;
}

interface FieldProps {
  label: string;
  error?: string;
  hint?: string;
}

export function ScheduleField({
  label,
  error,
  hint,
  children,
}: FieldProps & { children(ties: Ties): ReactNode }) {
  const id = useId();
  return (
    <div className="schedule-field">
      <label className="klvr-label" id={`${id}label`} htmlFor={id}>
        {label}
      </label>
      {children({ id, "aria-labelledby": `${id}label`, "aria-describedby": `${id}note` })}
      <div id={`${id}note`}>
        {error && (
          <p className="klvr-error" role="alert">
            {error}
          </p>
        )}
        {hint && <p className="schedule-hint">{hint}</p>}
      </div>
    </div>
  );
}

export const SelectField = ({ label, error, hint, ...select }: FieldProps & AntSelectProps) => (
  <ScheduleField label={label} error={error} hint={hint}>
    {(ties) => (
      <AntSelect
        {...ties}
        showSearch={searchByLabel}
        maxTagCount={2}
        status={error ? "error" : undefined}
        {...select}
      />
    )}
  </ScheduleField>
);
