import { type ReactNode, useId } from "react";
import { Form, Input, Select, type SelectProps } from "antd";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import type { CustomerDetails } from "../draft";
import type { Offer } from "../offer";
import "./fields.css";

/** What every block of fields gets. */
export interface BlockProps {
  details: CustomerDetails;
  offer: Offer;
  onChange(change: Partial<CustomerDetails>): void;
}

interface FieldProps {
  label: string;
  problem?: string;
  /** The control, with the id that the label points to. */
  children(id: string): ReactNode;
}

export function Field({ label, problem, children }: FieldProps) {
  const id = useId();
  return (
    <Form.Item
      layout="vertical"
      label={label}
      htmlFor={id}
      help={problem}
      validateStatus={problem && "error"}
    >
      {children(id)}
    </Form.Item>
  );
}

interface TextProps extends Omit<FieldProps, "children"> {
  value?: string;
  placeholder?: string;
  type?: "email";
  disabled?: boolean;
  onChange(text: string): void;
}

export const TextField = ({ label, problem, onChange, ...input }: TextProps) => (
  <Field label={label} problem={problem}>
    {(id) => (
      <Input id={id} autoComplete="off" {...input} onChange={({ target }) => onChange(target.value)} />
    )}
  </Field>
);

export const searchByLabel = { optionFilterProp: "label" };

export const SelectField = <Value,>({ label, ...select }: SelectProps<Value> & { label: string }) => (
  <Field label={label}>{(id) => <Select<Value> id={id} {...select} />}</Field>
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
    {({ hasCome, data, hasFailed, retry }) => (
      <Field label={label}>
        {(id) => (
          <>
            <Select<Value>
              id={id}
              showSearch={searchByLabel}
              {...select}
              value={hasCome ? value : undefined}
              options={data}
              disabled={!hasCome}
              loading={select.loading || (!hasCome && !hasFailed)}
            />
            {hasFailed && (
              <FailedNotice isLine message={`The ${subject} could not be loaded.`} onRetry={retry} />
            )}
          </>
        )}
      </Field>
    )}
  </Asking>
);
