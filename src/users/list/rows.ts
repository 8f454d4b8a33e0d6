import {
  fullNameOf,
  isActiveIn,
  type Named,
  type RoleDetail,
  type TimeFormat,
  type UserDetail,
} from "@/data/records";
import { forSearch } from "@/data/searching";
import { formatClockTimeByPreference, formatTime } from "@/data/time";
import { isAll } from "../choice";
import type { Directory } from "../directory";
import type { AppChoice } from "../place";

export interface UserRow {
  id: number;
  /** As the platform gave it. */
  user: UserDetail;
  name: string;
  email_id: string;
  /** The first number. */
  phone: string;
  login: string;
  login_allowed: boolean;
  /** In the application that the list shows; under "all", in any. */
  isActive: boolean;
  /** Of the application that the list shows. */
  role_details: RoleDetail[];
  all_role_details: RoleDetail[];
  /** All that a search looks at, in lower case. */
  text: string;
}

function loginText(last_login: unknown, clock: Directory["clock"], time_format?: TimeFormat) {
  const at = Number(last_login);
  if (!(at > 0)) return "Invitation Sent";
  if (!clock) return formatClockTimeByPreference(time_format, at, "HH:mm, DD MMM YYYY");
  return formatTime(at, `${clock.is12Hours ? "hh:mm A" : "HH:mm"}, DD MMM YYYY`, clock.zone);
}

/** Whoever has no role in the application is not listed. */
export function filterTableData(
  { users, clock }: Pick<Directory, "users" | "clock">,
  application: AppChoice,
  time_format?: TimeFormat,
): UserRow[] {
  return users.flatMap((user) => {
    const all_role_details = user.role_details ?? [];
    const role_details = all_role_details.filter(
      ({ application_id }) => application === "all" || Number(application_id) === application,
    );
    if (role_details.length === 0) return [];
    const [name, email_id, phone] = [fullNameOf(user), user.email ?? "", user.mobile_no?.[0] ?? ""];
    return {
      id: Number(user.contact_id),
      user,
      name,
      email_id,
      phone,
      login: loginText(user.last_login, clock, time_format),
      login_allowed: all_role_details[0]?.login_allowed !== false,
      isActive: isActiveIn(user, application),
      role_details,
      all_role_details,
      text: forSearch(`${name}\n${email_id}\n${phone}`),
    };
  });
}

export function getFilteredTableData(rows: readonly UserRow[], search: string): readonly UserRow[] {
  const wanted = forSearch(search);
  // People write numbers in groups; the platform doesn't.
  const number = /^[+\d][\d ()-]*$/.test(wanted) ? wanted.replaceAll(/[^+\d]/g, "") : wanted;
  return wanted ? rows.filter(({ text }) => text.includes(wanted) || text.includes(number)) : rows;
}

/** The names of those ids that the list knows. */
export const namesOf = (ids: readonly (number | undefined)[], list: readonly Named[]) =>
  ids.flatMap((id) => list.find((entry) => entry.id === Number(id))?.name ?? []);

export const roleNamesOf = ({ role_details }: UserRow, roles: readonly Named[]) =>
  namesOf(
    role_details.map(({ role_id }) => role_id),
    roles,
  );

const SHOWN_THINGS = 4;

export function thingTagsOf({ things = [] }: UserDetail, known: readonly Named[]): string[] {
  if (things === "*" || isAll(things)) return ["All"];
  const names = namesOf(things.slice(0, SHOWN_THINGS), known);
  // Without their names, things would look like none.
  if (names.length === 0 && things.length > 0) return [`${things.length} selected`];
  const rest = things.length - SHOWN_THINGS;
  return [...names, ...(rest > 0 ? [`+ ${rest}`] : [])];
}

/** The applications that deleting a user, or changing the status, is about. */
export function applicationsToChange(row: UserRow, change: "delete" | "status", application: AppChoice) {
  if (application !== "all") return [application];
  const entries = change === "delete" ? row.role_details : (row.user.activation_status_details ?? []);
  return entries.map(({ application_id }) => application_id);
}
