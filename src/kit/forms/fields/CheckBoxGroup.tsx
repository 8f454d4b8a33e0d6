import { type ComponentProps, useEffect, useRef } from "react";
import { Checkbox, Col, type ColProps, Form, type FormItemProps, Row, type RowProps } from "antd";
import { FormattedText } from "@/kit/text/FormattedText";

type Value = string | number;

interface Look {
  options?: { label: string; value: Value }[];
  /** Shows a box for all of them. */
  selectAll?: boolean;
  selectAllLabel?: string;
  checkBoxGroupProps?: ComponentProps<typeof Checkbox.Group<Value>>;
  rowProps?: RowProps;
  colProps?: ColProps;
}

interface Props extends Look {
  defaultSelectedAll?: boolean;
  /** With the field's name. */
  formItemProps?: FormItemProps;
}

interface BoxesProps extends Look {
  id?: string;
  value?: Value[];
  onChange?: (chosen: Value[]) => void;
}

function Boxes({
  options = [],
  selectAll,
  selectAllLabel = "Select All",
  value = [],
  onChange,
  ...look
}: BoxesProps) {
  const all = options.map((option) => option.value);
  const isFull = value.length === all.length;
  const offered = useRef(all.length);
  // Who has chosen everything has also chosen what is offered later.
  useEffect(() => {
    const wasFull = value.length > 0 && value.length === offered.current;
    offered.current = all.length;
    if (wasFull && !isFull) onChange?.(all);
  });
  const isPair = options.length === 2;
  return (
    <div className="select-all-group">
      {selectAll && (
        <Checkbox
          checked={isFull}
          indeterminate={value.length > 0 && !isFull}
          onChange={({ target }) => onChange?.(target.checked ? all : [])}
        >
          {selectAllLabel}
        </Checkbox>
      )}
      <Checkbox.Group {...look.checkBoxGroupProps} value={value} onChange={onChange}>
        <Row {...(!isPair && look.rowProps)}>
          {options.map((option) => (
            <Col key={option.value} {...(!isPair && look.colProps)}>
              <Checkbox value={option.value}>
                <FormattedText text={option.label} />
              </Checkbox>
            </Col>
          ))}
        </Row>
      </Checkbox.Group>
    </div>
  );
}

/** Check boxes that can be ticked all at once. */
export function CheckBoxGroup({ defaultSelectedAll, formItemProps, ...look }: Props) {
  if (!look.options?.length) return null;
  const all = look.options.map(({ value }) => value);
  return (
    <Form.Item initialValue={defaultSelectedAll ? all : undefined} {...formItemProps}>
      <Boxes {...look} />
    </Form.Item>
  );
}
