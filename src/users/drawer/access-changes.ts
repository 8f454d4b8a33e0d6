import { difference, union, uniq } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { onlyOf } from "@/data/only";
import type { Choice, RoleDetail } from "@/data/records";
import type { UserDraft } from "./draft";
import {
  applicationOptions,
  asksForThings,
  clientApplication,
  givesOutThings,
  kindOf,
  roleOf,
  type Scope,
} from "./scope";

/*
 * What follows from choosing applications and roles. The lists that the form shows start anew with a role: access is
 * given, and never comes back by itself. Those that it doesn't show go by the stored roles and the final ones.
 */

/** Customers and territories go by the role on a partner's platform, else by the last one. */
function leadingEntry({ entries }: UserDraft) {
  const withRole = entries.filter(({ role_id }) => role_id);
  return (
    withRole.find(({ application_id }) => application_id === ApplicationCode.iotPlatform) ?? withRole.at(-1)
  );
}

export const leadingKind = (draft: UserDraft, scope: Scope) => kindOf(scope, leadingEntry(draft));

/** Staff are not asked for applications where there is only one. */
export function withOnlyApplication(draft: UserDraft, scope: Scope): UserDraft {
  const only = onlyOf(applicationOptions(scope));
  const isOpen = scope.setting === "staff" && draft.applications.length === 0;
  return isOpen && only ? { ...draft, applications: [only.id] } : draft;
}

/** What a new leading role begins with. */
function withNewLists(draft: UserDraft, scope: Scope): UserDraft {
  const { isAllAccess } = leadingKind(draft, scope);
  const applications = isAllAccess ? applicationOptions(scope).map(({ id }) => id) : [];
  return {
    ...draft,
    ...(scope.setting === "staff" && { applications }),
    ...(scope.hasCustomers && { industries: isAllAccess ? "*" : [] }),
    ...(scope.hasTerritories && { territory_ids: [] }),
  };
}

/** Nobody has a role in a new application until one is chosen. */
export function applicationSelect(draft: UserDraft, ids: readonly number[], scope: Scope): UserDraft {
  const entries = ids.map(
    (id) =>
      draft.entries.find(({ application_id }) => application_id === id) ?? {
        application_id: id,
        reports_to: 0,
      },
  );
  const next = { ...draft, entries };
  return leadingEntry(next) === leadingEntry(draft) ? next : withNewLists(next, scope);
}

function givesAll(scope: Scope, entry: RoleDetail) {
  const { isAdmin, isAllAccess } = kindOf(scope, entry);
  return isAdmin || isAllAccess;
}

/** In customer management each application has things of its own. */
function ownThings(before: RoleDetail, entry: RoleDetail, scope: Scope): RoleDetail["thing_ids"] {
  const isPlatform = entry.application_id === ApplicationCode.iotPlatform;
  if (kindOf(scope, entry).isAllAccess && !isPlatform) return "*";
  const isNew = !before.role_id && before.thing_ids === undefined;
  if (!isNew && !givesAll(scope, before)) return before.thing_ids;
  return isPlatform || givesOutThings(clientApplication(scope, entry.application_id)?.plan) ? [] : "*";
}

function withRole(before: RoleDetail, role_id: number, scope: Scope, stored?: RoleDetail): RoleDetail {
  const { application_id, role_type } = before;
  const same = Number(stored?.role_id) === role_id ? stored : undefined;
  if (scope.setting !== "customer") return same ?? { application_id, role_id, reports_to: 0 };
  const type = role_type !== undefined && { role_type: roleOf(scope, role_id)?.role_type };
  const entry = same ?? { ...before, role_id, ...type };
  const isShown = asksForThings(scope, application_id);
  return { ...entry, thing_ids: ownThings(isShown ? before : (stored ?? before), entry, scope) };
}

