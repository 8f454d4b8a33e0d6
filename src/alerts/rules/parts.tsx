import type { ReactNode } from "react";
import type { AlertRule } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { StateTag } from "@/kit/text/StateTag";
import { phone } from "@/phone";
import { mayBeTyped } from "../records/condition";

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

interface ValueProps {
  name: string;
  label: string;
  value: unknown;
  disabled?: boolean;
  onType(text: string): void;
}

/** Takes only what is a number, or may become one. */
export const ValueInput = ({ name, label, value, disabled, onType }: ValueProps) => (
  <AntInput
    className="rule-value"
    name={name}
    aria-label={label}
    autoComplete="off"
    // The number pad of iOS has no minus.
    inputMode={phone.platform === "ios" ? undefined : "decimal"}
    value={typeof value === "number" || typeof value === "string" ? value : ""}
    disabled={disabled}
    onChange={({ target }) => mayBeTyped(target.value) && onType(target.value)}
  />
);

interface SaveProps {
  isSaving: boolean;
  onDiscard(): void;
  onSave(): void;
}

export const SaveBar = ({ isSaving, onDiscard, onSave }: SaveProps) => (
  <div className="rule-save-bar">
    <AntButton disabled={isSaving} onClick={onDiscard}>
      Discard
    </AntButton>
    <AntButton type="primary" loading={isSaving} onClick={onSave}>
      Save
    </AntButton>
  </div>
);
