import type { Fields } from "@/data/records";
import { CoordinateInput } from "@/kit/controls/CoordinateInput";
import { NumberInput } from "@/kit/controls/NumberInput";
import { searchByLabelOrId } from "@/kit/controls/options";
import { Input, type InputProps, Select } from "@/kit/controls/plain";
import type { Problems } from "@/kit/forms/problems";
import { plainText } from "@/kit/text/markup";
import { ViewEditField } from "../shared/ViewEditField";
import type { SettingField } from "./fields";
import "./systems.css";

interface Props {
  fields: SettingField[];
  values: Fields;
  edit_mode: boolean;
  isLocked?: boolean;
  /** What has stopped a save is framed. */
  problems?: Problems;
  onChange(changed: Fields): void;
}

interface Typed extends Omit<InputProps, "value" | "onChange"> {
  kind: SettingField["kind"];
  value: string;
  onChange(typed: string): void;
}

function TypedSetting({ kind, onChange, ...control }: Typed) {
  if (kind === "number") return <NumberInput {...control} onChange={onChange} />;
  if (kind) return <CoordinateInput axis={kind} {...control} onChange={onChange} />;
  return <Input {...control} onChange={({ target }) => onChange(target.value)} />;
}

export const SettingFields = ({ fields, values, edit_mode, onChange, ...all }: Props) => (
  <div className="system-fields">
    {fields.map(({ name, label, placeholder, options, kind, isRequired, isLocked }) => {
      const value = String(values[name] ?? "");
      const control = {
        placeholder,
        disabled: isLocked || all.isLocked,
        status: all.problems?.[name] ? ("error" as const) : undefined,
        "aria-label": label,
      };
      // A stored value that isn't offered is shown all the same: a unit may come with markup.
      const text = options
        ? (options.find((one) => String(one.value) === value)?.label ?? plainText(value))
        : value;
      return (
        <ViewEditField key={name} {...{ edit_mode, label, isRequired }} value={text}>
          {options ? (
            <Select
              {...control}
              showSearch={searchByLabelOrId}
              popupMatchSelectWidth={false}
              options={[...options]}
              value={value || undefined}
              labelRender={() => text}
              onChange={(chosen) => onChange({ [name]: chosen })}
            />
          ) : (
            <TypedSetting
              {...control}
              kind={kind}
              value={value}
              onChange={(typed) => onChange({ [name]: typed })}
            />
          )}
        </ViewEditField>
      );
    })}
  </div>
);
