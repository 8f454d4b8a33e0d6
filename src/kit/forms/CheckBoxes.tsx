import type { ComponentProps } from "react";
import { Checkbox, Col, type ColProps, Row, type RowProps } from "antd";
import { FormattedText } from "@/kit/text/FormattedText";
import "./CheckBoxes.css";

export interface CheckBoxesProps<Value extends string | number> {
  options: { value: Value; label: string }[];
  value?: Value[];
  onChange?: (ticked: Value[]) => void;
  /** The box above them that ticks and clears all. */
  all?: Pick<ComponentProps<typeof Checkbox>, "checked" | "indeterminate" | "onChange" | "children">;
  disabled?: boolean;
  className?: string;
  rowProps?: RowProps;
  colProps?: ColProps;
}

/** Check boxes in columns. */
export const CheckBoxes = <Value extends string | number>({
  options,
  all,
  rowProps,
  colProps,
  ...group
}: CheckBoxesProps<Value>) => (
  <div className="check-boxes">
    {all && <Checkbox disabled={group.disabled} {...all} />}
    <Checkbox.Group {...group}>
      <Row {...rowProps}>
        {options.map(({ value, label }) => (
          <Col key={value} {...colProps}>
            <Checkbox value={value}>
              <FormattedText text={label} />
            </Checkbox>
          </Col>
        ))}
      </Row>
    </Checkbox.Group>
  </div>
);
