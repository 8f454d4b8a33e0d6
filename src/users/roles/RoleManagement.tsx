import { Component } from "react";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { deleteRole, getRolesList } from "@/data/endpoints/users";
import type { AccessCatalogue, Role } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { outcomeOf, replyOf } from "@/data/requests/outcome";
import { isPhone } from "@/data/screen";
import { AntButton } from "@/kit/controls/AntButton";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import { AfterLostAnswer } from "@/kit/feedback/AfterLostAnswer";
import { askFirst } from "@/kit/feedback/ask-first";
import { AccessDenied, Answered } from "@/kit/feedback/Asked";
import { Asking, type Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { tellOutcome } from "@/kit/feedback/notify-user";
import type { Directory } from "../directory";
import type { AppChoice, Opened, UsersPageProps } from "../place";
import { roleRightsOf } from "../rights";
import { RoleFormDrawer } from "./RoleFormDrawer";
import { RolePanel } from "./RolePanel";

interface Props {
  page: UsersPageProps;
  client_id: number;
  application: AppChoice;
  directory: Directory;
  opened: Opened;
  open(opened: Opened): void;
  returnTo(opened: Opened): void;
  onChanged(): void;
}

interface Roles {
  roles_list?: Role[];
  access_list?: AccessCatalogue;
}

/** The roles of one application, or of all. The address lays the form of one over them. */
export class RoleManagement extends Component<Props> {
  private readonly fetchRoleList = () =>
    replyOf(getRolesList({ client_id: this.props.client_id, application_id: this.props.application }));
  private async loadRole({ id }: Role) {
    const { roles_list } = await this.fetchRoleList();
    return foundAmong(roles_list, (role) => role.id === id, "This role");
  }

  private readonly showRoles = () => this.props.returnTo({ section: "roles", action: "list" });

  private rightsOn(role?: Role) {
    const { page, client_id, application } = this.props;
    return roleRightsOf(page, client_id, application, role);
  }

  private showDeleteConfirm(role: Role, reload: () => void) {
    const { client_id, application } = this.props;
    const onOk = async () => {
      const outcome = await outcomeOf(
        deleteRole({ client_id, application_id: application, role_id: role.id }),
      );
      if (tellOutcome(outcome, `Role deleted Successfully: ${role.name}`)) reload();
    };
    askFirst({ title: "Do you want to delete ?", about: role.name, isDangerous: true, onOk });
  }

  private tagOf({ id, is_deletable }: Role) {
    const { application, directory } = this.props;
    if (application !== "all" || !is_deletable) return undefined;
    return directory.applications.filter(({ roles }) => roles?.some((role) => role.id === id)).at(-1)?.name;
  }

  private form({ roles_list = [], access_list }: Roles, reload: () => void) {
    const { opened, client_id, application } = this.props;
    if (opened.action === "list") return null;
    const role = "id" in opened ? roles_list.find(({ id }) => id === opened.id) : undefined;
    if ("id" in opened && !role) return <FailedNotice isLine message="This role could not be found." />;
    if (application === "all" || !this.rightsOn(role)[role ? "edit" : "add"]) return <AccessDenied />;
    return (
      <RoleFormDrawer
        key={role?.id}
        ask={role && (() => this.loadRole(role))}
        client_id={client_id}
        application_id={application}
        catalogue={access_list}
        onDone={reload}
        onClose={this.showRoles}
      />
    );
  }

  private panels({ roles_list = [], access_list }: Roles, reload: () => void) {
    const { plan } = this.props.directory;
    const shown = roles_list.filter(
      ({ role_type = 0 }) => !plan || plan.pre_defined_role_type_ids?.includes(role_type),
    );
    if (shown.length === 0) {
      return (
        <NoDataComponent
          text={roles_list.length === 0 ? "No roles found!" : "Your plan includes no roles."}
        />
      );
    }
    return (
      <ul className="role-panels">
        {shown.map((role) => (
          <RolePanel
            key={role.id}
            role={role}
            groups={access_list?.access_groups ?? []}
            tag={this.tagOf(role)}
            may={this.rightsOn(role)}
            onEdit={() => this.props.open({ section: "roles", action: "edit", id: role.id })}
            onDelete={() => this.showDeleteConfirm(role, reload)}
          />
        ))}
      </ul>
    );
  }

  private drawer(answer: Answer<Roles>) {
    const { open, returnTo, onChanged } = this.props;
    const reload = () => {
      answer.retry();
      onChanged();
    };
    const addNewRole = answer.hasCome && this.rightsOn().add && (
      <AntButton
        type="primary"
        icon={<PlusOutlined aria-hidden />}
        onClick={() => open({ section: "roles", action: "add" })}
      >
        New Role
      </AntButton>
    );
    return (
      <AntDrawer
        visible
        className="role-list"
        title="Roles"
        width={isPhone() ? "100%" : Math.min(589, window.innerWidth)}
        push={false}
        maskClosable={false}
        extra={addNewRole}
        onClose={() => returnTo({ section: "users", action: "list" })}
      >
        {answer.hasFailed && answer.failure?.kind === "refused" ? (
          <AccessDenied message={answer.failure.message} />
        ) : (
          <Answered answer={answer}>
            {(roles) => (
              <>
                <AfterLostAnswer load={reload} />
                {this.form(roles, reload)}
                {this.panels(roles, reload)}
              </>
            )}
          </Answered>
        )}
      </AntDrawer>
    );
  }

  override render() {
    return (
      <Asking<Roles> question={this.props.application} ask={this.fetchRoleList}>
        {(answer) => this.drawer(answer)}
      </Asking>
    );
  }
}
