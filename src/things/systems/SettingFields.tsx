import type { Fields } from "@/data/records";
import { searchByLabelOrValue } from "@/kit/controls/options";
import { Input, Select } from "@/kit/controls/plain";
import { ViewEditField } from "../shared/ViewEditField";
import type { SettingField } from "./fields";
import "./systems.css";

interface Props {
  fields: SettingField[];
  values: Fields;
  edit_mode: boolean;
  isLocked?: boolean;
  onChange(changed: Fields): void;
}

export const SettingFields = ({ fields, values, edit_mode, onChange, ...all }: Props) => (
  <div className="system-fields">
    {fields.map(({ name, label, placeholder, options, isLocked }) => {
      const value = String(values[name] ?? "");
      const control = { placeholder, disabled: isLocked || all.isLocked, "aria-label": label };
      // A stored value that isn't offered is shown as it is.
      const text = options?.find((one) => String(one.value) === value)?.label ?? value;
      return (
        <ViewEditField key={name} edit_mode={edit_mode} label={label} value={text}>
          {options ? (
            <Select
              {...control}
              showSearch={searchByLabelOrValue}
              popupMatchSelectWidth={false}
              options={[...options]}
              value={value || undefined}
              onChange={(chosen) => onChange({ [name]: chosen })}
            />
          ) : (
            <Input {...control} value={value} onChange={({ target }) => onChange({ [name]: target.value })} />
          )}
        </ViewEditField>
      );
    })}
  </div>
);
