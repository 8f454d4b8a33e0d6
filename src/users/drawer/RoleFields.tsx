import { Fragment } from "react";
import type { RoleDetail } from "@/data/records";
import { AntInput } from "@/kit/controls/AntInput";
import { AntSelect } from "@/kit/controls/AntSelect";
import { asOption, searchByLabel } from "@/kit/controls/options";
import { Asking } from "@/kit/feedback/Asking";
import { Field } from "@/kit/forms/Field";
import { idsOf } from "../choice";
import { loadThings } from "../directory";
import { IdsSelect } from "../IdsSelect";
import { applicationSelect, roleSelect, selectThings } from "./access-changes";
import type { UserDraft } from "./draft";
import {
  applicationOptions,
  asksForThings,
  clientApplication,
  kindOf,
  roleOptionsFor,
  type Scope,
} from "./scope";
import { ThingsField } from "./ThingsField";

export interface FieldsProps {
  draft: UserDraft;
  /** The roles that the form began with. */
  stored: readonly RoleDetail[];
  scope: Scope;
  /** Nobody widens their own access. */
  isReadOnly: boolean;
  /** A save was tried, so what is missing is marked. */
  isChecked: boolean;
  onChange(draft: UserDraft): void;
}

type EntryProps = FieldsProps & { entry: RoleDetail };

function RoleField({ draft, stored, scope, entry, isReadOnly, isChecked, onChange }: EntryProps) {
  const { application_id, role_id } = entry;
  const former = stored.find((one) => one.application_id === application_id);
  const isOneOfSeveral = scope.setting === "customer" && scope.directory.applications.length > 1;
  const name =
    isOneOfSeveral && (clientApplication(scope, application_id)?.name ?? `Application ${application_id}`);
  return (
    <Field label={`${name || "Role"} *`} error={isChecked && !role_id && "Please select a role"}>
      <AntSelect
        placeholder="Select a Role"
        showSearch={searchByLabel}
        disabled={isReadOnly}
        options={roleOptionsFor(scope, former ?? entry).map(asOption)}
        value={Number(role_id) || undefined}
        onChange={(id: number) => onChange(roleSelect(draft, application_id, id, scope, stored))}
      />
    </Field>
  );
}

function ApplicationThings({ draft, scope, entry, isReadOnly, onChange }: EntryProps) {
  const { application_id, thing_ids = [] } = entry;
  if (!asksForThings(scope, application_id)) return null;
  return (
    <Asking ask={() => loadThings(scope.client_id, application_id)}>
      {(things) => (
        <ThingsField
          label="Select Things"
          placeholder="Select thing"
          things={things}
          value={thing_ids}
          isAllLocked={kindOf(scope, entry).isAllAccess}
          disabled={isReadOnly}
          onChange={(chosen) => onChange(selectThings(draft, application_id, chosen))}
        />
      )}
    </Asking>
  );
}

const identifiers = [
  { key: "employee_id", label: "Employee Id", placeholder: "Enter employee id" },
  { key: "tracking_id", label: "Tracking Id", placeholder: "Enter tracking id" },
] as const;

/** What a user is in each application. */
export function RoleFields(props: FieldsProps) {
  const { draft, scope, isChecked, onChange } = props;
  const isCustomer = scope.setting === "customer";
  const options = applicationOptions(scope);
  return (
    <>
      {isCustomer && options.length !== 1 && (
        <Field
          label="Applications *"
          error={isChecked && draft.entries.length === 0 && "Please select application!"}
        >
          <IdsSelect
            placeholder="Select Applications"
            offered={options}
            value={draft.entries.map(({ application_id }) => application_id)}
            onChange={(ids) => onChange(applicationSelect(draft, idsOf(ids), scope))}
          />
        </Field>
      )}
      {draft.entries.map((entry) => (
        <Fragment key={entry.application_id}>
          <RoleField {...props} entry={entry} />
          {isCustomer && <ApplicationThings {...props} entry={entry} />}
        </Fragment>
      ))}
      {draft.entries.some((entry) => kindOf(scope, entry).isTracking) &&
        identifiers.map(({ key, label, placeholder }) => (
          <Field key={key} label={label}>
            <AntInput
              placeholder={placeholder}
              value={draft[key]}
              onChange={(event) => onChange({ ...draft, [key]: event.target.value })}
            />
          </Field>
        ))}
    </>
  );
}
