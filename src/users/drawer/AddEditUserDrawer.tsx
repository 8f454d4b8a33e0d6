import { Component, createRef } from "react";
import { RoleType } from "@/data/access";
import type { ContactKind } from "@/data/contacts";
import { addClientUser, editUserDetails } from "@/data/endpoints/users";
import type { Named, Territory } from "@/data/records";
import { remember } from "@/data/remember";
import { outcomeOf } from "@/data/requests/outcome";
import { convertTerritoryDataToTreeData, fallbackTerritories } from "@/data/territories";
import { AntInput } from "@/kit/controls/AntInput";
import { AccessDenied } from "@/kit/feedback/Asked";
import type { Answer } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import { Field } from "@/kit/forms/Field";
import { FormDrawer } from "@/kit/forms/FormDrawer";
import { RecordDrawer } from "@/kit/forms/RecordDrawer";
import type { UserRow } from "../list/rows";
import { hasFieldError, hasWrongEmail, objectionTo } from "./checks";
import { awaitsCode, ContactInput } from "./ContactInput";
import type { UserDraft } from "./draft";
import { draftOf, recordOf } from "./record";
import { ReachFields } from "./ReachFields";
import { RoleFields } from "./RoleFields";
import type { Scope } from "./scope";

interface Props {
  scope: Scope;
  /** Absent for a new user. */
  row?: UserRow;
  things: Answer<Named[]>;
  territories: Answer<Territory[]>;
  onChanged(): void;
  onClose(): void;
}

interface State {
  draft: UserDraft;
  /** The address and the number that the platform has. */
  saved: Record<ContactKind, string>;
  isChecked: boolean;
  /** Why the last save was refused. */
  refusal?: string;
}

const WIDTH = 589;
const fieldOf = { email: "email", mobile: "phone" } as const;

const treeOf = (territories: Territory[] | undefined, isAdmin: boolean) =>
  territories &&
  convertTerritoryDataToTreeData(
    territories.length > 0 ? territories : fallbackTerritories("All Territories"),
    {
      isRootDisabled: !isAdmin,
    },
  );

class UserForm extends Component<Props, State> {
  private readonly first = draftOf(this.props.row, this.props.scope);
  private readonly isOwn = this.props.row?.id === this.props.scope.user_id;
  private readonly fields = createRef<HTMLDivElement>();
  private readonly treeOf = remember(treeOf);
  override state: State = {
    draft: this.first,
    saved: { email: this.first.email, mobile: this.first.phone },
    isChecked: false,
  };

  private tree() {
    return this.treeOf(this.props.territories.data, this.props.scope.isAdmin);
  }

  private change(changes: Partial<UserDraft>) {
    this.setState(({ draft }) => ({ draft: { ...draft, ...changes } }));
  }

  private isPending(kind: ContactKind) {
    const { draft, saved } = this.state;
    return this.isOwn && awaitsCode(kind, draft[fieldOf[kind]], saved[kind]);
  }

  private readonly showFirstError = () =>
    this.fields.current?.querySelector(".ant-form-item-has-error")?.scrollIntoView({ block: "center" });

  private readonly submitUserForm = async () => {
    const { scope, row } = this.props;
    const { draft } = this.state;
    this.setState({ isChecked: true, refusal: undefined }, this.showFirstError);
    if (hasFieldError(draft)) return undefined;
    const objection = objectionTo(draft, scope, {
      email: this.isPending("email"),
      mobile: this.isPending("mobile"),
    });
    if (objection) return void notifyUser("error", objection);
    const record = recordOf(draft, row, scope, this.tree());
    const outcome = await outcomeOf(
      row
        ? editUserDetails({ client_id: scope.client_id, user_id: row.id }, record)
        : addClientUser(scope.client_id, record),
    );
    if (outcome.kind !== "refused") return outcome;
    this.setState({ refusal: outcome.message }, () => this.fields.current?.scrollIntoView());
    return undefined;
  };

  private contact(kind: ContactKind) {
    const { draft, saved, isChecked } = this.state;
    const onVerified = (value: string) => {
      this.setState((state) => ({ saved: { ...state.saved, [kind]: value } }));
      this.props.onChanged();
    };
    return (
      <ContactInput
        kind={kind}
        client_id={this.props.scope.client_id}
        value={draft[fieldOf[kind]]}
        error={(isChecked || draft.email !== saved.email) && hasWrongEmail(draft) && "Enter a valid email id"}
        own={this.isOwn ? { saved: saved[kind], onVerified } : undefined}
        onChange={(value) => this.change({ [fieldOf[kind]]: value })}
      />
    );
  }

  private text(key: "name" | "designation", label: string, placeholder: string) {
    const { draft, isChecked } = this.state;
    const isMissing = isChecked && key === "name" && !draft.name.trim();
    return (
      <Field label={label} error={isMissing && placeholder}>
        <AntInput
          autoComplete="off"
          placeholder={placeholder}
          value={draft[key]}
          onChange={(event) => this.change({ [key]: event.target.value })}
        />
      </Field>
    );
  }

  override render() {
    const { scope, row, things, territories, onChanged, onClose } = this.props;
    const { draft, isChecked, refusal } = this.state;
    const ownType = this.first.entries.find(
      (entry) => entry.application_id === scope.application_id,
    )?.role_type;
    const isReadOnly = this.isOwn && ownType !== undefined && ownType !== RoleType.administrator;
    const access = {
      draft,
      stored: this.first,
      scope,
      isReadOnly,
      isChecked,
      onChange: (next: UserDraft) => this.change(next),
    };
    return (
      <FormDrawer
        title={row ? "Edit User" : "Add New User"}
        width={WIDTH}
        submit={this.submitUserForm}
        doneText={row ? "User details updated successfully" : "User added successfully"}
        onDone={onChanged}
        onClose={onClose}
      >
        <div ref={this.fields} className="user-form">
          {refusal !== undefined && <AccessDenied message={refusal} />}
          {this.text("name", "Full Name *", "Please enter full name")}
          {this.text("designation", "Designation", "Please enter designation")}
          {this.contact("email")}
          {this.contact("mobile")}
          <RoleFields {...access} />
          <ReachFields {...access} things={things} territories={territories} tree={this.tree()} />
        </div>
      </FormDrawer>
    );
  }
}

/** `ask` gives the user to edit; without it one is added. */
export const AddEditUserDrawer = ({ ask, ...props }: Omit<Props, "row"> & { ask?(): Promise<UserRow> }) => (
  <RecordDrawer title="Edit User" width={WIDTH} ask={ask} onClose={props.onClose}>
    {(row) => <UserForm {...props} row={row} />}
  </RecordDrawer>
);
