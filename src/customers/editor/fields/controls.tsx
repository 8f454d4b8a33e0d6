import { searchByLabel } from "@/kit/controls/options";
import { Input, Select, type SelectProps } from "@/kit/controls/plain";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Field } from "@/kit/forms/Field";
import type { CustomerDetails } from "../draft";
import type { Offer } from "../offer";
import "./fields.css";

/** What every block of fields gets. */
export interface BlockProps {
  details: CustomerDetails;
  offer: Offer;
  onChange(change: Partial<CustomerDetails>): void;
}

interface TextProps {
  label: string;
  error?: string;
  value?: string;
  placeholder?: string;
  type?: "email";
  disabled?: boolean;
  onChange(text: string): void;
}

export const TextField = ({ label, error, onChange, ...input }: TextProps) => (
  <Field label={label} error={error}>
    <Input autoComplete="off" {...input} onChange={({ target }) => onChange(target.value)} />
  </Field>
);

export const SelectField = <Value,>({ label, ...select }: SelectProps<Value> & { label: string }) => (
  <Field label={label}>
    <Select<Value> {...select} />
  </Field>
);

interface AskedProps<Value> extends SelectProps<Value> {
  label: string;
  /** What the choices are called when they are missing. */
  subject: string;
  ask(): Promise<NonNullable<SelectProps["options"]>>;
}

/** A select that loads its own choices. Without them it can't be changed, and its value stays what it is. */
export const AskedSelect = <Value,>({ label, subject, ask, value, ...select }: AskedProps<Value>) => (
  <Asking ask={ask}>
    {({ hasCome, data, failure, hasFailed, retry }) => (
      <div>
        <SelectField<Value>
          label={label}
          showSearch={searchByLabel}
          {...select}
          value={hasCome ? value : undefined}
          options={data}
          disabled={!hasCome}
          loading={select.loading || (!hasCome && !hasFailed)}
        />
        {hasFailed && (
          <FailedNotice
            isLine
            message={`The ${subject} could not be loaded.`}
            failure={failure}
            onRetry={retry}
          />
        )}
      </div>
    )}
  </Asking>
);
