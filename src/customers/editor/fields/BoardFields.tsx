import { Input } from "antd";
import type { ClientPreferences } from "@/data/records";
import { boardCategories } from "../board";
import { type BlockProps, Field, searchByLabel, SelectField, TextField } from "./Field";
import { FileField } from "./FileField";

type TextKey = Exclude<keyof ClientPreferences, "max_device_count" | "cpcb_industry_in_ganga_basin">;

const categories = [...boardCategories.keys()].map((name) => ({ value: name, label: name }));
const yesOrNo = [
  { value: 1, label: "Yes" },
  { value: 0, label: "No" },
];

/** What the pollution control boards know a customer by. */
export function BoardFields({ details, stored, onChange }: BlockProps & { stored?: ClientPreferences }) {
  const values = details.client_preferences;
  const change = (changed: ClientPreferences) => onChange({ client_preferences: { ...values, ...changed } });
  const text = (key: TextKey, label: string) => (
    <TextField label={label} value={values[key]} onChange={(value) => change({ [key]: value })} />
  );
  // A stored password never comes onto the page: its field is empty, and an empty one keeps it.
  const password = (key: TextKey, label: string) => (
    <Field label={label}>
      {(id) => (
        <Input.Password
          id={id}
          autoComplete="new-password"
          placeholder={stored?.[key] ? "Unchanged" : undefined}
          onChange={({ target }) => change({ [key]: target.value || stored?.[key] })}
        />
      )}
    </Field>
  );
  return (
    <div className="customer-fields">
      <SelectField<string>
        label="CPCB Category"
        showSearch={searchByLabel}
        options={categories}
        value={values.cpcb_category || undefined}
        onChange={(name) =>
          change({ cpcb_category: name, cpcb_category_specific_email: boardCategories.get(name) ?? "" })
        }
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
        stored={stored?.cto_file_url}
        onChange={(cto_file) => onChange({ cto_file })}
      />
    </div>
  );
}
