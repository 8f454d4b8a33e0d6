import type { AccessKey } from "@/data/access";
import { addRole, editUserRole } from "@/data/endpoints/users";
import type { AccessCatalogue, Role, RoleRecord } from "@/data/records";
import { AntInput } from "@/kit/controls/AntInput";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntTree } from "@/kit/controls/AntTree";
import { CheckedField } from "@/kit/forms/CheckedField";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { StateTag } from "@/kit/text/StateTag";
import { accessAfter, generateTreeNodes, isMaster, keysOf, listedKeys } from "./access-tree";

interface Props {
  client_id: number;
  application_id: number;
  catalogue?: AccessCatalogue;
  onDone(): void;
  onClose(): void;
}

interface Draft {
  name: string;
  description?: string;
  access: AccessKey[];
}

const draftOf = (role?: Role): Draft => ({
  name: role?.name ?? "",
  description: role?.description,
  access: listedKeys(role?.access),
});

function RoleForm({
  client_id,
  application_id,
  catalogue,
  onDone,
  onClose,
  edited,
}: Props & { edited: Edited<Role, Draft> }) {
  const { stored: role, draft, change, save } = edited;
  const send = ({ name, description, access }: Draft, now?: Role) => {
    const record: RoleRecord = {
      client_id,
      application_id,
      name: name.trim(),
      description,
      access: isMaster(now?.access) ? "*" : access,
      acl_version: catalogue?.version,
    };
    return now
      ? editUserRole({ client_id, application_id, role_id: now.id }, record)
      : addRole({ client_id, application_id }, record);
  };
  const { name, description, access } = draft;
  const isNameless = name.trim() === "";
  const groups = catalogue?.access_groups ?? [];
  const hasAll = isMaster(role?.access);
  return (
    <FormDrawer
      title={role ? "Edit Role" : "Add new Role"}
      isIncomplete={isNameless}
      submit={(endIfLeft) => save(send, endIfLeft)}
      doneText={role ? "Role updated successfully" : "Role added successfully"}
      onDone={onDone}
      onClose={onClose}
    >
      <CheckedField label="Role Name *" value={name} error={isNameless && "Please enter role name"}>
        <AntInput
          autoComplete="off"
          placeholder="Please enter role name"
          value={name}
          onChange={({ target }) => change({ name: target.value })}
        />
      </CheckedField>
      <Field label="Description">
        <AntTextArea
          rows={4}
          placeholder="Please enter role description"
          value={description}
          onChange={({ target }) => change({ description: target.value })}
        />
      </Field>
      <Field label={<span>Access * {hasAll && <StateTag tone="information">Master Access</StateTag>}</span>}>
        <AntTree
          checkable
          defaultExpandAll
          aria-label="Access"
          className="role-tree"
          selectable={false}
          disabled={hasAll}
          treeData={generateTreeNodes(groups)}
          checkedKeys={keysOf(groups).filter((key) => hasAll || access.includes(key))}
          onCheck={(ticked) => change({ access: accessAfter(access, ticked as string[], groups) })}
        />
      </Field>
    </FormDrawer>
  );
}

/** `ask` gives the role to edit; without it one is added. */
export const RoleFormDrawer = ({ ask, ...props }: Props & { ask?(): Promise<Role> }) => (
  <RecordDrawer title="Edit Role" ask={ask} draftOf={draftOf} onClose={props.onClose}>
    {(edited) => <RoleForm {...props} edited={edited} />}
  </RecordDrawer>
);
