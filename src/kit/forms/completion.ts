import type { FormWidget } from "@/data/records/forms";

/** How far a form is filled. */
export interface FormCompletion {
  /** 0 to 100, with its fraction. */
  percent: number;
  totalFields: number;
  completedFields: number;
}

const inputFields = new Set([
  "Checkbox",
  "Input",
  "Input.Password",
  "Input.TextArea",
  "InputNumber",
  "TreeSelect",
  "Slider",
  "Rate",
  "Switch",
  "Cascader",
  "TimePicker",
  "DatePicker",
  "DatePicker.RangePicker",
  "Radio.Group",
  "Upload",
  "Radio.Button",
  "Radio",
  "Select",
  "Select.Option",
]);

/** Before anything is filled in. */
export const emptyCompletion = (widgets: FormWidget[]): FormCompletion => ({
  percent: 0,
  totalFields: widgets.filter(({ compo = "" }) => inputFields.has(compo)).length,
  completedFields: 0,
});

interface Field {
  name: (string | number)[];
  value?: unknown;
}

/** Only texts count as filled in. The list of a repeatable section is no field beside those of its items. */
export function completionOf(fields: Field[], widgets: FormWidget[]): FormCompletion {
  const sections = new Set(
    widgets.filter(({ compo }) => compo === "RepeatableSection").map(({ props }) => String(props?.["name"])),
  );
  const counted = fields.filter(({ name }) => !sections.has(String(name)));
  const completedFields = counted.filter(({ value }) => typeof value === "string" && value !== "").length;
  const totalFields = counted.length;
  return { percent: totalFields && (100 * completedFields) / totalFields, totalFields, completedFields };
}
