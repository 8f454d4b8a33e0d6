import { Component } from "react";
import type { AccessKey } from "@/data/access";
import { addRole, editUserRole } from "@/data/endpoints/users";
import type { AccessCatalogue, Role, RoleRecord } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInput } from "@/kit/controls/AntInput";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntTree } from "@/kit/controls/AntTree";
import { CheckedField } from "@/kit/forms/CheckedField";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { StateTag } from "@/kit/text/StateTag";
import { accessAfter, generateTreeNodes, isMaster, keysOf, listedKeys } from "./access-tree";

interface Props {
  client_id: number;
  application_id: number;
  /** Absent for a new role. */
  role?: Role;
  catalogue?: AccessCatalogue;
  onDone(): void;
  onClose(): void;
}

interface State {
  name: string;
  description?: string;
  access: AccessKey[];
}

class RoleForm extends Component<Props, State> {
  override state: State = {
    name: this.props.role?.name ?? "",
    description: this.props.role?.description,
    access: listedKeys(this.props.role?.access),
  };

  private readonly submit = () => {
    const { client_id, application_id, role, catalogue } = this.props;
    const { name, description, access } = this.state;
    const record: RoleRecord = {
      client_id,
      application_id,
      name: name.trim(),
      description,
      access: isMaster(role?.access) ? "*" : access,
      acl_version: catalogue?.version,
    };
    return outcomeOf(
      role
        ? editUserRole({ client_id, application_id, role_id: role.id }, record)
        : addRole({ client_id, application_id }, record),
    );
  };

  override render() {
    const { role, catalogue, onDone, onClose } = this.props;
    const { name, description, access } = this.state;
    const isNameless = name.trim() === "";
    const groups = catalogue?.access_groups ?? [];
    const hasAll = isMaster(role?.access);
    return (
      <FormDrawer
        title={role ? "Edit Role" : "Add new Role"}
        isIncomplete={isNameless}
        submit={this.submit}
        doneText={role ? "Role updated successfully" : "Role added successfully"}
        onDone={onDone}
        onClose={onClose}
      >
        <CheckedField label="Role Name *" value={name} error={isNameless && "Please enter role name"}>
          <AntInput
            autoComplete="off"
            placeholder="Please enter role name"
            value={name}
            onChange={({ target }) => this.setState({ name: target.value })}
          />
        </CheckedField>
        <Field label="Description">
          <AntTextArea
            rows={4}
            placeholder="Please enter role description"
            value={description}
            onChange={({ target }) => this.setState({ description: target.value })}
          />
        </Field>
        <Field
          label={<span>Access * {hasAll && <StateTag tone="information">Master Access</StateTag>}</span>}
        >
          <AntTree
            checkable
            defaultExpandAll
            aria-label="Access"
            className="role-tree"
            selectable={false}
            disabled={hasAll}
            treeData={generateTreeNodes(groups)}
            checkedKeys={keysOf(groups).filter((key) => hasAll || access.includes(key))}
            onCheck={(ticked) => this.setState({ access: accessAfter(access, ticked as string[], groups) })}
          />
        </Field>
      </FormDrawer>
    );
  }
}

/** `ask` gives the role to edit; without it one is added. */
export const RoleFormDrawer = ({ ask, ...props }: Omit<Props, "role"> & { ask?(): Promise<Role> }) => (
  <RecordDrawer title="Edit Role" ask={ask} onClose={props.onClose}>
    {(role) => <RoleForm {...props} role={role} />}
  </RecordDrawer>
);
