import { difference, isEqual, omit, pick, union, uniq } from "es-toolkit";
import { ApplicationCode } from "@/data/access";
import { ChoiceMemory } from "@/data/ChoiceMemory";
import { inStoredOrder } from "@/data/edits";
import { onlyOf } from "@/data/only";
import type { Choice, RoleDetail } from "@/data/records";
import type { UserDraft } from "./draft";
import { applicationOptions, clientApplication, givesOutThings, kindOf, roleOf, type Scope } from "./scope";

/* What follows from choosing applications and roles. Each gives a new draft. */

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

/** What stood in the lists under one kind of role comes back with the next role of that kind. */
export class AccessMemory {
  readonly lists = new ChoiceMemory<UserDraft & { grants: object }>(
    ["grants"],
    ["applications", "industries", "territory_ids", "things"],
  );
  readonly things = new ChoiceMemory<RoleDetail>(["application_id", "grants"], ["thing_ids"]);
  readonly entries: Map<number, RoleDetail>;

  /** `stored` is the draft that the form began with. */
  constructor(readonly stored: UserDraft) {
    this.entries = new Map(stored.entries.map((entry) => [entry.application_id, entry]));
  }
}

/** In customer management each application has things of its own. */
function thingsAfter(former: RoleDetail, entry: RoleDetail, scope: Scope, memory: AccessMemory) {
  const { application_id } = entry;
  const isPlatform = application_id === ApplicationCode.iotPlatform;
  const none = isPlatform || givesOutThings(clientApplication(scope, application_id)?.plan) ? [] : "*";
  const things = former.role_id ? former.thing_ids : (former.thing_ids ?? none);
  const chosen = givesAll(scope, former) ? none : things;
  const anew = kindOf(scope, entry).isAllAccess && !isPlatform ? "*" : chosen;
  return memory.things.recall(
    { application_id, grants: grantsOf(scope, former), thing_ids: things },
    { application_id, grants: grantsOf(scope, entry), thing_ids: anew },
  ).thing_ids;
}

function entryAfter(former: RoleDetail, role_id: number, scope: Scope, memory: AccessMemory): RoleDetail {
  const { application_id, role_type } = former;
  const stored = memory.stored.entries.find(
    (entry) => entry.application_id === application_id && Number(entry.role_id) === role_id,
  );
  if (scope.setting !== "customer") return stored ?? { application_id, role_id, reports_to: 0 };
  const type = role_type !== undefined && { role_type: roleOf(scope, role_id)?.role_type };
  const entry = stored ?? { ...former, role_id, ...type };
  return { ...entry, thing_ids: thingsAfter(former, entry, scope, memory) };
}

/**
 * The lists that the form offers go by the leading role, also when that comes or goes with its application.
 * For the others see `reachOf`.
 */
function withEntries(draft: UserDraft, entries: RoleDetail[], scope: Scope, memory: AccessMemory): UserDraft {
  const next = { ...draft, entries };
  const [before, after] = [grantsOf(scope, leadingEntry(draft)), grantsOf(scope, leadingEntry(next))];
  if (isEqual(after, before)) return next;
  const { isAllAccess } = after;
  const applications = isAllAccess ? applicationOptions(scope).map(({ id }) => id) : [];
  const anew: UserDraft = {
    ...next,
    ...(scope.setting === "staff" && { applications }),
    ...(scope.hasCustomers && { industries: isAllAccess ? "*" : [] }),
    ...(scope.hasTerritories && { territory_ids: [] }),
    ...(before.isAdmin && { things: [] }),
  };
  return omit(memory.lists.recall({ ...draft, grants: before }, { ...anew, grants: after }), ["grants"]);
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

export function roleSelect(
  draft: UserDraft,
  application_id: number,
  role_id: number,
  scope: Scope,
  memory: AccessMemory,
): UserDraft {
  const entries = draft.entries.map((entry) =>
    entry.application_id === application_id ? entryAfter(entry, role_id, scope, memory) : entry,
  );
  return withOnlyApplication(withEntries(draft, entries, scope, memory), scope);
}

/** Nobody has a role in a new application until one is chosen. One that was taken out comes back as it was. */
export function applicationSelect(
  draft: UserDraft,
  ids: readonly number[],
  scope: Scope,
  memory: AccessMemory,
): UserDraft {
  for (const entry of draft.entries) memory.entries.set(entry.application_id, entry);
  const entries = inStoredOrder(
    memory.stored.entries.map(({ application_id }) => application_id),
    ids,
  ).map((id) => memory.entries.get(id) ?? { application_id: id, reports_to: 0 });
  return withEntries(draft, entries, scope, memory);
}

export const selectThings = (draft: UserDraft, application_id: number, thing_ids: Choice): UserDraft => ({
  ...draft,
  entries: draft.entries.map((entry) =>
    entry.application_id === application_id ? { ...entry, thing_ids } : entry,
  ),
});
