import type { RadioChangeEvent } from "antd";
import { AntRadioGroup } from "@/kit/controls/AntRadioGroup";
import { ReportField, type ReportFieldProps } from "./ReportField";
import { type FormStore, withFormStore } from "./with-form-store";

type Value = string | number;

interface Props extends ReportFieldProps<Value> {
  form: FormStore;
  data?: { options?: { value: Value; name: string }[] };
  onChange?: (event: RadioChangeEvent) => void;
}

export const FormRadioGroup = withFormStore(({ data, onChange, disabled, ...field }: Props) => (
  <ReportField {...field}>
    <AntRadioGroup
      options={data?.options?.map(({ value, name }) => ({ value, label: name }))}
      disabled={disabled}
      onChange={onChange}
    />
  </ReportField>
));
