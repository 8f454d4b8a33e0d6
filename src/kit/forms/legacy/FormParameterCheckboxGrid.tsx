import { Form } from "antd";
import { AntCheckbox } from "@/kit/controls/AntCheckbox";
import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { AntCol } from "@/kit/controls/AntCol";
import { AntRow } from "@/kit/controls/AntRow";
import { FormattedText } from "@/kit/text/FormattedText";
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
  value,
  data,
  select_all_check = false,
  selectAllParam,
  onChange,
  disabled,
}: Props) {
  const { options = [], defaultValue } = data ?? {};
  if (!options.length) return <NoParameters />;
  const isEmpty = value?.length === 0;
  return (
    <Form.Item
      layout="vertical"
      label={label}
      validateStatus={isEmpty ? "error" : undefined}
      help={isEmpty ? `Please select ${type} !` : undefined}
    >
      <AntCheckbox
        text="Select All"
        checked={select_all_check}
        disabled={disabled}
        onChange={({ target }) => selectAllParam?.(target.checked)}
      />
      <AntCheckboxGroup
        className="checkbox-group-full-width"
        value={value}
        defaultValue={defaultValue}
        disabled={disabled}
        onChange={(keys) => onChange?.(keys as string[])}
      >
        <AntRow>
          {options.map(({ key, name }) => (
            <AntCol key={key} className="margin-bottom-4px" xs={12} sm={8}>
              <AntCheckbox value={key} text="">
                <FormattedText text={name} />
              </AntCheckbox>
            </AntCol>
          ))}
        </AntRow>
      </AntCheckboxGroup>
    </Form.Item>
  );
}
