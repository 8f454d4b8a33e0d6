import { chunk, omit, pick, sumBy, uniqBy } from "es-toolkit";
import { claimSave } from "@/data/claim-save";
import {
  addSubscriptionDevices,
  editSubscription,
  editSubscriptionTemplate,
  getSubscriptionDetails,
  getSubscriptionsList,
  getSubscriptionTemplates,
} from "@/data/endpoints/subscriptions";
import { listOf, numberOf } from "@/data/lenient";
import type { Subscription } from "@/data/records";
import { foundAmong } from "@/data/requests/found";
import { replyOf } from "@/data/requests/outcome";
import { RequestFailure } from "@/data/requests/RequestFailure";
import { readToSave } from "@/data/save-over";
import type { QueryValues } from "@/data/requests/send";
import { endOf, pickedDay, startOf, type TimeRange } from "@/data/time";
import type { Tab } from "./access";
import { type Billed, countsThings } from "./draft";
import { hasPrices, type ListField, type Row, withoutPrices } from "./fields";

export interface Listing {
  rows: Row[];
  total: number;
  mrr?: number;
}

export const pageQuery = (page: number, size: number, listQuery?: QueryValues): QueryValues => ({
  page_no: page,
  results_per_page: size,
  ...listQuery,
});

export async function getSubscriptionList(client_id: number, query: QueryValues): Promise<Listing> {
  const { subscriptions, total_counts, summary } = await replyOf(getSubscriptionsList(client_id, query));
  const rows = listOf(subscriptions) as Row[];
  const mrr = numberOf(summary?.total_mrr);
  return { rows, total: total_counts ?? rows.length, mrr: mrr >= 0 ? mrr : undefined };
}

const LARGEST_PAGE = 500;

/** Their reply tells no total, and they are few: all are asked for, mostly in one page. */
export async function getTemplateList(client_id: number, listQuery?: QueryValues): Promise<Listing> {
  const rows: Row[] = [];
  for (let page = 1; rows.length === (page - 1) * LARGEST_PAGE; page++) {
    // oxlint-disable-next-line no-await-in-loop -- only a page that isn't full tells where the list ends
    const reply = await replyOf(
      getSubscriptionTemplates(client_id, pageQuery(page, LARGEST_PAGE, listQuery)),
    );
    rows.push(...(listOf(reply.templates) as Row[]));
  }
  return { rows, total: rows.length };
}

/** All pages, one after the other. It rejects when one is missing: what is left would look whole. */
async function getAllSubscriptions(client_id: number, listQuery: QueryValues): Promise<Row[]> {
  const all: Row[] = [];
  for (let page = 1; ; page++) {
    // oxlint-disable-next-line no-await-in-loop -- only an empty page tells where the list ends
    const reply = await replyOf(getSubscriptionsList(client_id, pageQuery(page, LARGEST_PAGE, listQuery)));
    const rows = listOf(reply.subscriptions) as Row[];
    all.push(...rows);
    if (rows.length > 0) continue;
    if (all.length < Number(reply.total_counts) || !reply.subscriptions) {
      throw new RequestFailure("failed", "Not all subscriptions could be loaded.");
    }
    // One that is added meanwhile pushes the last of a page onto the next.
    return uniqBy(all, ({ id }) => id);
  }
}

/** The platform doesn't know this range: the list is narrowed to it here, which takes all of it. */
export async function getEndingList(
  client_id: number,
  listQuery: QueryValues,
  months: TimeRange,
): Promise<Listing> {
  const [from, upto] = [startOf("month", months[0]), endOf("month", months[1])];
  const all = await getAllSubscriptions(client_id, listQuery);
  const rows = all.filter(({ end_date }) => {
    const day = pickedDay(end_date ?? 0);
    return day >= from && day <= upto;
  });
  return { rows, total: rows.length, mrr: sumBy(rows, ({ mrr }) => numberOf(mrr) || 0) };
}

/** One page of a list that came whole. */
export const pageOf = (rows: readonly Row[], page: number, size: number) => {
  const pages = chunk(rows, size);
  return pages[Math.min(page, pages.length) - 1] ?? [];
};

/** A line of the list as it is stored now, and whole: the list lacks some fields of a subscription. */
export async function getStored(tab: Tab, client_id: number, { id, owner_id }: Row): Promise<Row> {
  if (tab === "template")
    return foundAmong((await getTemplateList(client_id)).rows, (row) => row.id === id, "This template");
  const { subscription } = await replyOf(
    getSubscriptionDetails({ owner_id: owner_id!, subscription_id: id }),
  );
  if (!subscription) throw new RequestFailure("failed", "This subscription could not be loaded.");
  return subscription as Row;
}

/** A save replaces the whole record. */
export function replaceStored(tab: Tab, stored: Row, record: Subscription) {
  const { id, owner_id, vendor_id, thing_type } = stored;
  claimSave(tab, [id]);
  return tab === "template"
    ? editSubscriptionTemplate({ vendor_id: vendor_id!, thing_type: thing_type! }, record)
    : editSubscription({ owner_id: owner_id!, subscription_id: id }, omit(record, ["status"]));
}

export function addDevices(row: Row, entities: { count: number; time: number }) {
  claimSave("subscription", [row.id]);
  return addSubscriptionDevices({ owner_id: row.owner_id!, subscription_id: row.id }, entities);
}

/** It waits for the `former` save of the same field, which could arrive after it. */
export async function saveSubscriptionField(
  tab: Tab,
  client_id: number,
  row: Row,
  change: Partial<Row>,
  former?: Promise<unknown>,
) {
  const reason = "Nothing was saved: this was changed again meanwhile.";
  const endIfOvertaken = claimSave(tab, [row.id], reason);
  await former;
  const stored = await readToSave(getStored(tab, client_id, row));
  endIfOvertaken();
  return replyOf(replaceStored(tab, stored, { ...stored, ...change }));
}

/** What is paid for already where a trial would become paid: it can be converted only once. */
export async function getPaid(
  client_id: number,
  draft: Billed & Pick<Subscription, "owner_id" | "end_customer_id">,
): Promise<Row | undefined> {
  const same = pick(draft, ["owner_id", "end_customer_id", "thing_type"]);
  const query = pageQuery(1, LARGEST_PAGE, { ...same, plan_type: "paid" });
  const { rows } = await getSubscriptionList(client_id, query);
  // For a partner that pays for itself, the platform also answers with what it pays for its customers.
  const servedBy = ({ owner_id, end_customer_id }: typeof draft) => end_customer_id || owner_id;
  return rows.find(
    (row) =>
      row.status !== "expired" &&
      servedBy(row) === servedBy(draft) &&
      countsThings(row) === countsThings(draft),
  );
}

/** The cells of the whole list, as far as it ends in these months. */
export async function sheetOf(
  client_id: number,
  listQuery: QueryValues,
  fields: readonly ListField[],
  months?: TimeRange,
) {
  const rows = months
    ? (await getEndingList(client_id, listQuery, months)).rows
    : await getAllSubscriptions(client_id, listQuery);
  const shown = hasPrices(rows) ? fields : withoutPrices(fields);
  const titles = shown.map(({ pdf_title }) => pdf_title);
  return [titles, [], ...rows.map((row) => shown.map((field) => field.valueOf(row)))];
}
