import { AntCheckboxGroup } from "@/kit/controls/AntCheckboxGroup";
import { FormattedText } from "@/kit/text/FormattedText";
import { ReportField, type ReportFieldProps } from "./ReportField";
import { type FormStore, withFormStore } from "./with-form-store";

interface Props extends ReportFieldProps<string[]> {
  form: FormStore;
  data?: { options?: { value: string; name: string }[] };
  onChange?: (ticked: string[]) => void;
}

export const FormCheckboxGroup = withFormStore(({ data, onChange, disabled, ...field }: Props) => (
  <ReportField {...field} required>
    <AntCheckboxGroup
      options={data?.options?.map(({ value, name }) => ({ value, label: <FormattedText text={name} /> }))}
      disabled={disabled}
      onChange={(ticked) => onChange?.(ticked as string[])}
    />
  </ReportField>
));
