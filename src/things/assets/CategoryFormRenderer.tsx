import type { ComponentProps, CSSProperties, ReactElement } from "react";
import { pick } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import { listOf } from "@/data/lenient";
import type { Fields, FormSection } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInputNumber } from "@/kit/controls/AntInputNumber";
import { NumberInput } from "@/kit/controls/NumberInput";
import { searchIn } from "@/kit/controls/options";
import { Checkbox, Form, Input, Radio, Select, TreeSelect } from "@/kit/controls/plain";
import { DateField, DateRangeField } from "@/kit/forms/fields/dates";
import { FormattedText } from "@/kit/text/FormattedText";
import { isFigure, leastOf } from "../shared/descriptions";

type Item = NonNullable<FormSection["form_items"]>[number];

interface ItemSettings {
  label?: string;
  extra?: string;
  help?: string;
  tooltip?: string;
  hidden?: boolean;
  initialValue?: unknown;
  required?: boolean;
  error_message?: string;
  disabled?: boolean;
}

/** Descriptions come from outside: only these settings reach a control. */
const settingsOf = (item: Item): object =>
  pick((item["properties"] ?? {}) as Fields, [
    "placeholder",
    "mode",
    "multiple",
    "allowClear",
    "min",
    "max",
    "step",
    "rows",
    "maxLength",
    "showTime",
  ]);

function controlOf(item: Item, disabled?: boolean): ReactElement | undefined {
  const given = { ...settingsOf(item), disabled };
  const entries = listOf(item.data);
  const options = entries.map(({ value, name }) => ({
    value: value ?? "",
    label: <FormattedText text={name} />,
  }));
  switch (item.type) {
    case "TreeSelect":
      return <TreeSelect {...given} treeData={entries as ComponentProps<typeof TreeSelect>["treeData"]} />;
    case "Select":
      return (
        <Select
          {...given}
          showSearch={searchIn("name")}
          options={entries.map(({ id, key, value, name }, at) => ({
            ...options[at],
            name,
            value: id ?? key ?? value,
          }))}
        />
      );
    case "Input":
      return isFigure(item.name) ? <NumberInput min={leastOf(item.name)} {...given} /> : <Input {...given} />;
    case "Input.Number":
      return <AntInputNumber isAnything {...given} />;
    case "Input.Password":
      return <Input.Password {...given} />;
    case "Input.TextArea":
      return <Input.TextArea {...given} />;
    case "Input.Search":
      return <Input.Search {...given} />;
    case "Radio":
      return <Radio.Group disabled={disabled} options={options} />;
    case "CheckboxGroupWithAll":
      return <Checkbox.Group disabled={disabled} options={options} />;
    case "RangePicker":
      return <DateRangeField {...given} />;
    case "DatePicker":
      return <DateField {...given} />;
    default:
      return undefined;
  }
}

function fieldOf(item: Item) {
  const settings = (item["form_item_properties"] ?? {}) as ItemSettings;
  // A form item with a `help` of its own shows that in place of its error.
  const { label, required, error_message, disabled, help, extra = help } = settings;
  const control = item.name && controlOf(item, disabled);
  return (
    control && (
      <Form.Item
        {...pick(settings, ["tooltip", "hidden", "initialValue"])}
        key={item.name}
        name={item.name}
        label={label}
        extra={extra}
        rules={[{ required: Boolean(required), message: error_message }]}
      >
        {control}
      </Form.Item>
    )
  );
}

function columnsOf(section: FormSection) {
  const { columnCount } = (section["other_properties"] ?? {}) as { columnCount?: number };
  return { "--columns": Number(columnCount) || 1 } as CSSProperties;
}

interface Props {
  name: string;
  sections: FormSection[];
  defaultValues: Fields;
  submissionInProcess: boolean;
  /** True with a change, false once the form is reset. */
  onEdited(isEdited: boolean): void;
  onFormSubmit(values: Fields): void;
}

export function CategoryFormRenderer({
  name,
  sections,
  defaultValues,
  submissionInProcess,
  onEdited,
  onFormSubmit,
}: Props) {
  const [form] = Form.useForm<Fields>();
  // Dates leave as ISO 8601 texts, and what the form doesn't show goes back as it came.
  const submitForm = (values: Fields) =>
    onFormSubmit(
      laidOver(defaultValues, pick(defaultValues, Object.keys(values)), JSON.parse(JSON.stringify(values))),
    );
  return (
    <Form
      form={form}
      name={name}
      layout="vertical"
      initialValues={defaultValues}
      onValuesChange={() => onEdited(true)}
      onFinish={submitForm}
      scrollToFirstError
    >
      {sections.map((section, index) => (
        <section key={index} className="category-section" style={columnsOf(section)}>
          {section.title && <h2>{section.title}</h2>}
          {listOf(section.form_items).map(fieldOf)}
        </section>
      ))}
      <Form.Item noStyle shouldUpdate>
        {() => (
          <div className="category-buttons">
            <AntButton
              type="primary"
              htmlType="submit"
              loading={submissionInProcess}
              disabled={form.getFieldsError().some(({ errors }) => errors.length > 0)}
            >
              Save
            </AntButton>
            <AntButton
              onClick={() => {
                form.resetFields();
                onEdited(false);
              }}
            >
              Reset
            </AntButton>
          </div>
        )}
      </Form.Item>
    </Form>
  );
}
