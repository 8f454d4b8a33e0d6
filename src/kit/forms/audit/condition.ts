import { isNil } from "es-toolkit";
import { own } from "../names";

type Value = string | number | boolean | null;
type Part = { value: Value } | { sign: string };

/** The value at a path such as "engine.faults[0].name"; null where it leads nowhere. */
export function valueAt(data: unknown, path: string): unknown {
  let value = data;
  for (const key of path.split(/[.[\]]+/).filter(Boolean)) {
    value = value && typeof value === "object" ? own(value as Record<string, unknown>, key) : undefined;
  }
  return isNil(value) ? null : value;
}

const part =
  /\s*(?:"((?:[^"\\]|\\.)*)"|'((?:[^'\\]|\\.)*)'|(\{\{.*?\}\}|-?[\d.]+|[a-z]+)|([=!]==?|[<>]=?|&&|\|\||[!()]))\s*/y;

function literalOf(text: string): Value {
  if (/^(true|false|null|-?\d+(\.\d+)?)$/.test(text)) return JSON.parse(text) as Value;
  if (/^-?\.\d+$/.test(text)) return Number(text);
  throw new Error(`${text} is no value`);
}

/** Data goes into the parts of a condition, never into its text: none can change what it means. */
function partsOf(condition: string, data: unknown): Part[] {
  const fill = (text: string) =>
    text.replace(/\{\{\s*(.*?)\s*\}\}/g, (_, path: string) => String(valueAt(data, path)));
  const parts: Part[] = [];
  part.lastIndex = 0;
  for (let at = 0; at < condition.length; at = part.lastIndex) {
    const found = part.exec(condition);
    if (!found) throw new Error(`${condition} can't be read`);
    const [, doubleQuoted, quoted = doubleQuoted, bare, sign] = found;
    if (sign) parts.push({ sign });
    else parts.push({ value: bare ? literalOf(fill(bare)) : fill(quoted!.replace(/\\(.)/g, "$1")) });
  }
  return parts;
}

/** From the loosest to the tightest. */
const operators: Record<string, (one: never, other: never) => Value>[] = [
  { "||": (one: Value, other: Value) => one || other },
  { "&&": (one: Value, other: Value) => one && other },
  {
    // Forms hold numbers as texts, too.
    "==": (one: Value, other: Value) => one == other,
    "!=": (one: Value, other: Value) => one != other,
    "===": (one: Value, other: Value) => one === other,
    "!==": (one: Value, other: Value) => one !== other,
  },
  {
    "<": (one: number, other: number) => one < other,
    "<=": (one: number, other: number) => one <= other,
    ">": (one: number, other: number) => one > other,
    ">=": (one: number, other: number) => one >= other,
  },
];

function evaluate(parts: Part[]): Value {
  const isNext = (...signs: string[]) => {
    const [next] = parts;
    return next && "sign" in next && signs.includes(next.sign);
  };
  const operand = (): Value => {
    const next = parts.shift();
    if (next && "value" in next) return next.value;
    if (next?.sign === "!") return !operand();
    if (next?.sign !== "(") throw new Error("A value is missing");
    const value = level(0);
    if (!isNext(")")) throw new Error("A bracket is missing");
    parts.shift();
    return value;
  };
  const level = (depth: number): Value => {
    const here = operators[depth];
    if (!here) return operand();
    let value = level(depth + 1);
    while (isNext(...Object.keys(here))) {
      const { sign } = parts.shift() as { sign: string };
      value = here[sign]!(value as never, level(depth + 1) as never);
    }
    return value;
  };
  const value = level(0);
  if (parts.length) throw new Error("Something follows the condition");
  return value;
}

/**
 * Whether a condition such as `"{{engine.fuel}}" == "gas" && {{engine.hours}} > 500` holds. It
 * knows values, comparisons, !, && and || and brackets; one that can't be evaluated doesn't hold.
 */
export function holds(condition: string, data: unknown): boolean {
  try {
    return Boolean(evaluate(partsOf(condition, data)));
  } catch {
    return false;
  }
}
