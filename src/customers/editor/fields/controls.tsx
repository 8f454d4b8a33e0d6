import { searchByLabel } from "@/kit/controls/options";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SelectField, type SelectFieldProps } from "@/kit/forms/SelectField";
import type { CustomerDetails } from "../draft";
import type { Offer } from "../offer";
import "./fields.css";

/** What every block of fields gets. */
export interface BlockProps {
  details: CustomerDetails;
  offer: Offer;
  onChange(change: Partial<CustomerDetails>): void;
}

interface AskedProps<Value> extends SelectFieldProps<Value> {
  /** What the choices are called when they are missing. */
  subject: string;
  ask(): Promise<NonNullable<SelectFieldProps<Value>["options"]>>;
}

/** A stored value that the list of choices lacks: it stays until another is chosen. */
export const unlistedText = (id: unknown) => `#${String(id)} (not offered any more)`;

/** A select that loads its own choices. Without them it can't be changed, and its value stays what it is. */
export const AskedSelect = <Value,>({ label, subject, ask, value, ...select }: AskedProps<Value>) => (
  <Asking ask={ask}>
    {({ hasCome, data, failure, hasFailed, retry }) => (
      <div>
        <SelectField<Value>
          label={label}
          showSearch={searchByLabel}
          labelRender={({ label, value: id }) => label ?? unlistedText(id)}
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
