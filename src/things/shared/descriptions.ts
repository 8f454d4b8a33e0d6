import { cloneDeepWith, isPlainObject } from "es-toolkit";
import type { FormDescription, FormWidget } from "@/data/records";
import { hasWidgets, widgetsOf } from "@/kit/forms/description";

/** A copy in which no field is locked. */
export const removeDisabledFromJson = (description: FormDescription): FormDescription =>
  cloneDeepWith(description, (value, key) =>
    key === "disabled" && typeof value !== "object" ? false : undefined,
  );

/** What reports, live pages and devices calculate with. The platform describes most of it as plain texts. */
const figures =
  /^(kva|capacity(_c?\d+)?|max_flow_rate|battery_voltage|number_of_(chambers|channels)|src_(multiplier|offset)|(input|output)_(min|max))$/;

const mayBeNegative = /^(src|input|output)_/;

export const isFigure = (name: unknown) => figures.test(String(name));
export const leastOf = (name: unknown) => (mayBeNegative.test(String(name)) ? undefined : 0);

/** A copy in which figures are typed as numbers: whoever calculates with "1,025" takes it for 1. */
export const withFigures = (description: FormDescription): FormDescription =>
  cloneDeepWith(description, (field) => {
    if (!isPlainObject(field) || !isField(field) || !isFigure(field["props"]?.["name"])) return undefined;
    const min = leastOf(field["props"]?.["name"]);
    const child = cloneDeepWith(field["child"], (control) =>
      control?.compo === "Input"
        ? { ...control, props: { ...control.props, type: "number", min } }
        : undefined,
    );
    return { ...field, child };
  });

export interface FieldLabel {
  label: string;
  /** The kind of its widget. */
  compo?: string;
  className: string;
  /** Texts by value. */
  options: Record<string, string>;
  /** The description holds a second field of this name, into which any value can be typed. */
  alternate_type?: "Input";
}

export const isField = ({ compo, props }: FormWidget) => compo === "Form.Item" && Boolean(props?.["name"]);

const childrenOf = (widget?: FormWidget) => (hasWidgets(widget?.child) ? Object.values(widget.child) : []);

/** What is needed to show the values of a form as text, by field name and in the form's order. */
export function getLabels(description: FormDescription, options: Record<string, object[]> = {}) {
  const labels = new Map<string, FieldLabel>();
  for (const field of widgetsOf(description).filter(isField)) {
    const { name, label, className } = field.props!;
    const known = labels.get(String(name));
    if (known) {
      known.alternate_type = "Input";
      continue;
    }
    const [widget] = childrenOf(field);
    const own = childrenOf(widget);
    const offered: FormWidget[] =
      own.length > 0 ? own : (options[String(widget?.props?.["fillOptionsKey"])] ?? []);
    labels.set(String(name), {
      label: typeof label === "string" ? label : "",
      compo: widget?.compo,
      className: typeof className === "string" ? className : "",
      options: Object.fromEntries(
        offered.flatMap(({ props, child }) =>
          typeof child === "string" ? [[String(props?.["value"]), child]] : [],
        ),
      ),
    });
  }
  return labels;
}
