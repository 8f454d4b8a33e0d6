import { isPlainObject, mapValues } from "es-toolkit";
import type { FormDescription, FormWidget } from "@/data/records/forms";

export type WidgetLevel = Record<string, FormWidget>;

/** What is drawn where no description is given. */
export const defaultConfigs = { json: { Form: { compo: "h2", child: "No Json Provided" } } };

/** A copy, so that nothing a page does to its record later shows in a form that is open. */
export function readDescription(json: string | FormDescription): FormDescription {
  const description: unknown = JSON.parse(typeof json === "string" ? json : JSON.stringify(json));
  if (!isPlainObject(description) || !isPlainObject(description["Form"])) {
    throw new Error("The form description has no Form");
  }
  return description as FormDescription;
}

export const hasWidgets = (child: FormWidget["child"]): child is WidgetLevel => isPlainObject(child);

/** Every widget of that key, at any depth, gives way to another one. */
export const replaceWidgets = (level: WidgetLevel, key: string, by: FormWidget): WidgetLevel =>
  mapValues(level, (widget, own) => {
    if (own === key) return by;
    return hasWidgets(widget.child) ? { ...widget, child: replaceWidgets(widget.child, key, by) } : widget;
  });

/** All widgets of a description, hidden ones included. */
export const widgetsOf = (level: WidgetLevel): FormWidget[] =>
  Object.values(level).flatMap((widget) => [
    widget,
    ...(hasWidgets(widget.child) ? widgetsOf(widget.child) : []),
  ]);
