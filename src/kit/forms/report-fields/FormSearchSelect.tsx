import { Form } from "antd";
import { AntSelect } from "@/kit/controls/AntSelect";
import { searchByLabel } from "@/kit/controls/options";
import type { ReportFieldProps } from "./ReportField";

type Value = string | number;

interface Props extends ReportFieldProps<Value | Value[] | null> {
  config?: { mode?: "multiple" | "single" };
  data?: { options?: { id?: Value; value?: Value; name: string }[] };
  onChange?: (chosen: Value | Value[]) => void;
}

export function FormSearchSelect({ id, label, type = "", value, config, data, disabled, onChange }: Props) {
  const isEmpty = Array.isArray(value) && !value.length;
  return (
    <Form.Item
      layout="vertical"
      className="required-form-field"
      label={label}
      htmlFor={id}
      validateStatus={isEmpty ? "error" : undefined}
      help={isEmpty ? `Please select ${type} !` : undefined}
    >
      <AntSelect
        id={id}
        value={value}
        mode={config?.mode}
        disabled={disabled}
        placeholder={label}
        showSearch={searchByLabel}
        // All machines of a fleet may be chosen.
        allowClear={config?.mode === "multiple"}
        maxTagCount={10}
        options={data?.options?.map((choice) => ({ value: choice.id || choice.value, label: choice.name }))}
        onChange={onChange}
      />
    </Form.Item>
  );
}