export function roleSelect(
  draft: UserDraft,
  application_id: number,
  role_id: number,
  scope: Scope,
  stored: readonly RoleDetail[],
): UserDraft {
  const isMeant = (entry: RoleDetail) => entry.application_id === application_id;
  const before = draft.entries.find(isMeant);
  const entries = draft.entries.map((entry) =>
    isMeant(entry) ? withRole(entry, role_id, scope, stored.find(isMeant)) : entry,
  );
  const next = { ...draft, entries };
  if (leadingEntry(next)?.application_id !== application_id) return next;
  // A stored user keeps the chosen things under another role, unless the former one gave them all.
  const keepsThings = stored.some((entry) => entry.role_id) && !kindOf(scope, before).isAdmin;
  const things = scope.setting === "application" && !keepsThings ? [] : draft.things;
  return withOnlyApplication(withNewLists({ ...next, things }, scope), scope);
}

export const selectThings = (draft: UserDraft, application_id: number, thing_ids: Choice): UserDraft => ({
  ...draft,
  entries: draft.entries.map((entry) =>
    entry.application_id === application_id ? { ...entry, thing_ids } : entry,
  ),
});

/** The last role that gave everything has gone. */
function losesAll(stored: readonly RoleDetail[], entries: readonly RoleDetail[], scope: Scope) {
  const isAll = (entry: RoleDetail) => givesAll(scope, entry);
  return stored.some(isAll) && !entries.some(isAll);
}

/** New roles with every right. */
function gainedAll(stored: readonly RoleDetail[], entries: readonly RoleDetail[], scope: Scope) {
  const isStored = ({ application_id, role_id }: RoleDetail) =>
    stored.some(
      (entry) => entry.application_id === application_id && Number(entry.role_id) === Number(role_id),
    );
  return entries.filter((entry) => kindOf(scope, entry).isAllAccess && !isStored(entry));
}

/**
 * What a user reaches once the draft is saved. A list that the form doesn't offer changes only with
 * a role that gives everything, and goes by the stored roles and the final ones: one that was
 * chosen on the way leaves no trace.
 */
export function reachOf(draft: UserDraft, stored: readonly RoleDetail[], scope: Scope) {
  const isLost = losesAll(stored, draft.entries, scope);
  const isGained = gainedAll(stored, draft.entries, scope).length > 0;
  const listOf = (isOffered: boolean, kept: Choice, all: Choice): Choice => {
    if (isOffered) return kept;
    if (isLost) return [];
    return isGained ? all : kept;
  };
  return {
    industries: listOf(scope.hasCustomers, draft.industries, "*"),
    industry_sets: listOf(false, draft.industry_sets, draft.industry_sets),
    territory_ids: listOf(scope.hasTerritories, draft.territory_ids, []),
    things: listOf(scope.setting !== "staff", draft.things, draft.things),
  };
}

/** The applications that the roles open. One on a partner's platform opens all that the partner sells. */
const openedBy = (entries: readonly RoleDetail[], scope: Scope) =>
  uniq(
    entries.flatMap(({ application_id }) =>
      application_id === ApplicationCode.iotPlatform
        ? (clientApplication(scope, application_id)?.resold ?? [])
        : [application_id],
    ),
  );

/** Where the form doesn't ask for applications, they follow the roles: with one they come, and with it they go. */
export function applicationsAfter(
  { applications, entries }: UserDraft,
  stored: readonly RoleDetail[],
  scope: Scope,
): number[] {
  if (scope.setting === "staff") return applications;
  // An application's own page names only its role; the others stay.
  const isNamed = ({ application_id }: RoleDetail) =>
    scope.setting === "customer" || application_id === scope.application_id;
  const roles = [...entries, ...stored.filter((entry) => !isNamed(entry))];
  const isLost = losesAll(stored, roles, scope);
  const gained = gainedAll(stored, roles, scope);
  if (gained.length > 0 && scope.setting === "application")
    return scope.directory.allApplications.map(({ id }) => id);
  const [before, after] = [openedBy(stored, scope), openedBy(roles, scope)];
  const come = union(difference(after, before), openedBy(gained, scope));
  const gone = difference(isLost ? applications : before, after);
  const isChanged = come.length > 0 || gone.length > 0;
  return isChanged && applications.length === 0 ? after : union(difference(applications, gone), come);
}
