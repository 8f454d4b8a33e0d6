import type { ReactNode } from "react";
import { Select } from "@/kit/controls/Select";
import { type Comparison, comparisonText, parseNumberString, standsAlone } from "./comparison";
import type { FilterOption, FilterValue } from "./items";

export interface ComparedValue {
  value: string;
  disabled: boolean;
  /** The second value of "between". */
  isSecond: boolean;
  onChange: (text: string) => void;
}

interface Props {
  name: string;
  value: FilterValue;
  /** The first one counts until another is chosen. */
  operators: FilterOption[];
  /** Without it the operator can't be changed. */
  showOperator?: boolean;
  onChange: (value: string) => void;
  drawValue: (compared: ComparedValue) => ReactNode;
}

/** An operator, the value it compares with, and for "between" a second one. */
export function ComparisonField({ name, value, operators, showOperator, onChange, drawValue }: Props) {
  const held = parseNumberString(value);
  const comparison: Comparison = {
    ...held,
    beforeValue: held.beforeValue || String(operators[0]?.value ?? ""),
  };
  const change = (part: Partial<Comparison>) => onChange(comparisonText({ ...comparison, ...part }));
  return (
    <div className="klvr-comparison">
      {showOperator && (
        <Select<string>
          className="klvr-comparison-operator"
          aria-label={`How to compare ${name}`}
          popupMatchSelectWidth={false}
          options={operators.map((operator) => ({ value: operator.value, label: operator.title }))}
          value={comparison.beforeValue}
          onChange={(beforeValue) => change({ beforeValue })}
        />
      )}
      {drawValue({
        value: comparison.inputValue,
        disabled: standsAlone(comparison.beforeValue),
        isSecond: false,
        onChange: (inputValue) => change({ inputValue }),
      })}
      {comparison.beforeValue === "between" && (
        <>
          <span className="gnrc-input-split">and</span>
          {drawValue({
            value: comparison.afterValue,
            disabled: false,
            isSecond: true,
            onChange: (afterValue) => change({ afterValue }),
          })}
        </>
      )}
    </div>
  );
}
