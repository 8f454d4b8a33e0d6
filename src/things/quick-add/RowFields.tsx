import { memo } from "react";
import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { onFirstPress } from "@/kit/controls/first-press";
import { searchByLabel } from "@/kit/controls/options";
import { Input, Select } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import type { Choice, ThingType, TypeOptions } from "./offer";
import { type FormRow, withType } from "./rows";

interface Props {
  row: FormRow;
  index: number;
  is_rental: boolean;
  types: ThingType[];
  options?: TypeOptions;
  /** An add was refused for empty fields. */
  marksEmpty: boolean;
  /** Without a row, it is removed. */
  onChange(index: number, row?: FormRow): void;
}

/** One thing to add. A keystroke draws only its own row. */
export const RowFields = memo(({ row, index, is_rental, types, options, marksEmpty, onChange }: Props) => {
  const select = (field: keyof TypeOptions, label: string, placeholder: string) => (
    <Field label={label}>
      <Select<Choice["value"]>
        allowClear
        placeholder={placeholder}
        showSearch={searchByLabel}
        options={options?.[field]}
        value={row[field]}
        onChange={(value) => onChange(index, { ...row, [field]: value })}
      />
    </Field>
  );
  const input = (field: "name" | "model", label: string, placeholder: string) => (
    <Field label={label}>
      <Input
        placeholder={placeholder}
        status={marksEmpty && field === "name" && !row.name.trim() ? "error" : undefined}
        value={row[field]}
        onChange={({ target }) => onChange(index, { ...row, [field]: target.value })}
      />
    </Field>
  );
  return (
    <div className="quick-add-row">
      <strong>#Thing {index + 1}</strong>
      <Field label="Thing Type*">
        <Select<number>
          placeholder="Select thing type"
          showSearch={searchByLabel}
          status={marksEmpty && row.type === undefined ? "error" : undefined}
          notFoundContent={types.length === 0 && !is_rental ? "Select a customer first" : undefined}
          options={types.map(({ value, label }) => ({ value, label }))}
          value={row.type}
          onChange={(type) => onChange(index, withType(row, type))}
        />
      </Field>
      {input("name", "Thing Name*", "Enter thing name")}
      {is_rental
        ? select("make", "Make", "Select Make")
        : select("thing_template", "Thing Template", "Select thing template")}
      {is_rental
        ? input("model", "Model", "Enter Model")
        : select("machine_info_template", "Machine info template", "Select machine info template")}
      <button
        type="button"
        className="klvr-icon-button klvr-icon-button-quiet"
        aria-label={`Remove thing ${index + 1}`}
        onClick={onFirstPress(() => onChange(index))}
      >
        <DeleteOutlined />
      </button>
    </div>
  );
});
