import { type ReactNode, useEffect } from "react";
import {
  Button,
  type ButtonProps,
  type ColProps,
  Form,
  type FormListFieldData,
  type FormListOperation,
} from "antd";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { classes } from "@/kit/controls/classes";
import { onFirstPress } from "@/kit/controls/first-press";
import { CustomIcon, type CustomIconProps } from "./CustomIcon";

interface Layout {
  labelCol?: ColProps;
  wrapperCol?: ColProps;
}

export interface RepeatableProps {
  /** The field that holds the list. */
  name: string;
  /** Stands beside the first item. */
  label?: string;
  className?: string;
  formItemClassName?: string;
  /** Items to begin with, to keep, and to stop at. */
  fieldCount?: { default?: number; minimum?: number; maximum?: number };
  addButtonText?: string;
  addButtonPassProps?: ButtonProps;
  deleteIconProps?: CustomIconProps;
  formItemLayout?: Layout;
  formItemLayoutWithOutLabel?: Layout;
}

interface Items extends Omit<RepeatableProps, "name" | "className"> {
  required?: boolean;
  /** The fields of one item. */
  renderItem: (field: FormListFieldData) => ReactNode;
  onRemove?: (index: number) => void;
}

const besideLabel: Layout = { labelCol: { xs: 24, sm: 4 }, wrapperCol: { xs: 24, sm: 20 } };
const belowIt: Layout = { wrapperCol: { xs: { span: 24, offset: 0 }, sm: { span: 20, offset: 4 } } };

function Items({
  fields,
  add,
  remove,
  fieldCount,
  formItemLayout = besideLabel,
  formItemLayoutWithOutLabel = belowIt,
  ...item
}: Items & Pick<FormListOperation, "add" | "remove"> & { fields: FormListFieldData[] }) {
  // One at a time, a moment later: the page may be filling in the list just now.
  useEffect(() => {
    if (fields.length >= (fieldCount?.default ?? 0)) return undefined;
    const timer = setTimeout(() => add(), 5);
    return () => clearTimeout(timer);
  });
  return (
    <>
      {fields.map((field, index) => (
        <Form.Item
          key={field.key}
          {...(index ? formItemLayoutWithOutLabel : formItemLayout)}
          label={index ? "" : item.label}
          required={item.required}
          className={item.formItemClassName}
        >
          <div className="repeatable-item">
            <div>{item.renderItem(field)}</div>
            <Button
              type="text"
              aria-label={`Remove item ${index + 1}`}
              icon={<CustomIcon {...item.deleteIconProps} />}
              disabled={fields.length <= (fieldCount?.minimum ?? 0)}
              onClick={onFirstPress(() => {
                item.onRemove?.(field.name);
                remove(field.name);
              })}
            />
          </div>
        </Form.Item>
      ))}
      <Form.Item {...formItemLayoutWithOutLabel}>
        <Button
          icon={<PlusOutlined />}
          disabled={fields.length >= (fieldCount?.maximum || 1000)}
          {...item.addButtonPassProps}
          className={classes("repeatable-add", item.addButtonPassProps?.className)}
          onClick={() => add()}
        >
          {item.addButtonText}
        </Button>
      </Form.Item>
    </>
  );
}

/** A list in a form: its items, each with a way to remove it, and a button for one more. */
export const RepeatableList = ({ name, className, ...items }: RepeatableProps & Items) => (
  <div className={classes("repeatable-list", className)}>
    <Form.List name={name}>
      {(fields, { add, remove }) => <Items {...items} fields={fields} add={add} remove={remove} />}
    </Form.List>
  </div>
);
