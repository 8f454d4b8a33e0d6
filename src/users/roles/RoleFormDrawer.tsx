import { Component } from "react";
import type { AccessKey } from "@/data/access";
import { addRole, editUserRole } from "@/data/endpoints/users";
import type { AccessCatalogue, Role, RoleRecord } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { AntInput } from "@/kit/controls/AntInput";
import { AntTextArea } from "@/kit/controls/AntTextArea";
import { AntTree } from "@/kit/controls/AntTree";
import { Field } from "@/kit/forms/Field";
import { FormDrawer, type FormValues } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import { FormField } from "@/kit/forms/legacy/FormField";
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

const nameRules = [{ required: true, whitespace: true, message: "Please enter role name" }];

class RoleForm extends Component<Props, { access: AccessKey[] }> {
  override state = { access: listedKeys(this.props.role?.access) };

  private readonly submit = (values: FormValues) => {
    const { client_id, application_id, role, catalogue } = this.props;
    const record: RoleRecord = {
      client_id,
      application_id,
      name: String(values["name"]).trim(),
      description: values["description"] as string | undefined,
      access: isMaster(role?.access) ? "*" : this.state.access,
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
    const { access } = this.state;
    const groups = catalogue?.access_groups ?? [];
    const hasAll = isMaster(role?.access);
    return (
      <FormDrawer
        title={role ? "Edit Role" : "Add new Role"}
        submit={this.submit}
        doneText={role ? "Role updated successfully" : "Role added successfully"}
        onDone={onDone}
        onClose={onClose}
      >
        <FormField id="name" label="Role Name *" rules={nameRules} initialValue={role?.name}>
          <AntInput autoComplete="off" placeholder="Please enter role name" />
        </FormField>
        <FormField id="description" label="Description" initialValue={role?.description}>
          <AntTextArea rows={4} placeholder="Please enter role description" />
        </FormField>
        <Field
          label={<span>Access * {hasAll && <StateTag tone="information">Master Access</StateTag>}</span>}
        >
          <AntTree
            with_child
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
