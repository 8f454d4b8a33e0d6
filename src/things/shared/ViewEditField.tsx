import type { ReactNode } from "react";
import { isBlank } from "@/data/lenient";
import { formatTime, pickedDay } from "@/data/time";
import "./fields.css";

export interface Choice {
  value: string | number;
  label: string;
}

interface Props {
  edit_mode: boolean;
  /** Stands above the control, and names it. */
  label?: string;
  /** Puts a star behind the label. */
  isRequired?: boolean;
  type?: "input" | "date" | "switch" | "select" | "multi-select" | "secret";
  value: unknown;
  options?: readonly Choice[];
  children: ReactNode;
}

export function getViewValue({ type, value, options }: Pick<Props, "type" | "value" | "options">): ReactNode {
  const labelOf = (chosen: unknown) => options?.find((one) => String(one.value) === String(chosen))?.label;
  if (type === "switch") return value ? " Enabled" : " Disabled";
  // The platform stores 0 for a date that isn't known.
  if (isBlank(value) || (type === "date" && Number(value) === 0)) return "-";
  if (type === "secret") return "••••••••";
  if (type === "date") return formatTime(pickedDay(Number(value)), "Do MMM, YYYY");
  if (type === "multi-select") {
    const labels = [value].flat().flatMap((one) => labelOf(one) ?? []);
    if (labels.length === 0) return "-";
    return labels.map((label, at) => (
      <span key={at} className="thing-field-choice">
        {at < labels.length - 1 ? `${label},` : label}
      </span>
    ));
  }
  return type === "select" ? (labelOf(value) ?? "-") : String(value);
}

/** A control while its page is edited, and else its value as text. */
export function ViewEditField({ edit_mode, label, isRequired, children, ...shown }: Props) {
  const content = edit_mode ? children : <span className="thing-field-value">{getViewValue(shown)}</span>;
  if (!label) return content;
  const Frame = edit_mode ? "label" : "div";
  return (
    <Frame className="thing-field">
      <span className="thing-field-label">
        {label}
        {edit_mode && isRequired && "\u00a0*"}
      </span>
      {content}
    </Frame>
  );
}
