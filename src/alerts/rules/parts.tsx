import type { ComponentProps, ReactNode } from "react";
import type { AlertRule } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { NumberInput } from "@/kit/controls/NumberInput";
import { StateTag } from "@/kit/text/StateTag";

export const Chip = ({ children }: { children: ReactNode }) => <span className="rule-chip">{children}</span>;

export const ActiveTag = ({ isActive }: { isActive?: boolean }) => (
  <StateTag tone={isActive ? "good" : "neutral"}>{isActive ? "Active" : "Inactive"}</StateTag>
);

export const CountChips = ({ rule: { expression } }: { rule: AlertRule }) =>
  Boolean(expression?.for_count) && (
    <>
      <Chip>{`For Count: ${expression?.for_count} times`}</Chip>
      {Boolean(expression?.within_time) && <Chip>{`Within Time: ${expression?.within_time} hr`}</Chip>}
    </>
  );

interface ValueProps extends Pick<ComponentProps<typeof NumberInput>, "comma" | "onBlur"> {
  name: string;
  label: string;
  value: unknown;
  disabled?: boolean;
  onType(text: string): void;
}

export const ValueInput = ({ label, onType, ...input }: ValueProps) => (
  <NumberInput {...input} className="rule-value" aria-label={label} onChange={onType} />
);

interface SaveProps {
  isSaving: boolean;
  onDiscard(): void;
  /** Missing in a form, which "Save" submits. */
  onSave?(): void;
}

export const SaveButtons = ({ isSaving, onDiscard, onSave }: SaveProps) => (
  <>
    <AntButton disabled={isSaving} onClick={onDiscard}>
      Discard
    </AntButton>
    <AntButton type="primary" htmlType={onSave ? "button" : "submit"} loading={isSaving} onClick={onSave}>
      Save
    </AntButton>
  </>
);
