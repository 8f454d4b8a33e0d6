import { Component, createRef } from "react";
import { RoleType } from "@/data/access";
import type { ContactKind } from "@/data/contacts";
import { addClientUser, editUserDetails } from "@/data/endpoints/users";
import type { Named, Territory } from "@/data/records";
import { remember } from "@/data/remember";
import { convertTerritoryDataToTreeData, fallbackTerritories } from "@/data/territories";
import { AntInput } from "@/kit/controls/AntInput";
import { AccessDenied } from "@/kit/feedback/Asked";
import type { Answer } from "@/kit/feedback/Asking";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Job } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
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
  things: Answer<Named[]>;
  territories: Answer<Territory[]>;
  onChanged(): void;
  onClose(): void;
}

interface FormProps extends Props {
  edited: Edited<UserRow, UserDraft>;
}

interface State {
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

class UserForm extends Component<FormProps, State> {
  private readonly isOwn = this.props.edited.stored?.id === this.props.scope.user_id;
  private readonly fields = createRef<HTMLDivElement>();
  private readonly treeOf = remember(treeOf);
  override state: State = {
    saved: { email: this.props.edited.first.email, mobile: this.props.edited.first.phone },
    isChecked: false,
  };

  private tree() {
    return this.treeOf(this.props.territories.data, this.props.scope.isAdmin);
  }

  private isPending(kind: ContactKind) {
    const { draft } = this.props.edited;
    return this.isOwn && awaitsCode(kind, draft[fieldOf[kind]], this.state.saved[kind]);
  }

  private readonly showFirstError = () =>
    this.fields.current?.querySelector(".ant-form-item-has-error")?.scrollIntoView({ block: "center" });

  private readonly send = (draft: UserDraft, row?: UserRow) => {
    const { scope } = this.props;
    const record = recordOf(draft, row, scope, this.tree());
    return row
      ? editUserDetails({ client_id: scope.client_id, user_id: row.id }, record)
      : addClientUser(scope.client_id, record);
  };

  private readonly submitUserForm: Job = async (endIfLeft) => {
    const { scope, edited } = this.props;
    this.setState({ isChecked: true, refusal: undefined }, this.showFirstError);
    if (hasFieldError(edited.draft)) return undefined;
    const objection = objectionTo(edited.draft, scope, {
      email: this.isPending("email"),
      mobile: this.isPending("mobile"),
    });
    if (objection) return void notifyUser("error", objection);
    const outcome = await edited.save(this.send, endIfLeft);
    if (outcome.kind !== "refused") return outcome;
    this.setState({ refusal: outcome.message }, () => this.fields.current?.scrollIntoView());
    return undefined;
  };

  private contact(kind: ContactKind) {
    const { draft, change } = this.props.edited;
    const { saved, isChecked } = this.state;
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
        onChange={(value) => change({ [fieldOf[kind]]: value })}
      />
    );
  }

  private text(key: "name" | "designation", label: string, placeholder: string) {
    const { draft, change } = this.props.edited;
    const isMissing = this.state.isChecked && key === "name" && !draft.name.trim();
    return (
      <Field label={label} error={isMissing && placeholder}>
        <AntInput
          autoComplete="off"
          placeholder={placeholder}
          value={draft[key]}
          onChange={(event) => change({ [key]: event.target.value })}
        />
      </Field>
    );
  }

  override render() {
    const { scope, things, territories, onChanged, onClose, edited } = this.props;
    const { stored: row, first, draft, change } = edited;
    const { isChecked, refusal } = this.state;
    const ownType = first.entries.find((entry) => entry.application_id === scope.application_id)?.role_type;
    const isReadOnly = this.isOwn && ownType !== undefined && ownType !== RoleType.administrator;
    const access = {
      draft,
      stored: first.entries,
      scope,
      isReadOnly,
      isChecked,
      onChange: change,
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
export const AddEditUserDrawer = ({ ask, ...props }: Props & { ask?(): Promise<UserRow> }) => (
  <RecordDrawer
    title="Edit User"
    width={WIDTH}
    ask={ask}
    draftOf={(row) => draftOf(row, props.scope)}
    onClose={props.onClose}
  >
    {(edited) => <UserForm {...props} edited={edited} />}
  </RecordDrawer>
);
