import type { FormContext, Settings } from "./context";

/** Descriptions come from outside: "constructor" and the like must find nothing. */
export const own = <Value>(table: Record<string, Value> | undefined, name: string): Value | undefined =>
  table && Object.prototype.hasOwnProperty.call(table, name) ? table[name] : undefined;

export const namedOptions = (name: unknown, { props }: FormContext): object[] =>
  (typeof name === "string" && own(props.options, name)) || [];

/** A page's handler fails alone: the form goes on, and the crash log hears of it. */
export function quietly(run: () => unknown): unknown {
  try {
    return run();
  } catch (error) {
    globalThis.reportError?.(error);
    return undefined;
  }
}

/** What the page has registered under a name; an unknown name has no effect. */
export function namedHandler(name: unknown, context: FormContext) {
  const handler = typeof name === "string" ? own(context.props.namedHandlers, name) : undefined;
  return handler && ((...event: unknown[]) => quietly(() => handler(context, ...(event as never[]))));
}

/** A value that the page has registered, or "context.state.key", also in brackets, of the form state. */
export function namedValue(name: string, settings: Settings, context: FormContext): unknown {
  const registered = own(context.props.namedValues, name);
  if (registered) return registered(context, settings);
  const [, key] = /^\(?context\.state\.([^().\s]+)\)?$/.exec(name) ?? [];
  return key && own(context.formState, key);
}
