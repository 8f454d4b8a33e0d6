import { groupBy, sortBy, sumBy } from "es-toolkit";
import { CustomerSpecificIds } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Customer, CustomersReply } from "@/data/records";
import { forSearch } from "@/data/searching";

interface Named {
  name: string;
  /** As searches compare it. */
  text: string;
  users: number;
  things: number;
  devices: number;
}

export interface CustomerListRow extends Named {
  id: number;
  /** Whole, as it came: an edit starts from it. */
  customer: Customer;
  is_vendor: boolean;
  application_ids: number[];
  /** The first one that the reply names. */
  first_application?: number;
  /** The names of those that the reply names. */
  applications: string[];
  members?: undefined;
}

export interface CustomerGroupRow extends Named {
  /** A customer may have the same number as a group. */
  id: `group-${number}`;
  group_id: number;
  members: CustomerListRow[];
}

export type Row = CustomerListRow | CustomerGroupRow;

function byName<One extends Named>(rows: One[]) {
  return rows.sort((one, other) => (one.text < other.text ? -1 : Number(one.text > other.text)));
}

/** A row for every customer but the platform owner, in a group or not, by name. */
export function customerRowsOf(reply?: CustomersReply): CustomerListRow[] {
  const names = new Map(listOf(reply?.applications).map(({ id, name }) => [Number(id), name]));
  const rows = listOf(reply?.customers).map((customer): CustomerListRow => {
    const name = String(customer.name ?? "");
    const application_ids = listOf(customer.applications).map(Number);
    return {
      id: Number(customer.id),
      name,
      text: forSearch(name),
      customer,
      is_vendor: Number(customer.is_vendor) === 1,
      application_ids,
      first_application: application_ids.find((id) => names.has(id)),
      applications: application_ids.flatMap((id) => names.get(id) ?? []),
      users: Number(customer.user_count) || 0,
      things: Number(customer.thing_count) || 0,
      devices: Number(customer.device_count) || 0,
    };
  });
  return byName(rows.filter(({ id }) => id !== CustomerSpecificIds.platformOwnerClient));
}

/** The members of a group give way to its row. Whose group the reply doesn't name keeps a row of its own. */
export function groupedRows(
  rows: readonly CustomerListRow[],
  groups: CustomersReply["customer_groups"],
): Row[] {
  const membersOf = groupBy(rows, ({ customer }) => Number(customer.customer_group_id) || 0);
  const groupRows = listOf(groups).flatMap(({ id, name }): CustomerGroupRow[] => {
    const group_id = Number(id);
    const members = group_id ? membersOf[group_id] : undefined;
    if (!members) return [];
    const sum = (key: "users" | "things" | "devices") => sumBy(members, (member) => member[key]);
    const counts = { users: sum("users"), things: sum("things"), devices: sum("devices") };
    return [{ id: `group-${group_id}`, group_id, name, text: forSearch(name), members, ...counts }];
  });
  const grouped = new Set(groupRows.flatMap(({ members }) => members));
  return byName<Row>([...rows.filter((row) => !grouped.has(row)), ...groupRows]);
}

/** Customers that match a search come first; then the groups, and the partners that the platform owner always sees. */
export function rankIn(search: string) {
  const sought = forSearch(search);
  return ({ members, text }: Row) => {
    if (!sought) return 0;
    if (members) return 1;
    return text.includes(sought) ? 0 : 2;
  };
}

export function searchedRows(
  rows: readonly Row[],
  search: string,
  always: ReadonlySet<Row["id"]>,
): readonly Row[] {
  const rankOf = rankIn(search);
  return sortBy(
    rows.filter((row) => rankOf(row) < 2 || always.has(row.id)),
    [rankOf],
  );
}

/** Whether a search has found anybody by name, a group and its members included, and not only who is always shown. */
export function findsAny(rows: readonly Row[], search: string): boolean {
  const sought = forSearch(search);
  return rows.some((row) => [row, ...(row.members ?? [])].some(({ text }) => text.includes(sought)));
}

export const shownName = (row: Row) => (!row.members && row.is_vendor ? `${row.name} *` : row.name);

export const applicationsText = (names: readonly string[]) =>
  names.slice(0, 2).join(", ") + (names.length > 2 ? " ..." : "");

/** Only customers of one partner can be merged: the first ticked one says which. */
export const canJoin = (row: Row, first?: CustomerListRow): row is CustomerListRow =>
  !row.members && (!first || row.customer.vendor_id === first.customer.vendor_id);
