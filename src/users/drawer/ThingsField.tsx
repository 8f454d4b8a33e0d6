import type { Choice, Named } from "@/data/records";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { Field } from "@/kit/forms/Field";
import { IdsSelect } from "../IdsSelect";

interface Props {
  label: string;
  placeholder: string;
  things: Answer<Named[]>;
  value: Choice;
  isAllLocked: boolean;
  disabled: boolean;
  onChange(value: Choice): void;
}

const none: Named[] = [];

export const ThingsField = ({ label, things, isAllLocked, ...select }: Props) => (
  <>
    <Field label={label}>
      <IdsSelect
        {...select}
        maxTagCount={12}
        all={isAllLocked ? "locked" : "free"}
        offered={things.data ?? none}
      />
    </Field>
    {things.hasFailed && (
      <FailedNotice
        isLine
        message="The things could not be loaded."
        failure={things.failure}
        onRetry={things.retry}
      />
    )}
  </>
);
