import { ApplicationCode } from "@/data/access";
import type { Choice, RoleDetail } from "@/data/records";
import type { UserDraft } from "./draft";
import {
  applicationOptions,
  clientApplication,
  givesOutThings,
  kindOf,
  roleOf,
  roleOptions,
  type Scope,
} from "./scope";

/* What follows from choosing applications and roles. Each gives a new draft. */

/** Customers and territories go by the role on a partner's platform, else by the last one. */
const leadingEntry = ({ entries }: UserDraft) =>
  entries.find(({ application_id }) => application_id === ApplicationCode.iotPlatform) ?? entries.at(-1);

export const leadingKind = (draft: UserDraft, scope: Scope) => kindOf(scope, leadingEntry(draft));

/** Staff are not asked for applications where there is only one. */
export function withOnlyApplication(draft: UserDraft, scope: Scope): UserDraft {
  const options = applicationOptions(scope);
  const isOpen = scope.setting === "staff" && options.length === 1 && draft.applications.length === 0;
  return isOpen ? { ...draft, applications: [options[0].id] } : draft;
}

function customerEntry(before: RoleDetail, role_id: number, scope: Scope): RoleDetail {
  const entry = { ...before, role_id };
  if (before.role_type !== undefined) entry.role_type = roleOf(scope, role_id)?.role_type;
  const isPlatform = entry.application_id === ApplicationCode.iotPlatform;
  if (kindOf(scope, entry).isAllAccess && !isPlatform) return { ...entry, thing_ids: "*" };
  if (!kindOf(scope, before).isAdmin) return entry;
  const isChosen = isPlatform || givesOutThings(clientApplication(scope, entry.application_id)?.plan);
  return { ...entry, thing_ids: isChosen ? [] : "*" };
}

/** The lists that the form offers start anew with the leading role. For the others see `reachOf`. */
function reachAfter(draft: UserDraft, entry: RoleDetail, scope: Scope): Partial<UserDraft> {
  if (leadingEntry(draft)?.application_id !== entry.application_id) return {};
  const { isAllAccess } = kindOf(scope, entry);
  const applications = isAllAccess ? applicationOptions(scope).map(({ id }) => id) : [];
  return {
    ...(scope.setting === "staff" && { applications }),
    ...(scope.hasCustomers && { industries: isAllAccess ? "*" : [] }),
    ...(scope.hasTerritories && { territory_ids: [] }),
  };
}

/**
 * What a user reaches once the draft is saved. A list that the form doesn't offer changes only with
 * a role that gives everything, and goes by the stored roles and the final ones: one that was
 * chosen on the way leaves no trace.
 */
export function reachOf(draft: UserDraft, stored: readonly RoleDetail[], scope: Scope) {
  const givesAll = (entry: RoleDetail) => kindOf(scope, entry).isAdmin || kindOf(scope, entry).isAllAccess;
  const isStored = ({ application_id, role_id }: RoleDetail) =>
    stored.some(
      (entry) => entry.application_id === application_id && Number(entry.role_id) === Number(role_id),
    );
  const gainsAll = draft.entries.some((entry) => kindOf(scope, entry).isAllAccess && !isStored(entry));
  const losesAll = stored.some(givesAll) && !draft.entries.some(givesAll);
  const listOf = <List>(isOffered: boolean, kept: List, all: List) => {
    if (isOffered) return kept;
    if (losesAll) return [];
    return gainsAll ? all : kept;
  };
  const allApplications = scope.directory.allApplications.map(({ id }) => id);
  return {
    applications: listOf(scope.setting === "staff", draft.applications, allApplications),
    industries: listOf<Choice>(scope.hasCustomers, draft.industries, "*"),
    territory_ids: listOf<Choice>(scope.hasTerritories, draft.territory_ids, []),
  };
}

export function roleSelect(
  draft: UserDraft,
  application_id: number,
  role_id: number,
  scope: Scope,
): UserDraft {
  const before = draft.entries.find((entry) => entry.application_id === application_id);
  if (!before) return draft;
  const entry =
    scope.setting === "customer"
      ? customerEntry(before, role_id, scope)
      : { application_id, role_id, reports_to: 0 };
  const changed = {
    ...draft,
    ...reachAfter(draft, entry, scope),
    entries: draft.entries.map((other) => (other === before ? entry : other)),
    things: kindOf(scope, before).isAdmin ? [] : draft.things,
  };
  return withOnlyApplication(changed, scope);
}

/** A new application starts with its first role; the others keep theirs. */
export function applicationSelect(draft: UserDraft, ids: readonly number[], scope: Scope): UserDraft {
  const entryOf = (id: number) => draft.entries.find(({ application_id }) => application_id === id);
  const entries = ids.map((id) => entryOf(id) ?? { application_id: id, reports_to: 0 });
  return ids
    .filter((id) => !entryOf(id))
    .reduce(
      (next, id) => {
        const first = roleOptions(scope, id).find((role) => roleOf(scope, role.id));
        return first ? roleSelect(next, id, first.id, scope) : next;
      },
      { ...draft, entries },
    );
}

export const selectThings = (draft: UserDraft, application_id: number, thing_ids: Choice): UserDraft => ({
  ...draft,
  entries: draft.entries.map((entry) =>
    entry.application_id === application_id ? { ...entry, thing_ids } : entry,
  ),
});
