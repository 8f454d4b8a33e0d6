import { difference, isEmptyObject, isEqual, omit, pick, union, uniq } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { inStoredOrder } from "@/data/edits";
import { onlyOf } from "@/data/only";
import type { Choice, RoleDetail } from "@/data/records";
import { offeredLists, type UserDraft } from "./draft";
import { applicationOptions, clientApplication, givesOutThings, kindOf, roleOf, type Scope } from "./scope";

/*
 * What follows from choosing applications and roles. Each gives a new draft. `stored` is the draft that
 * the form began with: what was only tried leaves no trace.
 */

/** Customers and territories go by the role on a partner's platform, else by the last one. */
const leadingEntry = ({ entries }: UserDraft) =>
  entries.find(({ application_id }) => application_id === ApplicationCode.iotPlatform) ?? entries.at(-1);

export const leadingKind = (draft: UserDraft, scope: Scope) => kindOf(scope, leadingEntry(draft));

/** Staff are not asked for applications where there is only one. */
export function withOnlyApplication(draft: UserDraft, scope: Scope): UserDraft {
  const only = onlyOf(applicationOptions(scope));
  const isOpen = scope.setting === "staff" && draft.applications.length === 0;
  return isOpen && only ? { ...draft, applications: [only.id] } : draft;
}

/** What a role gives without being asked. */
const grantsOf = (scope: Scope, entry: RoleDetail | undefined) =>
  pick(kindOf(scope, entry), ["isAdmin", "isAllAccess"]);

const givesAll = (scope: Scope, entry: RoleDetail) => Object.values(grantsOf(scope, entry)).some(Boolean);

const hasRole = (entry: RoleDetail | undefined, role_id: number) => Number(entry?.role_id) === role_id;

function customerEntry(before: RoleDetail, role_id: number, scope: Scope, stored?: RoleDetail): RoleDetail {
  const wasAll = givesAll(scope, before);
  if (stored && hasRole(stored, role_id)) {
    return wasAll || givesAll(scope, stored) ? stored : { ...stored, thing_ids: before.thing_ids };
  }
  const entry = { ...before, role_id };
  if (before.role_type !== undefined) entry.role_type = roleOf(scope, role_id)?.role_type;
  const isPlatform = entry.application_id === ApplicationCode.iotPlatform;
  if (kindOf(scope, entry).isAllAccess && !isPlatform) return { ...entry, thing_ids: "*" };
  const isNew = !before.role_id && before.thing_ids === undefined;
  if (!isNew && !wasAll) return entry;
  if (stored?.role_id && !givesAll(scope, stored)) return { ...entry, thing_ids: stored.thing_ids };
  const isChosen = isPlatform || givesOutThings(clientApplication(scope, entry.application_id)?.plan);
  return { ...entry, thing_ids: isChosen ? [] : "*" };
}

/**
 * The lists that the form offers start anew when the leading role begins to give everything, also when it comes with
 * its application, and are as before once it ceases to. For the others see `reachOf`.
 */
function withEntries(draft: UserDraft, entries: RoleDetail[], scope: Scope, stored: UserDraft): UserDraft {
  const next = { ...omit(draft, ["chosen"]), entries };
  const leadingGrants = (one: UserDraft) => grantsOf(scope, leadingEntry(one));
  const [before, after] = [leadingGrants(draft), leadingGrants(next)];
  if (isEqual(after, before)) return { ...draft, entries };
  const [gaveAll, givesAllNow] = [before, after].map((grants) => Object.values(grants).some(Boolean));
  if (!givesAllNow && draft.chosen) return { ...next, ...draft.chosen };
  const chosen = gaveAll ? draft.chosen : pick(draft, offeredLists);
  const kept = givesAllNow && chosen && { chosen };
  if (leadingEntry(stored)?.role_id && isEqual(after, leadingGrants(stored)))
    return { ...next, ...kept, ...pick(stored, offeredLists) };
  const { isAllAccess } = after;
  const applications = isAllAccess ? applicationOptions(scope).map(({ id }) => id) : [];
  return {
    ...next,
    ...kept,
    ...(scope.setting === "staff" && { applications }),
    ...(scope.hasCustomers && { industries: isAllAccess ? "*" : [] }),
    ...(scope.hasTerritories && { territory_ids: [] }),
    ...(before.isAdmin && { things: [] }),
  };
}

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

/** What was chosen of an application's things comes back when its role ceases to give all of them. */
function withOwnThings(draft: UserDraft, before: RoleDetail, entry: RoleDetail, scope: Scope) {
  const { application_id: id } = entry;
  const { [id]: kept, ...others } = draft.chosenThings ?? {};
  const things = givesAll(scope, before) ? kept : before.thing_ids;
  if (givesAll(scope, entry)) return { entry, chosenThings: { ...others, [id]: things } };
  const isBack = givesAll(scope, before) && kept !== undefined;
  return {
    entry: isBack ? { ...entry, thing_ids: kept } : entry,
    chosenThings: isEmptyObject(others) ? undefined : others,
  };
}

export function roleSelect(
  draft: UserDraft,
  application_id: number,
  role_id: number,
  scope: Scope,
  stored: UserDraft,
): UserDraft {
  const [before, former] = [draft, stored].map(({ entries }) =>
    entries.find((entry) => entry.application_id === application_id),
  );
  if (!before) return draft;
  const plain = former && hasRole(former, role_id) ? former : { application_id, role_id, reports_to: 0 };
  const { entry, chosenThings } =
    scope.setting === "customer"
      ? withOwnThings(draft, before, customerEntry(before, role_id, scope, former), scope)
      : { entry: plain };
  const entries = draft.entries.map((other) => (other === before ? entry : other));
  return withOnlyApplication(withEntries({ ...draft, chosenThings }, entries, scope, stored), scope);
}

/** Nobody has a role in a new application until one is chosen; the others keep theirs, or get it back. */
export function applicationSelect(
  draft: UserDraft,
  ids: readonly number[],
  scope: Scope,
  stored: UserDraft,
): UserDraft {
  const known = [...draft.entries, ...stored.entries];
  const entries = inStoredOrder(
    stored.entries.map(({ application_id }) => application_id),
    ids,
  ).map(
    (id) =>
      known.find(({ application_id }) => application_id === id) ?? { application_id: id, reports_to: 0 },
  );
  return withEntries({ ...draft, chosenThings: undefined }, entries, scope, stored);
}

export const selectThings = (draft: UserDraft, application_id: number, thing_ids: Choice): UserDraft => ({
  ...draft,
  entries: draft.entries.map((entry) =>
    entry.application_id === application_id ? { ...entry, thing_ids } : entry,
  ),
});
