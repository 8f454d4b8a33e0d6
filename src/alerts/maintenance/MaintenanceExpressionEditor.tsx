import { useState } from "react";
import MinusCircleOutlined from "@ant-design/icons/MinusCircleOutlined";
import type { AlertRule } from "@/data/records";
import { onFirstPress } from "@/kit/controls/first-press";
import { valueOf } from "../records/condition";
import { Chip, CountChips, ValueInput } from "../rules/parts";
import { type Due, wholeOf } from "./chain";

interface Props {
  rule: AlertRule;
  /** Of the group. */
  name: string;
  /** Of a pre-alert, from 1. */
  number?: number;
  disabled: boolean;
  onChange(due: Due): void;
  onRemove?(): void;
}

const fields = [
  { part: "hours", key: "maintenance_min_run_hour", words: "At Hours" },
  { part: "days", key: "maintenance_time_period", words: "Days from commission" },
] as const;

/** When a main rule or a pre-alert falls due. An input keeps what is typed until it is left; the chain gets whole numbers. */
export function MaintenanceExpressionEditor({ rule, name, number, disabled, onChange, onRemove }: Props) {
  const [due, setDue] = useState<Due>({
    hours: valueOf(rule, fields[0].key),
    days: valueOf(rule, fields[1].key),
  });
  const preAlert = number === undefined ? undefined : `Pre Alert ${number}`;
  const line = preAlert ? `${preAlert} of ${name}` : name;
  const type = (next: Due) => {
    setDue(next);
    onChange(next);
  };
  return (
    <div className="rule-condition maintenance-line">
      {preAlert && <span className="maintenance-label">{preAlert}</span>}
      {fields.map(({ part, key, words }) => (
        <span key={key} className="rule-clause">
          {part === "days" && <span>{" or "}</span>}
          <Chip>{words}</Chip>
          <span>{" == "}</span>
          <ValueInput
            name={key}
            comma="thousands"
            label={`${words}, ${line}`}
            value={due[part] === 0 ? "" : due[part]}
            disabled={disabled}
            onType={(text) => type({ ...due, [part]: text })}
            onBlur={() => setDue((typed) => ({ ...typed, [part]: typed[part] && wholeOf(typed[part]) }))}
          />
        </span>
      ))}
      <CountChips rule={rule} />
      {onRemove && !disabled && (
        <button
          type="button"
          className="klvr-icon-button klvr-icon-button-quiet"
          aria-label={`Remove ${line}`}
          onClick={onFirstPress(onRemove)}
        >
          <MinusCircleOutlined aria-hidden />
        </button>
      )}
    </div>
  );
}
