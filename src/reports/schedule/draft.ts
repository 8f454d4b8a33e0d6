import { difference } from "es-toolkit";
import type { PageProps } from "@/data/access";
import { backToStored } from "@/data/back-to-stored";
import { listOf } from "@/data/lenient";
import type { HubProps } from "@/data/page-paths";
import type { ScheduledReport, ScheduledReportSettings, Thing, UserDetail } from "@/data/records";
import { type TimeRange, toIsoTime } from "@/data/time";
import { durationOfPeriod } from "./durations";
import { givenThingsOf } from "./given-things";
import { frequencyOptions, ScheduleFrequency } from "./frequencies";
import { kindOf, type AttachmentFormat } from "./kinds";
import { dataOf } from "./saved";

export type ListedThing = Pick<Thing, "id" | "name">;

/** What is to be scheduled, as the page that opens the drawer knows it. */
export interface ScheduleSubject {
  /** The platform makes the report that this names. */
  report_type: string;
  /** Whose things; also whose schedule, unless a partner works in this customer's reports. */
  client_id: number;
  app_id: number;
  parent_client_id?: number;
  parent_application_id?: number;
  /** Of the signed-in user, whosever reports are on screen: the times of a schedule are on this clock. */
  zone?: string;
  /** That of the page preselects the duration. */
  period?: TimeRange;
  selected_things?: number[];
  all_things_list?: ListedThing[];
  /** The filters of the partner's report. */
  selected_category?: number;
  selected_partner?: number;
  selected_customer?: number;
  /** The schedule to edit, as its list has it. */
  formData?: ScheduledReport;
}

/** Whose things, whose schedule and whose clock, on a report page. */
export const ownersOf = (page: PageProps & HubProps) => ({
  client_id: page.client_id,
  app_id: page.application_id,
  parent_client_id: page.parent_client_id,
  parent_application_id: page.parent_application_id,
  zone: page.parent_timezone ?? page.user_preferences.timezone,
});

export interface Draft {
  name?: string;
  things: number[];
  thing_category?: number;
  partner_id?: number;
  customer_id?: number;
  user_ids: number[];
  start?: number;
  frequency?: string;
  duration: string;
  format: AttachmentFormat;
}

/** A frequency that the start doesn't offer has to be chosen anew. */
function withOfferedFrequency(draft: Draft, { report_type, zone }: ScheduleSubject): Draft {
  const options = frequencyOptions(kindOf(report_type).canBeHourly, draft.start, zone);
  return options.some(({ value }) => value === draft.frequency) ? draft : { ...draft, frequency: undefined };
}

/** `stored` is what the form of a saved schedule began with. */
export function withStart(draft: Draft, start: number | undefined, subject: ScheduleSubject, stored?: Draft) {
  const next = withOfferedFrequency({ ...draft, start }, subject);
  // One that was chosen meanwhile stays.
  const isCleared = next.frequency === undefined;
  return stored && isCleared ? backToStored(next, stored, ["start"], ["frequency"]) : next;
}

/** Where the drawer shows no things, all are meant. */
function thingsOf({ report_type, selected_things, all_things_list }: ScheduleSubject) {
  const { asksThings, isPartnerReport } = kindOf(report_type);
  return asksThings || isPartnerReport ? selected_things : all_things_list?.map(({ id }) => id);
}

export function draftOf(subject: ScheduleSubject, saved?: ScheduledReport): Draft {
  const { report_type, period } = subject;
  const { formats, isPartnerReport } = kindOf(report_type);
  const data = saved ? dataOf(saved) : {};
  const draft: Draft = {
    name: saved?.name ?? undefined,
    things: listOf(data.things ?? thingsOf(subject)),
    user_ids: listOf(data.user_ids),
    start: saved && Number(saved.start_date),
    frequency: String(saved?.frequency ?? ScheduleFrequency.monthly),
    duration: data.duration ?? durationOfPeriod(period, isPartnerReport),
    format: formats.find((format) => format === data.format) ?? formats[0]!,
    ...(isPartnerReport && {
      thing_category: subject.selected_category ?? data.thing_category,
      partner_id: subject.selected_partner ?? data.partner_id,
      customer_id: subject.selected_customer ?? data.customer_id,
    }),
  };
  return withOfferedFrequency(draft, subject);
}

/** For a field that has to name whatever was chosen once, also a user or thing that is gone since. */
export const withUnknown = (
  options: { value: number; label?: string }[],
  chosen: number[],
  label: string,
) => [
  ...options,
  ...difference(
    chosen,
    options.map(({ value }) => value),
  ).map((value) => ({ value, label })),
];

export type Gaps = Partial<Record<"things" | "user_ids" | "start" | "frequency", string>>;

/** What has yet to be filled in. */
export const gapsOf = (draft: Draft, report_type: string): Gaps => ({
  ...(kindOf(report_type).asksThings && draft.things.length === 0 && { things: "Please enter thing" }),
  ...(draft.user_ids.length === 0 && { user_ids: "Please enter user" }),
  ...(draft.start === undefined && { start: "Please enter date & time" }),
  ...(draft.frequency === undefined && { frequency: "Please enter scheduling frequency" }),
});

/**
 * Why the chosen users can't be sent this report. Those who get a saved one are not judged until somebody chooses
 * users anew, or more things for them.
 */
export function objectionTo(
  { user_ids, things }: Draft,
  first: Draft,
  users: UserDetail[],
): string | undefined {
  if (user_ids === first.user_ids && difference(things, first.things).length === 0) return undefined;
  const chosen = users.filter(({ contact_id }) => user_ids.includes(contact_id));
  if (chosen.some(({ email }) => !email)) return "User(s) selected has no email id";
  const lacksThing = (user: UserDetail) => {
    const given = givenThingsOf(user);
    return given !== undefined && things.some((id) => !given.has(Number(id)));
  };
  return chosen.some(lacksThing)
    ? "User(s) selected does not have access to all the selected things"
    : undefined;
}

/** Of a draft without gaps. What the drawer doesn't show goes back as it came. */
export function recordOf(
  draft: Draft,
  { report_type, client_id }: ScheduleSubject,
  saved?: ScheduledReport,
): ScheduledReportSettings {
  const { name, start, frequency, ...data } = draft;
  return {
    id: saved?.id,
    name,
    report_type,
    frequency: frequency!,
    date: toIsoTime(start!),
    start_date: start!,
    things_client_id: saved?.things_client_id ?? client_id,
    additional_data: { recipients: [], ...(saved && dataOf(saved)), ...data },
  };
}
