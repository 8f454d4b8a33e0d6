import DeleteOutlined from "@ant-design/icons/DeleteOutlined";
import { backToStored } from "@/data/back-to-stored";
import type { ClientPreferences } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { searchByLabel } from "@/kit/controls/options";
import { Input, Space } from "@/kit/controls/plain";
import { Field } from "@/kit/forms/Field";
import { FieldGrid } from "@/kit/forms/FieldGrid";
import { SelectField } from "@/kit/forms/SelectField";
import { TextField } from "@/kit/forms/TextField";
import { boardCategories } from "../board";
import type { BlockProps } from "./controls";
import { FileField } from "./FileField";

type TextKey = Exclude<keyof ClientPreferences, "max_device_count" | "cpcb_industry_in_ganga_basin">;

const categories = [...boardCategories.keys()].map((name) => ({ value: name, label: name }));
const yesOrNo = [
  { value: 1, label: "Yes" },
  { value: 0, label: "No" },
];

interface PasswordProps {
  id?: string;
  label: string;
  stored?: string;
  value?: string;
  onChange(value?: string): void;
}

/** A stored password never comes onto the page: its field is empty, and an empty one keeps it. */
function Password({ id, label, stored, value, onChange }: PasswordProps) {
  const isKept = Boolean(stored) && value === stored;
  return (
    <Space.Compact block>
      <Input.Password
        id={id}
        autoComplete="new-password"
        placeholder={isKept ? "Unchanged" : undefined}
        defaultValue={isKept ? "" : value}
        onChange={({ target }) => onChange(target.value || stored)}
      />
      {isKept && (
        <AntButton aria-label={`Remove ${label}`} icon={<DeleteOutlined />} onClick={() => onChange("")} />
      )}
    </Space.Compact>
  );
}

/** What the pollution control boards know a customer by. */
export function BoardFields({ details, first, onChange }: BlockProps & { first: ClientPreferences }) {
  const values = details.client_preferences;
  const change = (changed: ClientPreferences) => onChange({ client_preferences: { ...values, ...changed } });
  const chooseCategory = (cpcb_category: string) => {
    const cpcb_category_specific_email = boardCategories.get(cpcb_category) ?? "";
    const chosen = { ...values, cpcb_category, cpcb_category_specific_email };
    change(backToStored(chosen, first, ["cpcb_category"], ["cpcb_category_specific_email"]));
  };
  const text = (key: TextKey, label: string) => (
    <TextField label={label} value={values[key]} onChange={(value) => change({ [key]: value })} />
  );
  const password = (key: TextKey, label: string) => (
    <Field label={label}>
      <Password
        label={label}
        stored={first[key]}
        value={values[key]}
        onChange={(value) => change({ [key]: value })}
      />
    </Field>
  );
  return (
    <FieldGrid>
      <SelectField<string>
        label="CPCB Category"
        showSearch={searchByLabel}
        options={categories}
        value={values.cpcb_category || undefined}
        onChange={chooseCategory}
      />
      {text("cpcb_category_specific_email", "CPCB Category Specific Email")}
      {text("cpcb_code", "CPCB Code")}
      <SelectField<number>
        label="CPCB Industry in Ganga Basin"
        options={yesOrNo}
        value={values.cpcb_industry_in_ganga_basin}
        onChange={(value) => change({ cpcb_industry_in_ganga_basin: value })}
      />
      {text("cpcb_user_id", "CPCB User ID")}
      {password("cpcb_password", "CPCB Password")}
      {text("spcb_user_id", "SPCB User ID (Workflow)")}
      {password("spcb_password", "SPCB Password (Workflow)")}
      {text("spcb_user_long_id", "SPCB User Long Id (Workflow)")}
      {text("spcb_org_name", "SPCB Organization Name (Workflow)")}
      <FileField
        label="CTO"
        kind="pdf"
        file={details.cto_file}
        stored={first.cto_file_url}
        onChange={(cto_file) => onChange({ cto_file })}
      />
    </FieldGrid>
  );
}
