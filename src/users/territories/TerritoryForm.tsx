import { Component } from "react";
import { createTerritory, deleteTerritory, editTerritory } from "@/data/endpoints/users";
import type { Named, Territory, TerritoryRecord } from "@/data/records";
import { outcomeOf } from "@/data/requests/outcome";
import { convertTerritoryDataToTreeData, topNodeIdOf, type TerritoryTreeNode } from "@/data/territories";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AntButton } from "@/kit/controls/AntButton";
import { AntInput } from "@/kit/controls/AntInput";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { searchTree } from "@/kit/controls/options";
import { TreeSelect } from "@/kit/controls/TreeSelect";
import type { Answer } from "@/kit/feedback/Asking";
import { againIfRefused, askFirst } from "@/kit/feedback/ask-first";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { HeldFields } from "@/kit/feedback/HeldFields";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { Sender } from "@/kit/feedback/Sending";
import type { Edited } from "@/kit/forms/Editing";
import { Field } from "@/kit/forms/Field";
import { idsOf } from "../choice";
import { IdsSelect } from "../IdsSelect";
import { parentChoices } from "./choices";
import { TerritoryCustomers } from "./TerritoryCustomers";

/** Its parent is the stored one until another is chosen, also where the tree can't show that one. */
export type TerritoryDraft = Required<TerritoryRecord>;

interface Props {
  client_id: number;
  territories: readonly Territory[];
  /** Absent for a new territory. */
  node?: TerritoryTreeNode;
  users: Answer<Named[]>;
  edited: Edited<Territory, TerritoryDraft>;
  sender: Sender;
  onDone(): void;
  onClose(): void;
}

type Action = "create" | "edit" | "delete";

export const draftOf = (territories: readonly Territory[], stored?: Territory): TerritoryDraft => ({
  name: stored?.name ?? "",
  parent_id: stored?.parent_id ?? topNodeIdOf(territories) ?? 0,
  user_ids: stored?.user_ids ?? [],
  customer_ids: stored?.customer_ids ?? [],
});

const doneTexts = {
  create: "Territory created successfully",
  edit: "Territory updated successfully",
  delete: "Territory deleted successfully",
};

export class TerritoryForm extends Component<Props> {
  private validateTerritory() {
    const { name, parent_id } = this.props.edited.draft;
    const isWhole = Boolean(name.trim() && parent_id);
    if (!isWhole) notifyUser("error", "Please fill all mandatory fields");
    return isWhole;
  }

  private readonly request = (draft: TerritoryDraft, stored?: Territory) => {
    const { client_id } = this.props;
    const record = { ...draft, name: draft.name.trim() };
    return stored
      ? editTerritory({ client_id, territory_id: stored.id }, record)
      : createTerritory(client_id, record);
  };

  private async send(action: Action) {
    const { client_id, node, sender, edited, onDone } = this.props;
    const name = action === "delete" ? node!.title : edited.draft.name.trim();
    const ends = { doneText: `${doneTexts[action]}: ${name}`, onDone };
    // After a refusal the question is asked again.
    let next: unknown;
    await sender.send(async (endIfLeft) => {
      const outcome =
        action === "delete"
          ? await outcomeOf(deleteTerritory({ client_id, territory_id: node!.key }))
          : await edited.save(this.request, endIfLeft);
      next = againIfRefused(outcome);
      return outcome;
    }, ends);
    return next;
  }

  private askToDelete({ title }: TerritoryTreeNode) {
    askFirst({
      title: "Confirmation",
      about: title,
      content: `Are you sure to delete ${title} territory ?`,
      okText: "Yes",
      cancelText: "Close",
      isDangerous: true,
      onOk: () => this.send("delete"),
    });
  }

  private askToSave({ title }: TerritoryTreeNode) {
    askFirst({
      title: "Confirmation",
      about: title,
      content: "Are you sure you want to apply the changes? Press yes to confirm !",
      okText: "Yes",
      cancelText: "Close",
      onOk: () => this.send("edit"),
    });
  }

  private buttons() {
    const { node, territories } = this.props;
    if (!node) {
      return (
        <AntButton
          type="primary"
          loading={this.props.sender.isBusy}
          onClick={() => this.validateTerritory() && this.send("create")}
        >
          Create
        </AntButton>
      );
    }
    const hasChildren = territories.some(({ parent_id }) => parent_id === node.key);
    return (
      <>
        <AntTooltip
          title={hasChildren ? "Remove all sub territories to delete it !" : "Delete the territory !"}
        >
          <AntButton danger disabled={hasChildren} onClick={() => this.askToDelete(node)}>
            Delete
          </AntButton>
        </AntTooltip>
        <AntButton type="primary" onClick={() => this.validateTerritory() && this.askToSave(node)}>
          Apply Changes
        </AntButton>
      </>
    );
  }

  override render() {
    const { client_id, territories, node, users, onClose } = this.props;
    const { draft, change } = this.props.edited;
    const title = node ? "Edit Territory" : "Add new territory";
    const tree = convertTerritoryDataToTreeData(parentChoices(territories, node), { isRootDisabled: false });
    const isParentKept = node && draft.parent_id === node.territory.parent_id;
    return (
      <section className="klvr-card territory-form" aria-label={title}>
        <header>
          <h2>{title}</h2>
          <CloseButton label="Close the form" onClick={onClose} />
        </header>
        <HeldFields isHeld={this.props.sender.isHeld}>
          <Field label="Name of the territory *">
            <AntInput
              placeholder="Enter the territory name"
              value={draft.name}
              onChange={(event) => change({ name: event.target.value })}
            />
          </Field>
          <Field label="Parent territory *">
            {/* Territories in different branches may have one name. */}
            <TreeSelect
              placeholder="Select a territory"
              showSearch={searchTree}
              treeDefaultExpandAll
              treeData={tree && [tree]}
              value={isParentKept ? node.parent_id : draft.parent_id}
              onChange={(parent_id: number) => change({ parent_id })}
            />
          </Field>
          <Field label="Add user">
            <IdsSelect
              chosenFirst
              placeholder="Select user(s)"
              maxTagCount={1}
              disabled={!users.hasCome}
              offered={users.data ?? []}
              value={draft.user_ids}
              onChange={(ids) => change({ user_ids: idsOf(ids) })}
            />
          </Field>
        </HeldFields>
        {users.hasFailed && (
          <FailedNotice
            isLine
            message="The users could not be loaded."
            failure={users.failure}
            onRetry={users.retry}
          />
        )}
        {node && <TerritoryCustomers client_id={client_id} territory={node.territory} />}
        <footer>{this.buttons()}</footer>
      </section>
    );
  }
}
