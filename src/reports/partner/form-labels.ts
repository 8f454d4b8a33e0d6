import type { FormWidget, ThingCategoryDetails } from "@/data/records";

/** The widgets in a form, a list or a widget's `child`; a text has none. */
const widgetsIn = (parent: unknown): FormWidget[] =>
  typeof parent === "object" && parent !== null
    ? Object.values(parent).filter((widget) => typeof widget === "object" && widget !== null)
    : [];

const isField = ({ props }: FormWidget) => Boolean(props?.name && props.label);

const fieldsIn = (parent: unknown): FormWidget[] =>
  widgetsIn(parent).flatMap((widget) => (isField(widget) ? [widget] : fieldsIn(widget.child)));

const fieldsOf = ({ v2, advanced }: ThingCategoryDetails) => [...fieldsIn(v2), ...fieldsIn(advanced)];

/** What the forms call a thing's details, by their keys. The first label of a key holds. */
export function machineInfoLabels(forms: readonly ThingCategoryDetails[]): Map<string, string> {
  const labels = new Map([
    ["engine_sl_no", "Engine Serial No."],
    ["genset_sl_no", "Genset Serial No."],
  ]);
  for (const { props } of forms.flatMap(fieldsOf)) {
    const name = String(props?.name);
    // A form marks with a star what has to be filled in.
    if (!labels.has(name) && typeof props?.label === "string")
      labels.set(name, props.label.replace(/\s*\*\s*$/, ""));
  }
  return labels;
}

/** The names of the makes, by the value that things carry. */
export function makeLabels(forms: readonly ThingCategoryDetails[]): Map<string, string> {
  const options = forms
    .flatMap(fieldsOf)
    .filter(({ props }) => props?.name === "make")
    .flatMap(({ child }) => widgetsIn(widgetsIn(child)[0]?.child));
  return new Map(
    options.flatMap(({ props, child }) =>
      props && child && typeof child === "string" ? [[String(props.value), child] as const] : [],
    ),
  );
}
