import { useEffect, useRef } from "react";
import { type ColProps, Form, type FormItemProps, type RowProps } from "antd";
import { CheckBoxes, type CheckBoxesProps } from "../CheckBoxes";

type Value = string | number;

interface Look {
  options?: { label: string; value: Value }[];
  /** Shows a box for all of them. */
  selectAll?: boolean;
  selectAllLabel?: string;
  checkBoxGroupProps?: Partial<CheckBoxesProps<Value>>;
  rowProps?: RowProps;
  colProps?: ColProps;
}

interface BoxesProps extends Look {
  value?: Value[];
  onChange?: (ticked: Value[]) => void;
}

function Boxes({ options = [], selectAll, value = [], onChange, ...look }: BoxesProps) {
  const all = options.map((option) => option.value);
  const hasAll = (values: Value[]) => values.every((one) => value.includes(one));
  const isFull = hasAll(all);
  const offered = useRef(all);
  // Who has ticked everything has also ticked what is offered later.
  useEffect(() => {
    const wasFull = hasAll(offered.current);
    offered.current = all;
    if (wasFull && !isFull) onChange?.(all);
  });
  return (
    <CheckBoxes
      {...look.checkBoxGroupProps}
      // Two boxes stand side by side whatever the description says.
      {...(options.length !== 2 && { rowProps: look.rowProps, colProps: look.colProps })}
      options={options}
      value={value}
      onChange={onChange}
      all={
        selectAll
          ? {
              checked: isFull,
              indeterminate: value.length > 0 && !isFull,
              onChange: ({ target }) => onChange?.(target.checked ? all : []),
              children: look.selectAllLabel ?? "Select All",
            }
          : undefined
      }
    />
  );
}

interface Props extends Look {
  defaultSelectedAll?: boolean;
  /** With the field's name. */
  formItemProps?: FormItemProps;
}

/** Check boxes that can be ticked all at once. */
export function CheckBoxGroup({ defaultSelectedAll, formItemProps, ...look }: Props) {
  if (!look.options?.length) return null;
  const all = look.options.map(({ value }) => value);
  return (
    <Form.Item initialValue={defaultSelectedAll ? all : []} {...formItemProps}>
      <Boxes {...look} />
    </Form.Item>
  );
}
