import { mapValues } from "es-toolkit";
import { changesTo } from "@/data/edits";
import { getParamDisplayName } from "@/data/parameters";
import type { AlertRule, RuleData, ThingParameter } from "@/data/records";
import { plainUnit } from "@/kit/text/plain-unit";

/** One piece of a rule's condition: words, the parameter that it watches, or a value that the user sets. */
export type ExpressionToken = { start: number } & (
  | { kind: "text" | "chip"; text: string }
  | { kind: "parameter" }
  /** With how the parameter is compared with it, if it is. */
  | { kind: "value"; key: string; comparison?: string }
);
export type ValueToken = Extract<ExpressionToken, { kind: "value" }>;

export const showsCondition = ({ expression }: AlertRule) =>
  Boolean(expression) && Number(expression?.show_expression ?? 1) === 1;

const withoutGuards = (text: string) =>
  text.replace(/!isNaN\(parseFloat\((.*?)\)\)/gs, (_guard, held: string) => /\{.*\}/s.exec(held)?.[0] ?? "");

function placeholderToken(placeholder: string, start: number): ExpressionToken {
  const [source, ...parts] = placeholder.slice(2, -2).split("::");
  if (source === "rule_data") return { kind: "value", start, key: parts[0] ?? "" };
  if (source !== "data_packet") return { kind: "chip", start, text: [source, ...parts].join("") };
  return parts[0] === "value" ? { kind: "parameter", start } : { kind: "chip", start, text: parts.join(" ") };
}

function withComparison(token: ExpressionToken, place: number, tokens: ExpressionToken[]): ExpressionToken {
  const [parameter, operator] = [tokens[place - 2], tokens[place - 1]];
  if (token.kind !== "value" || parameter?.kind !== "parameter" || operator?.kind !== "text") return token;
  return { ...token, comparison: /^[\s()]*([<>=!]=*)[\s()]*$/.exec(operator.text)?.[1] };
}

export function tokensOf({ expression }: AlertRule): ExpressionToken[] {
  let end = 0;
  // Every second piece is a placeholder.
  return withoutGuards(expression?.expression ?? "")
    .split(/(\{\{.*?\}\})/s)
    .flatMap((piece, index): ExpressionToken[] => {
      const start = end;
      end += piece.length;
      if (index % 2 === 1) return [placeholderToken(piece, start)];
      return piece.trim() ? [{ kind: "text", start, text: piece }] : [];
    })
    .map(withComparison);
}

/** The watched parameter as the thing calls it, maybe with markup, and its unit; else by its key. */
export function watchedParameter({ rule_data }: AlertRule, parameters: readonly ThingParameter[] = []) {
  const key = rule_data?.rule_param;
  const unit = parameters.find((parameter) => parameter.key === key)?.unit;
  return { name: (key && getParamDisplayName(key, parameters)) || key || "NA", unit: plainUnit(unit) };
}

export const valueOf = ({ rule_data, expression }: AlertRule, key: string) =>
  rule_data?.[key] ?? expression?.default_values?.[key] ?? null;

/** The rule's data with a value, if only null, for everything that its condition names. */
export function resolvedData(rule: AlertRule): RuleData {
  const keys = tokensOf(rule).flatMap((token) => (token.kind === "value" ? [token.key] : []));
  return { ...rule.rule_data, ...Object.fromEntries(keys.map((key) => [key, valueOf(rule, key)])) };
}

/** What was typed into a rule's inputs, each beside the stored value that it was typed over. */
export type TypedValues = Record<string, { text: string; stored: unknown }>;

/** What is left of them once the rule is loaded anew: each gives way to another stored value of its field. */
export function typedOver(rule: AlertRule, typed: TypedValues = {}): TypedValues {
  const saved = resolvedData(rule);
  return Object.fromEntries(Object.entries(typed).filter(([key, { stored }]) => stored === saved[key]));
}

/** Those that differ from what is stored. */
export const typedChanges = (rule: AlertRule, typed: TypedValues = {}): Partial<RuleData> =>
  changesTo(
    resolvedData(rule),
    mapValues(typed, ({ text }) => text),
  );
