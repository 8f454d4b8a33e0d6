import { Form } from "antd";
import { CheckBoxes } from "../CheckBoxes";
import type { ReportFieldProps } from "./ReportField";
import "./FormParameterCheckboxGrid.css";

interface Props extends ReportFieldProps<string[]> {
  data?: { options?: { key: string; name: string }[]; defaultValue?: string[] };
  select_all_check?: boolean;
  selectAllParam?: (ticked: boolean) => void;
  onChange?: (keys: string[]) => void;
}

const NoParameters = () => (
  <div className="paramter-no-data-with-label">
    <div className="parameter-label">Parameters</div>
    <div className="empty-checkbox-text">Please Select a Device/Machine</div>
  </div>
);

/** The parameters of a report: two in a line on a phone, three where there is room. */
export function FormParameterCheckboxGrid({
  label,
  type = "",
  data,
  value = data?.defaultValue,
  ...grid
}: Props) {
  if (!data?.options?.length) return <NoParameters />;
  const isEmpty = value?.length === 0;
  return (
    <Form.Item
      layout="vertical"
      label={label}
      validateStatus={isEmpty ? "error" : undefined}
      help={isEmpty ? `Please select ${type} !` : undefined}
    >
      <CheckBoxes
        className="checkbox-group-full-width"
        options={data.options.map(({ key, name }) => ({ value: key, label: name }))}
        value={value}
        onChange={grid.onChange}
        disabled={grid.disabled}
        all={{
          checked: Boolean(grid.select_all_check),
          onChange: ({ target }) => grid.selectAllParam?.(target.checked),
          children: "Select All",
        }}
        colProps={{ className: "margin-bottom-4px", xs: 12, sm: 8 }}
      />
    </Form.Item>
  );
}
