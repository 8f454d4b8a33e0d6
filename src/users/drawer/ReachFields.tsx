import type { Named, Territory } from "@/data/records";
import { branchOf, type TerritoryTreeNode } from "@/data/territories";
import { searchTree } from "@/kit/controls/options";
import type { Answer } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { AntTreeSelect } from "@/kit/filters/AntTreeSelect";
import { Field } from "@/kit/forms/Field";
import { idsOf, isAll } from "../choice";
import { IdsSelect, moreTag } from "../IdsSelect";
import { leadingKind } from "./access-changes";
import { territoryCustomers } from "./record";
import type { FieldsProps } from "./RoleFields";
import { applicationOptions, givesOutThings } from "./scope";
import { ThingsField } from "./ThingsField";

interface Props extends FieldsProps {
  things: Answer<Named[]>;
  territories: Answer<Territory[]>;
  tree?: TerritoryTreeNode;
}

const allTerritories = { value: "*", label: "All Territories" };

function TerritoryField({ draft, scope, isReadOnly, territories, tree, onChange }: Props) {
  const { isAdmin } = leadingKind(draft, scope);
  const nodes = branchOf(tree);
  const ids = tree && isAll(draft.territory_ids) ? [tree.key] : idsOf(draft.territory_ids);
  const unseen = ids.filter((id) => !nodes.some(({ key }) => key === id));
  const ticked = nodes
    .filter(({ key }) => ids.includes(key))
    .map(({ key, title }) => ({ value: key, label: title }));
  return (
    <>
      <Field label="Select Territory">
        <AntTreeSelect
          // The branches open only for the tree that the control starts with.
          key={String(isAdmin || !tree)}
          default_type
          treeCheckable
          treeCheckStrictly
          treeDefaultExpandAll
          showCheckedStrategy="SHOW_ALL"
          showSearch={searchTree}
          placeholder="Select territories"
          maxTagCount={2}
          maxTagPlaceholder={moreTag}
          disabled={isReadOnly || isAdmin || !tree}
          treeData={tree && !isAdmin ? [tree] : []}
          value={isAdmin ? [allTerritories] : ticked}
          onChange={(chosen: { value: number }[]) =>
            onChange({ ...draft, territory_ids: [...unseen, ...chosen.map(({ value }) => value)] })
          }
        />
      </Field>
      {territories.hasFailed && (
        <FailedNotice
          isLine
          message="The territories could not be loaded."
          failure={territories.failure}
          onRetry={territories.retry}
        />
      )}
    </>
  );
}

/** The applications, territories, things and customers that a user may see. */
export function ReachFields(props: Props) {
  const { draft, scope, isReadOnly, things, tree, onChange } = props;
  const { isAdmin, isAllAccess } = leadingKind(draft, scope);
  const applications = applicationOptions(scope);
  return (
    <>
      {scope.setting === "staff" && applications.length > 1 && (
        <Field label="Applications *">
          <IdsSelect
            placeholder="Select Applications"
            disabled={isReadOnly || isAllAccess}
            offered={applications}
            // The role's own application is no choice, and goes without saying.
            isSilent
            value={draft.applications}
            onChange={(ids) => onChange({ ...draft, applications: idsOf(ids) })}
          />
        </Field>
      )}
      {scope.hasTerritories && <TerritoryField {...props} />}
      {scope.setting === "application" && givesOutThings(scope.directory.plan) && (
        <ThingsField
          label="Things"
          placeholder="Select Thing"
          things={things}
          value={isAdmin ? "*" : draft.things}
          isAllLocked={isAdmin || isAllAccess}
          disabled={isReadOnly}
          onChange={(chosen) => onChange({ ...draft, things: chosen })}
        />
      )}
      {scope.hasCustomers && (
        <Field label="Customers">
          <IdsSelect
            placeholder="Select Customers"
            maxTagCount={5}
            all={isAllAccess ? "locked" : "free"}
            disabled={isReadOnly}
            offered={scope.directory.customers}
            included={isAdmin ? undefined : territoryCustomers(draft.territory_ids, tree)}
            value={draft.industries}
            onChange={(industries) => onChange({ ...draft, industries })}
          />
        </Field>
      )}
    </>
  );
}
