import { viewerOf } from "@/data/access";
import { Backyard } from "@/data/backyard/Backyard";
import { getDataAvailabilityList } from "@/data/endpoints/data";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { listOf } from "@/data/lenient";
import type { ClientApplication, Id } from "@/data/requests/endpoint";
import { replyOf } from "@/data/requests/outcome";
import type { ReportFile } from "../../framework/report-file";
import { loadCustomers } from "../requests";
import type { Catalogue, Filters } from "./filters";
import { type AvailabilityRow, availabilityTitles, rowsOf } from "./rows";
import type { sheetJob } from "./sheet.worker";

export async function loadCatalogue({ client_id, application_id }: ClientApplication): Promise<Catalogue> {
  const ids = { client_id, application_id };
  const { side } = viewerOf(ids);
  const hasCustomers = side !== "customer";
  const active = { lite: true, without_device: false, status: "active" };
  const [{ things, things_categories }, customers] = await Promise.all([
    replyOf(
      hasCustomers
        ? getVendorThingsList({ vendor_id: client_id, application_id }, active)
        : getClientThingsList(ids),
    ),
    hasCustomers ? loadCustomers(ids) : [],
  ]);
  return {
    things: listOf(things),
    categories: listOf(things_categories),
    customers,
    hasVendors: side === "owner",
  };
}

export interface Subject {
  client_id: Id;
  filters: Filters;
  catalogue: Catalogue;
}

export interface AvailabilityPage {
  rows: AvailabilityRow[];
  /** The assets on all pages together. */
  total: number;
}

export async function loadPage(
  { client_id, filters, catalogue }: Subject,
  page: number,
  size: number,
): Promise<AvailabilityPage> {
  const { categoryId, vendorId, clientId, thingIds, range } = filters;
  const query = {
    page_no: page,
    results_per_page: size,
    category_id: categoryId,
    vendor_id: vendorId,
    client_id: clientId,
  };
  const body = {
    thing_ids: thingIds.length > 0 ? thingIds : ("*" as const),
    from_time: range[0],
    upto_time: range[1],
  };
  const reply = await replyOf(getDataAvailabilityList(client_id, body, query));
  return { rows: rowsOf(reply, catalogue), total: Number(reply.total) || 0 };
}

const DOWNLOAD_PAGE = 500;

/** Rejects when a page is lost: a part must not pass for the whole. */
async function getDownloadData(subject: Subject): Promise<AvailabilityRow[]> {
  const all: AvailabilityRow[] = [];
  for (let page = 1; ; page++) {
    // Each is heavy work for the platform, and tells whether there is another.
    // oxlint-disable-next-line no-await-in-loop
    const { rows, total } = await loadPage(subject, page, DOWNLOAD_PAGE);
    all.push(...rows);
    if (rows.length === 0 || all.length >= total) return all;
  }
}

/** The spreadsheet of all assets that match. `name` has no ending. */
export async function availabilityFile(subject: Subject, name: string): Promise<ReportFile> {
  const input = { rows: await getDownloadData(subject), titles: availabilityTitles(subject.filters.range) };
  const worker = new Worker(new URL("./sheet.worker.ts", import.meta.url), { type: "module" });
  return { blob: await new Backyard<typeof sheetJob>(worker, input).answer, name: `${name}.xlsx` };
}
