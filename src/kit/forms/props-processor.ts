import { isPlainObject } from "es-toolkit";
import type { FormContext, Settings } from "./context";
import { namedHandler, namedValue } from "./names";

/** They would put raw markup, another element or a foreign reference into the page. */
const barred = new Set(["dangerouslySetInnerHTML", "component", "ref"]);

const handlers = new Set(["onChange", "onClick", "getValueFromEvent"]);

function settingOf(name: string, given: unknown, props: Settings, context: FormContext): unknown {
  if (typeof given !== "string") {
    // Settings of a part within the widget, such as `addButtonPassProps`.
    return name.endsWith("Props") && isPlainObject(given) ? propsProcessor(given, context) : given;
  }
  const { seval } = props;
  if (Array.isArray(seval) && seval.includes(name)) return namedValue(given, props, context);
  if (handlers.has(name)) return namedHandler(given, context);
  return name.startsWith("on") ? undefined : given;
}

/** A widget's settings with the names in them resolved, and without what a description may not set. */
export function propsProcessor(props: Settings, context: FormContext): Settings {
  const settings: Settings = {};
  for (const [name, given] of Object.entries(props)) {
    const setting = barred.has(name) ? undefined : settingOf(name, given, props, context);
    if (setting !== undefined) settings[name] = setting;
  }
  return settings;
}
