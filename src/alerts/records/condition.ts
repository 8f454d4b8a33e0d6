import type { AlertRule, RuleData } from "@/data/records";

/** One piece of a rule's condition: words, a value that the user sets, or one that the thing sends. */
export type ExpressionToken = { start: number } & (
  | { kind: "text" | "chip"; text: string }
  | { kind: "value"; key: string }
);

export const showsCondition = ({ expression }: AlertRule) =>
  Boolean(expression) && Number(expression?.show_expression ?? 1) === 1;

const withoutGuards = (text: string) =>
  text.replace(/!isNaN\(parseFloat\((.*?)\)\)/gs, (_guard, held: string) => /\{.*\}/s.exec(held)?.[0] ?? "");

function placeholderToken(placeholder: string, start: number, data?: RuleData | null): ExpressionToken {
  const [source, ...parts] = placeholder.slice(2, -2).split("::");
  if (source === "rule_data") return { kind: "value", start, key: parts[0] ?? "" };
  if (source !== "data_packet") return { kind: "chip", start, text: [source, ...parts].join("") };
  return { kind: "chip", start, text: parts[0] === "value" ? data?.rule_param || "NA" : parts.join(" ") };
}

export function tokensOf({ expression, rule_data }: AlertRule): ExpressionToken[] {
  let end = 0;
  // Every second piece is a placeholder.
  return withoutGuards(expression?.expression ?? "")
    .split(/(\{\{.*?\}\})/s)
    .flatMap((piece, index): ExpressionToken[] => {
      const start = end;
      end += piece.length;
      if (index % 2 === 1) return [placeholderToken(piece, start, rule_data)];
      return piece.trim() ? [{ kind: "text", start, text: piece }] : [];
    });
}

export const valueOf = ({ rule_data, expression }: AlertRule, key: string) =>
  rule_data?.[key] ?? expression?.default_values?.[key] ?? null;

/** The rule's data with a value, if only null, for everything that its condition names. */
export function resolvedData(rule: AlertRule): RuleData {
  const keys = tokensOf(rule).flatMap((token) => (token.kind === "value" ? [token.key] : []));
  return { ...rule.rule_data, ...Object.fromEntries(keys.map((key) => [key, valueOf(rule, key)])) };
}
