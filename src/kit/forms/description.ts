import { isPlainObject, mapValues } from "es-toolkit";
import type { FormDescription, FormWidget } from "@/data/records/forms";

export type WidgetLevel = Record<string, FormWidget>;

/** What is drawn where no description is given. */
export const defaultConfigs = { json: { Form: { compo: "h2", child: "No Json Provided" } } };

/** A widget without its kind can't be drawn. It is left out, and the crash log hears of it: the rest must not wait for it. */
function drawable(level: WidgetLevel): WidgetLevel {
  const widgets = Object.entries(level).flatMap(([key, widget]): [string, FormWidget][] => {
    if (!widget?.compo) {
      globalThis.reportError?.(new Error(`compo not specified at key: ${key}`));
      return [];
    }
    if (!hasWidgets(widget.child)) return [[key, widget]];
    const child = drawable(widget.child);
    const hasLostAll = Object.keys(child).length === 0 && Object.keys(widget.child).length > 0;
    return hasLostAll && widget.compo === "Form.Item" ? [] : [[key, { ...widget, child }]];
  });
  return Object.fromEntries(widgets);
}

/** A copy, so that nothing a page does to its record later shows in a form that is open. */
export function readDescription(json: string | FormDescription): FormDescription {
  const description: unknown = JSON.parse(typeof json === "string" ? json : JSON.stringify(json));
  if (!isPlainObject(description) || !isPlainObject(description["Form"])) {
    throw new Error("The form description has no Form");
  }
  const { Form } = description as FormDescription;
  return { ...description, Form: hasWidgets(Form.child) ? { ...Form, child: drawable(Form.child) } : Form };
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
