import { useState } from "react";
import { isEmptyObject } from "es-toolkit";
import { changesTo } from "@/data/edits";
import type { AlertRule, RuleData } from "@/data/records";
import { resolvedData, tokensOf } from "../records/condition";
import { displayName } from "../records/rules";
import { isThresholdRule, thresholdFields } from "../records/thresholds";
import { Chip, CountChips, SaveButtons, ValueInput } from "./parts";

interface Props {
  rule: AlertRule;
  /** The rule is a station's. */
  isPomoRule?: boolean;
  readOnly: boolean;
  isSaving: boolean;
  /** Tells whether it was saved. */
  onSave(data: RuleData): Promise<boolean>;
}

/** A rule's condition as a line, with an input for each of its values. */
export function RuleExpressionEditor({ rule, isPomoRule, readOnly, isSaving, onSave }: Props) {
  const [entries, setEntries] = useState<Record<string, { text: string; stored: unknown }>>({});
  const saved = resolvedData(rule);
  // What was typed gives way to another stored value of the same field, and only to that.
  const typed: RuleData = Object.fromEntries(
    Object.entries(entries).flatMap(([key, { text, stored }]) =>
      stored === saved[key] ? [[key, text]] : [],
    ),
  );
  const working = { ...saved, ...typed };
  const tokens = tokensOf(rule);

  const input = (key: string, label = key, place: string | number = key) => (
    <ValueInput
      key={place}
      name={key}
      label={`${label} of ${displayName(rule)}`}
      value={working[key]}
      disabled={readOnly || isSaving}
      onType={(text) => setEntries({ ...entries, [key]: { text, stored: saved[key] } })}
    />
  );
  const save = async () => {
    if (await onSave(working)) setEntries({});
  };

  return (
    <div className="rule-editor">
      <div className="rule-condition">
        {isPomoRule && isThresholdRule(rule)
          ? thresholdFields(rule, tokens).map(({ key, label }) => (
              <span key={key} className="rule-clause">
                {`${label}: `}
                {input(key, label)}
              </span>
            ))
          : tokens.map((token) => {
              if (token.kind === "value") return input(token.key, token.key, token.start);
              const Piece = token.kind === "chip" ? Chip : "span";
              return <Piece key={token.start}>{token.text}</Piece>;
            })}
        <CountChips rule={rule} />
      </div>
      {!isEmptyObject(changesTo(saved, typed)) && (
        <div className="rule-save-bar">
          <SaveButtons isSaving={isSaving} onDiscard={() => setEntries({})} onSave={() => void save()} />
        </div>
      )}
    </div>
  );
}
