import { uniq } from "es-toolkit";
import { withPlus } from "@/data/contacts";
import { holdsEdits } from "@/data/edits";
import { onlyOf } from "@/data/only";
import type { Choice, UserRecord } from "@/data/records";
import { branchOf, customersIn, topmostOf, type TerritoryTreeNode } from "@/data/territories";
import { idsOf, isAll, plainChoice } from "../choice";
import type { UserRow } from "../list/rows";
import { applicationsAfter, leadingKind, reachOf, withOnlyApplication } from "./access-changes";
import type { UserDraft } from "./draft";
import { applicationOptions, givesOutThings, kindOf, type Scope } from "./scope";

/** Only customer management shows the roles of all applications. */
const storedEntries = (row: UserRow | undefined, { setting }: Scope) =>
  setting === "customer" ? row?.all_role_details : row?.role_details;

export function draftOf(row: UserRow | undefined, scope: Scope): UserDraft {
  const user = row?.user;
  const isCustomer = scope.setting === "customer";
  const options = applicationOptions(scope).map(({ id }) => id);
  const first = isCustomer ? onlyOf(options) : scope.application_id;
  const draft: UserDraft = {
    name: row?.name ?? "",
    designation: user?.designation ?? "",
    email: row?.email_id ?? "",
    phone: withPlus(row?.phone ?? ""),
    employee_id: user?.employee_id ?? "",
    tracking_id: user?.tracking_id ?? "",
    entries: storedEntries(row, scope) ?? (first ? [{ application_id: first, reports_to: 0 }] : []),
    applications: user?.applications ?? [],
    industries: plainChoice(user?.industries),
    industry_sets: plainChoice(user?.industry_sets),
    territory_ids: plainChoice(user?.territory_ids),
    things: plainChoice(user?.things),
  };
  if (isCustomer) return draft;
  // Its field is locked for this role, so nobody could fill it.
  const lacksAll =
    scope.setting === "staff" && draft.applications.length === 0 && leadingKind(draft, scope).isAllAccess;
  return lacksAll ? { ...draft, applications: options } : withOnlyApplication(draft, scope);
}

/** The form has only the first number. It travels as a text, unless the user has further ones to keep. */
function numbersOf({ phone }: UserDraft, row: UserRow | undefined): UserRecord["mobile_no"] {
  const further = row?.user.mobile_no?.slice(1).filter(Boolean) ?? [];
  return further.length === 0 ? withPlus(phone) : uniq([withPlus(phone), ...further].filter(Boolean));
}

function thingsOf(draft: UserDraft, row: UserRow | undefined, scope: Scope): UserRecord["things"] {
  if (scope.setting === "customer" && row) return null;
  const hasAll =
    draft.entries.every((entry) => kindOf(scope, entry).isAdmin) ||
    (scope.setting === "application" && !givesOutThings(scope.directory.plan));
  return hasAll ? "*" : draft.things;
}

/** A territory includes all below it, so only the topmost are sent. */
function getSubmitTerritoryIds(chosen: Choice, tree: TerritoryTreeNode | undefined): Choice {
  const ids = idsOf(chosen);
  if (isAll(chosen) || (tree && ids.includes(tree.key))) return "*";
  const seen = new Set(branchOf(tree).map(({ key }) => key));
  return [...topmostOf(tree, ids).map(({ key }) => key), ...ids.filter((id) => !seen.has(id))];
}

/** The customers that come with the chosen territories. */
export const territoryCustomers = (chosen: Choice, tree: TerritoryTreeNode | undefined) =>
  customersIn(tree, isAll(chosen) && tree ? [tree.key] : idsOf(chosen));

export function recordOf(
  shown: UserDraft,
  row: UserRow | undefined,
  scope: Scope,
  tree?: TerritoryTreeNode,
): UserRecord {
  const draft = { ...shown, ...reachOf(shown, storedEntries(row, scope) ?? [], scope) };
  const { industries, territory_ids } = draft;
  const keepsTerritories = holdsEdits<Pick<UserDraft, "territory_ids">>(
    { territory_ids: plainChoice(row?.user.territory_ids) },
    { territory_ids },
  );
  const territories = keepsTerritories ? territory_ids : getSubmitTerritoryIds(territory_ids, tree);
  const included = keepsTerritories ? [] : territoryCustomers(territory_ids, tree);
  return {
    contact_id: row?.id ?? null,
    first_name: draft.name.trim(),
    last_name: "",
    email: draft.email,
    mobile_no: numbersOf(draft, row),
    designation: draft.designation,
    application_details: draft.entries,
    applications: applicationsAfter(draft, row?.all_role_details ?? [], scope),
    industries: isAll(industries) ? "*" : idsOf(industries).filter((id) => !included.includes(id)),
    industry_sets: draft.industry_sets,
    things: thingsOf(draft, row, scope),
    territory_ids: leadingKind(draft, scope).isAdmin ? "*" : territories,
    tracking_id: draft.tracking_id,
    employee_id: draft.employee_id,
  };
}
