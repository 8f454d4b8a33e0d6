import { type ComponentProps, createElement, type ElementType, type ReactNode } from "react";
import {
  Button,
  Cascader,
  Checkbox,
  Col,
  Form,
  Input,
  Radio,
  Rate,
  Row,
  Slider,
  Switch,
  TreeSelect,
  Upload,
  type UploadProps,
} from "antd";
import type { FormWidget } from "@/data/records/forms";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { AntOption } from "@/kit/controls/AntOption";
import { AntSelect, type AntSelectProps } from "@/kit/controls/AntSelect";
import { NumberInput } from "@/kit/controls/NumberInput";
import { searchByLabelOrId } from "@/kit/controls/options";
import type { FormContext } from "./context";
import { DescribedForm } from "./DescribedForm";
import { hasWidgets, type WidgetLevel } from "./description";
import { CancelButton } from "./fields/CancelButton";
import { CheckBoxGroup } from "./fields/CheckBoxGroup";
import { CustomIcon } from "./fields/CustomIcon";
import { DateField, DateRangeField, TimeField } from "./fields/dates";
import { RepeatableSection } from "./fields/RepeatableSection";
import { SingleRepeatableField } from "./fields/SingleRepeatableField";
import { namedOptions } from "./names";
import { propsProcessor } from "./props-processor";

const Text = ({ children }: { children?: ReactNode }) => children;

const TextWidget = ({ type, ...input }: { type?: string }) =>
  type === "number" ? <NumberInput {...input} /> : <Input type={type} {...input} />;

/** A typed text is searched in what is shown, and then in the values, whatever filter the description names. */
const SelectWidget = ({ filterOption: _named, showSearch, ...select }: AntSelectProps) => {
  const isSearched = showSearch ?? (select.mode === "multiple" || select.mode === "tags");
  return <AntSelect {...select} showSearch={isSearched && searchByLabelOrId} />;
};

const NumberWidget = (input: ComponentProps<typeof AntInputNumber>) => (
  <AntInputNumber isAnything {...input} />
);

/** Without an address to send them to, files only become the field's value. */
const FileWidget = (upload: UploadProps) => (
  <Upload beforeUpload={upload.action ? undefined : () => false} {...upload} />
);

/** Widgets around others, or around a caption. */
const around = new Map<string, ElementType>([
  ["Form", DescribedForm],
  ["Form.Item", Form.Item],
  ["Row", Row],
  ["Col", Col],
  ["Checkbox", Checkbox],
  ["Checkbox.Group", Checkbox.Group],
  ["Button", Button],
  ["CancelButton", CancelButton],
  ["Radio.Group", Radio.Group],
  ["Radio", Radio],
  ["Radio.Button", Radio.Button],
  ["Upload", FileWidget],
  ["Select", SelectWidget],
  ["Select.Option", AntOption],
  ["Option", AntOption],
  ["Text", Text],
]);

const childless = new Map<string, ElementType>([
  ["CheckBoxGroup", CheckBoxGroup],
  ["Input", TextWidget],
  ["Input.Password", Input.Password],
  ["Input.TextArea", Input.TextArea],
  ["InputNumber", NumberWidget],
  ["TreeSelect", TreeSelect],
  ["Slider", Slider],
  ["Rate", Rate],
  ["Switch", Switch],
  ["Cascader", Cascader],
  ["TimePicker", TimeField],
  ["DatePicker", DateField],
  ["DatePicker.RangePicker", DateRangeField],
  ["CustomIcon", CustomIcon],
  ["RepeatableSection", RepeatableSection],
  ["SingleRepeatableField", SingleRepeatableField],
]);

/** Elements of text and layout. Descriptions come from outside, so any other name becomes a div. */
const elements = new Set([
  ..."a b br code em h1 h2 h3 h4 h5 h6 hr i p small span strong sub sup u".split(" "),
  ..."article dd dl dt fieldset footer header legend li ol section table tbody td th thead tr ul".split(" "),
]);

/** Which prop takes the choices that the page gives. */
export const choicesProp = new Map([
  ["Select", "children"],
  ["Radio.Group", "children"],
  ["TreeSelect", "treeData"],
  ["Cascader", "options"],
  ["CheckBoxGroup", "options"],
]);

/** Draws one widget around what has been drawn of its children. */
export function getWidgetComponents(
  key: string,
  { compo = "", props = {} }: FormWidget,
  children: ReactNode,
  context: FormContext,
  parent?: FormWidget,
): ReactNode {
  const { displayChild, fillOptionsKey, seval: _seval, ...settings } = propsProcessor(props, context);
  const choices = fillOptionsKey === undefined ? undefined : choicesProp.get(compo);
  if (choices === "children") {
    children = namedOptions(fillOptionsKey, context).map((choice: FormWidget, index) =>
      getWidgetComponents(String(index), choice, choice.child as string, context),
    );
  } else if (choices) settings[choices] = namedOptions(fillOptionsKey, context);
  else if (String(displayChild) === "false") children = undefined;

  // Dates of the form's own fields travel as Unix seconds, those within lists as texts.
  if (compo.startsWith("DatePicker")) settings["inSeconds"] = typeof parent?.props?.["name"] === "string";

  const widget = childless.get(compo);
  if (widget) return createElement(widget, { ...settings, key });
  const container = around.get(compo) ?? (elements.has(compo) ? compo : "div");
  return createElement(container, { ...settings, key }, children);
}

/** Draws the widgets of one level, each around those inside it. A single one stands alone. */
export function jsonWidgetTree(level: WidgetLevel, context: FormContext, parent?: FormWidget): ReactNode {
  const widgets = Object.entries(level).map(([key, widget]) => {
    if (!widget?.compo) throw new Error(`compo not specified at key: ${key}`);
    const { child } = widget;
    const children = hasWidgets(child) ? jsonWidgetTree(child, context, widget) : child;
    return getWidgetComponents(key, widget, children, context, parent);
  });
  return widgets.length > 1 ? widgets : widgets[0];
}
