import { type ReactNode, useContext } from "react";
import type { Named } from "@/data/records";
import { pickedDay } from "@/data/time";
import { AntButton } from "@/kit/controls/AntButton";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { NumberInput } from "@/kit/controls/NumberInput";
import { namedApart, searchByLabelOrId } from "@/kit/controls/options";
import { Input, Select, Upload } from "@/kit/controls/plain";
import { InstantPicker } from "@/kit/dates/InstantPicker";
import { WasStopped } from "@/kit/forms/CheckedField";
import { type Choice, ViewEditField } from "../shared/ViewEditField";

/** The labelled fields of the editor: a control while it is edited, and else the value. */

interface Field<Value> {
  edit_mode: boolean;
  label: string;
  isRequired?: boolean;
  placeholder?: string;
  value: unknown;
  onChange(value: Value): void;
}

/** Frames what is still missing once a save was stopped for it. */
function useStatus({ isRequired, value }: Pick<Field<never>, "isRequired" | "value">) {
  return useContext(WasStopped) && isRequired && !String(value ?? "").trim() ? "error" : undefined;
}

export const choicesOf = (named: readonly Named[] = []): Choice[] =>
  namedApart(named).map(({ value, label }) => ({ value: String(value), label }));

const isWhole = (typed: string) => Number.isInteger(Number(typed));

export function ViewEditText({
  placeholder,
  onChange,
  type,
  ...field
}: Field<string> & { type?: "number" | "whole" | "secret" }) {
  const Control = type === "secret" ? Input.Password : Input;
  const status = useStatus(field);
  return (
    <ViewEditField {...field} type={type === "secret" ? type : "input"}>
      {type === "number" || type === "whole" ? (
        <NumberInput
          {...{ placeholder, onChange }}
          takes={type === "whole" ? isWhole : undefined}
          value={field.value}
        />
      ) : (
        <Control
          autoComplete={type === "secret" ? "new-password" : "off"}
          {...{ placeholder, status }}
          value={String(field.value ?? "")}
          onChange={({ target }) => onChange(target.value)}
        />
      )}
    </ViewEditField>
  );
}

interface Choosing {
  options: readonly Choice[];
  groups?: { label: string; options: Choice[] }[];
  loading?: boolean;
  allowClear?: boolean;
}

export function ViewEditSelect(props: Field<string | undefined> & Choosing) {
  const { placeholder, onChange, loading, allowClear, groups, ...field } = props;
  const value = String(field.value ?? "") || undefined;
  const status = useStatus(field);
  return (
    <ViewEditField {...field} type="select">
      <Select<string, object>
        {...{ placeholder, onChange, loading, allowClear, value, status }}
        showSearch={searchByLabelOrId}
        options={groups ?? [...field.options]}
      />
    </ViewEditField>
  );
}

interface ChoosingMany extends Choosing {
  value: string[];
  /** Nothing can be saved without a choice. */
  isMissing?: boolean;
}

export function ViewEditMultiSelect(props: Field<string[]> & ChoosingMany) {
  const { placeholder, onChange, loading, isMissing, ...field } = props;
  const status = useContext(WasStopped) && isMissing ? "error" : undefined;
  return (
    <ViewEditField {...field} type="multi-select">
      <Select<string[]>
        {...{ placeholder, onChange, loading, status }}
        mode="multiple"
        showSearch={searchByLabelOrId}
        value={field.value}
        options={[...field.options]}
      />
    </ViewEditField>
  );
}

export const ViewEditSwitch = ({ onChange, ...field }: Field<boolean>) => (
  <ViewEditField {...field} type="switch">
    <AntSwitch checked={Boolean(field.value)} onChange={(isOn) => onChange(isOn)} />
  </ViewEditField>
);

/** In Unix seconds; a cleared date is the empty text. */
export const ViewEditDate = ({ onChange, ...field }: Field<number | "">) => (
  <ViewEditField {...field} type="date">
    <InstantPicker
      placeholder="Select Date"
      format="DD MMM YYYY"
      showNow={false}
      value={pickedDay(Number(field.value)) || undefined}
      onChange={(at) => onChange(at ?? "")}
    />
  </ViewEditField>
);

interface Choose {
  multiple?: boolean;
  loading?: boolean;
  children: ReactNode;
  onChoose(files: File[]): void;
}

export const FileButton = ({ multiple, loading, children, onChoose }: Choose) => (
  <Upload
    multiple={multiple}
    disabled={loading}
    showUploadList={false}
    beforeUpload={(file, files) => {
      if (file === files[0]) onChoose(files);
      return Upload.LIST_IGNORE;
    }}
  >
    <AntButton loading={loading}>{children}</AntButton>
  </Upload>
);
