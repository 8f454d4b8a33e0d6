import { ApplicationCode, viewerOf } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import {
  createScheduledReport,
  getScheduledReportsList,
  updateScheduledReport,
} from "@/data/endpoints/reports";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { getClientUsersList } from "@/data/endpoints/users";
import { listOf } from "@/data/lenient";
import type { ScheduledReport, UserDetail } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";
import { recordOf, type Draft, type ListedThing, type ScheduleSubject } from "./draft";
import { kindOf } from "./kinds";
import type { PartnerStock } from "./partner-filters";

/** What the fields of a schedule offer. */
export interface Choices {
  users: UserDetail[];
  things: ListedThing[];
  stock?: PartnerStock;
}

const ownerOf = ({ parent_client_id, client_id }: ScheduleSubject) => parent_client_id ?? client_id;

export const applicationOf = ({ parent_application_id, app_id }: ScheduleSubject) =>
  Number(parent_application_id ?? app_id);

async function loadStock(subject: ScheduleSubject): Promise<PartnerStock> {
  const { client_id } = subject;
  const application_id = applicationOf(subject);
  const hasCustomers = viewerOf({ application_id }).side !== "customer";
  const [list, clients] = await Promise.all([
    replyOf(
      hasCustomers
        ? getVendorThingsList(
            { vendor_id: client_id, application_id },
            { lite: true, without_device: false, status: "active" },
          )
        : getClientThingsList({ client_id, application_id }, { lite: true }),
    ),
    hasCustomers ? replyOf(getClientCustomersList(client_id)) : undefined,
  ]);
  return {
    things: listOf(list.things),
    categories: listOf(list.things_categories),
    customers: listOf(clients?.customers),
  };
}

async function loadThings({ all_things_list, formData }: ScheduleSubject): Promise<ListedThing[]> {
  const client_id = formData?.things_client_id;
  if (all_things_list?.length || !client_id) return listOf(all_things_list);
  const ids = { client_id, application_id: ApplicationCode.generatorMonitoring };
  return listOf((await replyOf(getClientThingsList(ids, { lite: true }))).things);
}

export async function loadChoices(subject: ScheduleSubject): Promise<Choices> {
  const { isPartnerReport } = kindOf(subject.report_type);
  const [{ user_details }, things, stock] = await Promise.all([
    replyOf(getClientUsersList({ client_id: ownerOf(subject), application_id: applicationOf(subject) })),
    isPartnerReport ? [] : loadThings(subject),
    isPartnerReport ? loadStock(subject) : undefined,
  ]);
  return { users: listOf(user_details), things, stock };
}

export async function loadSchedule(subject: ScheduleSubject, schedule_id: number): Promise<ScheduledReport> {
  const { data } = await replyOf(getScheduledReportsList(ownerOf(subject)));
  return foundAmong(data, ({ id }) => id === schedule_id, "This schedule");
}

export function sendSchedule(draft: Draft, subject: ScheduleSubject, stored?: ScheduledReport) {
  const customer_id = ownerOf(subject);
  const record = recordOf(draft, subject, stored);
  return stored
    ? replyOf(
        updateScheduledReport({ customer_id, report_id: stored.id }, record),
        "Error updating the report",
      )
    : replyOf(createScheduledReport(customer_id, record), "Error scheduling the report");
}
