import type { SyntheticEvent } from "react";
import { isEmptyObject } from "es-toolkit";
import type { AlertRule, ThingParameter } from "@/data/records";
import { FormattedText } from "@/kit/text/FormattedText";
import { plainText } from "@/kit/text/markup";
import {
  type ExpressionToken,
  resolvedData,
  tokensOf,
  typedChanges,
  type TypedValues,
  type ValueToken,
  watchedParameter,
} from "../records/condition";
import { displayName } from "../records/rules";
import { isThresholdRule, thresholdFields } from "../records/thresholds";
import { Chip, CountChips, SaveButtons, ValueInput } from "./parts";

export interface EditorProps {
  rule: AlertRule;
  /** Of the thing that the rule is about. */
  parameters?: readonly ThingParameter[];
  /** The rule is a station's. */
  isPomoRule?: boolean;
  readOnly: boolean;
  isSaving: boolean;
  typed?: TypedValues;
  onType(typed: TypedValues): void;
  /** What was typed. */
  onSave(): void;
}

/** A rule's condition as a line, with an input for each of its values. */
export function RuleExpressionEditor(props: EditorProps) {
  const { rule, parameters, isPomoRule, readOnly, isSaving, typed, onType, onSave } = props;
  const saved = resolvedData(rule);
  const changes = typedChanges(rule, typed);
  const working = { ...saved, ...changes };
  const holdsTyped = !isEmptyObject(changes);
  const tokens = tokensOf(rule);
  const submit = (event: SyntheticEvent) => {
    event.preventDefault();
    if (holdsTyped) onSave();
  };
  const { name, unit } = watchedParameter(rule, parameters);

  const value = ({ key, comparison, start }: ValueToken, label?: string) => {
    const ownUnit = comparison ? unit : "";
    const words = label ?? (comparison ? `${plainText(name)} ${comparison}` : key);
    return (
      <span key={start} className="rule-measure">
        <ValueInput
          name={key}
          label={`${words}${ownUnit && ` (${ownUnit})`} of ${displayName(rule)}`}
          value={working[key]}
          disabled={readOnly || isSaving}
          onType={(text) => onType({ ...typed, [key]: { text, stored: saved[key] } })}
        />
        {ownUnit}
      </span>
    );
  };
  const piece = (token: ExpressionToken) => {
    if (token.kind === "value") return value(token);
    if (token.kind === "text") return <span key={token.start}>{token.text}</span>;
    return (
      <Chip key={token.start}>{token.kind === "chip" ? token.text : <FormattedText text={name} />}</Chip>
    );
  };

  return (
    <form className="rule-editor" noValidate onSubmit={submit}>
      <div className="rule-condition">
        {isPomoRule && isThresholdRule(rule)
          ? thresholdFields(rule, tokens).map((field) => (
              <span key={field.value.key} className="rule-clause">
                {`${field.label}: `}
                {value(field.value, field.label)}
              </span>
            ))
          : tokens.map(piece)}
        <CountChips rule={rule} />
      </div>
      {holdsTyped && (
        <div className="rule-save-bar">
          <SaveButtons isSaving={isSaving} onDiscard={() => onType({})} />
        </div>
      )}
    </form>
  );
}
