import type { CustomerRecord } from "@/data/records";
import type { SpreadsheetRecord } from "@/kit/files/read-spreadsheet";
import { newApplication } from "../editor/applications";
import { endApplicationsOf, type Offer, offeredOf } from "../editor/offer";

export interface CustomerRow {
  name: string;
  app_id?: number;
  plan_id?: number;
}

export const NAME = "Customer Name";
export const APPLICATION = "Application";
export const PLAN = "Plan";

/** Only what can be chosen has a column. */
export function getColumns(offer: Offer): string[] {
  const applications = endApplicationsOf(offer);
  return [
    NAME,
    ...(applications.length > 1 ? [APPLICATION] : []),
    ...(applications.some(({ plans }) => plans.length > 1) ? [PLAN] : []),
  ];
}

/** There is a sample for each set of columns. */
export const getSampleUrl = (columns: readonly string[]) =>
  `/customer-add-excel/${["Customers", ...columns.slice(1)].join("-")}.xlsx`;

export const withApplication = (name: string, offer: Offer, app_id?: number): CustomerRow => ({
  name,
  app_id,
  plan_id: offeredOf(offer, app_id ?? 0)?.plans[0]?.plan_id,
});

export const newRow = (offer: Offer) => withApplication("", offer, endApplicationsOf(offer)[0]?.id);

interface Filled {
  rows: CustomerRow[];
  problem?: undefined;
}

/** What is wrong with a row, and at which of its fields that can be mended. */
interface RowProblem {
  problem: string;
  place: number;
  key: "name" | "app_id";
}

function rowOfRecord({ cells }: SpreadsheetRecord, offer: Offer, columns: string[]): CustomerRow | string {
  const [name, application_name, plan_name] = [NAME, APPLICATION, PLAN].map((title) =>
    String(cells[title] ?? "").trim(),
  );
  const offered = endApplicationsOf(offer);
  if (!name) return "Customer Name is missing";
  const hasApplication = columns.includes(APPLICATION);
  if (hasApplication && !application_name) return "Application Name is missing";
  const application = hasApplication ? offered.find((one) => one.name === application_name) : offered[0];
  if (!application) return "Invalid Application Name";
  if (!columns.includes(PLAN)) return withApplication(name, offer, application.id);
  if (!plan_name) return "Plan name is missing";
  const plan = application.plans.find((one) => one.plan_name === plan_name);
  return plan ? { name, app_id: application.id, plan_id: plan.plan_id } : "Invalid Plan name";
}

/** The rows of a sheet, or what is wrong with the first record that won't do. */
export function excelValidate(
  records: readonly SpreadsheetRecord[],
  offer: Offer,
): Filled | { problem: string } {
  const columns = getColumns(offer);
  const rows: CustomerRow[] = [];
  for (const record of records) {
    const row = rowOfRecord(record, offer, columns);
    if (typeof row === "string") return { problem: `${row} at row number ${rows.length + 1}` };
    rows.push(row);
  }
  return { rows };
}

/** The rows to send: one that still is as it began counts as empty. */
export function validateFields(all: readonly CustomerRow[], offer: Offer): Filled | RowProblem {
  const blank = newRow(offer);
  const rows: CustomerRow[] = [];
  for (const [place, row] of all.entries()) {
    const name = row.name.trim();
    if (!name && row.app_id === blank.app_id && row.plan_id === blank.plan_id) continue;
    const where = `in row number ${place + 1}`;
    if (!name) return { problem: `Please enter customer name ${where}`, place, key: "name" };
    if (row.app_id === undefined)
      return { problem: `Please select an application ${where}`, place, key: "app_id" };
    // Its application has none.
    if (row.plan_id === undefined) return { problem: `Please select a plan ${where}`, place, key: "app_id" };
    rows.push({ ...row, name });
  }
  return rows.length > 0 ? { rows } : { problem: "No rows filled !", place: 0, key: "name" };
}

/** Of a row that has passed `validateFields`. */
export function quickRecordOf({ name, app_id, plan_id }: CustomerRow, offer: Offer): CustomerRecord {
  const application = offeredOf(offer, app_id!)!;
  const { max_users, application_id, template_id, media } = newApplication(application, offer);
  const feature_list = application.preselected;
  return {
    customer_name: name,
    customer_type: [...offer.types],
    application_details: [
      { max_users, application_id, feature_list, template_id, plan_id, alert_delivery_media: media },
    ],
  };
}
