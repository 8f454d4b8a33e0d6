import { uniqBy } from "es-toolkit";
import { accountTypeOptions, ApplicationCode } from "@/data/access";
import { listOf } from "@/data/lenient";
import type { Application } from "@/data/records";
import { chosen, type QueryValues } from "@/data/requests/send";
import { isActiveStatus } from "@/data/things";
import {
  asFilterOption,
  chosenOf,
  type FilterOption,
  type FilterValue,
  isSet,
  selectItem,
} from "@/kit/filters/items";
import { type FilterValues, isChosen, type NamedFilter } from "@/kit/filters/named";
import { customerTypeNames } from "../editor/customer-types";
import type { Viewer } from "../viewer";
import type { CustomerListRow } from "./rows";

type Name =
  | "account"
  | "vendor"
  | "applications"
  | "clients"
  | "status"
  | "type"
  | "success"
  | "sales"
  | "one";
type Filter = NamedFilter<CustomerListRow, Name>;

/** What the list is asked for. */
export interface Choice {
  values: FilterValues<Name>;
  /** The platform owner's choice between all customers and the partners only. */
  option_name: "all" | "partner";
}

/** All that the filters can offer. */
interface Offered {
  /** Of the last unfiltered reply, so that a choice doesn't take its alternatives away. */
  rows: readonly CustomerListRow[];
  applications?: Application[];
  staff?: FilterOption[];
}

const idsOf = (value: FilterValue) => chosenOf(value).map(Number);

/** A filter without a choice allows everything. */
const allows = (value: FilterValue, ids: readonly number[] | undefined) => {
  const chosen = idsOf(value);
  return chosen.length === 0 || listOf(ids).some((id) => chosen.includes(Number(id)));
};

const single = (placeholder: string, optionData: FilterOption[]) =>
  selectItem(placeholder, optionData, { showSingleOption: true });
const several = (placeholder: string, filterType: string, optionData: FilterOption[]) => ({
  ...single(placeholder, optionData),
  filterType,
  multiSelect: true,
});

const accountFilter: Filter = {
  name: "account",
  item: {
    ...single(
      "Account Type",
      accountTypeOptions.map(({ value, label }) => ({ value, title: label })),
    ),
    allClearDisabled: true,
  },
  clears: ["vendor", "applications", "clients", "one"],
};

const statusFilter: Filter = {
  name: "status",
  item: several("Customer Status", "status", [
    { value: "active", title: "Active" },
    { value: "inactive", title: "Inactive" },
    { value: "archived", title: "Archived" },
  ]),
  keeps: ({ customer: { status } }, value) => isChosen(value, isActiveStatus(status) ? "active" : status),
};

const typeFilter: Filter = {
  name: "type",
  item: single(
    "Customer Type",
    Object.entries(customerTypeNames).map(([value, title]) => ({ value: Number(value), title })),
  ),
  keeps: ({ customer }, value) =>
    listOf(customer.customer_type).some((type) => isChosen(value, Number(type))),
};

export const ofAccountType = (rows: readonly CustomerListRow[], account: FilterValue) =>
  account ? rows.filter(({ customer }) => customer.account_type === account) : rows;

/** One customer is asked for alone: it and these take each other's place. */
const rivalsOfOne: readonly Name[] = ["vendor", "applications", "clients", "success", "sales"];

function phoneFilters(rows: readonly CustomerListRow[], { option_name }: Choice, viewer: Viewer): Filter[] {
  const one: Filter = {
    name: "one",
    item: single("Filter by Customer", rows.map(asFilterOption)),
    clears: rivalsOfOne,
  };
  // Partners alone are of any account type.
  return viewer.side === "owner" && option_name === "all" ? [accountFilter, one] : [one];
}

function deskFilters(
  rows: readonly CustomerListRow[],
  offered: Offered,
  { values, option_name }: Choice,
  viewer: Viewer,
): Filter[] {
  const isAllowed = ({ customer, application_ids }: CustomerListRow) =>
    (!values.vendor || Number(customer.vendor_id) === values.vendor) &&
    allows(values.applications, [...listOf(customer.access_applications), ...application_ids]) &&
    allows(values.success, customer.customer_success_users) &&
    allows(values.sales, customer.sales_owner_users);
  // A chosen one stays, or it would lose its name.
  const customers = rows.filter(
    (row) => !row.is_vendor && (isChosen(values.clients, row.id) || isAllowed(row)),
  );
  // Only the platform owner's customers are partners, whose own application this is.
  const used = listOf(offered.applications).filter(
    ({ id }) => viewer.side === "owner" || Number(id) !== ApplicationCode.iotPlatform,
  );
  const applications: Filter = {
    name: "applications",
    item: several("Applications", "application", used.map(asFilterOption)),
  };
  const clients: Filter = {
    name: "clients",
    item: several("Customers", "customer", customers.map(asFilterOption)),
  };
  if (viewer.side !== "owner") return [{ ...applications, clears: ["clients"] }, clients];
  const vendor: Filter = {
    name: "vendor",
    item: single("Partner", rows.filter(({ is_vendor }) => is_vendor).map(asFilterOption)),
  };
  if (option_name === "partner") return [{ ...applications, clears: ["vendor"] }, vendor];
  const { staff = [] } = offered;
  return [
    accountFilter,
    { ...vendor, clears: ["applications", "clients"] },
    { ...applications, clears: ["clients"] },
    clients,
    statusFilter,
    typeFilter,
    { name: "success", item: several("Customer Success", "success-user", staff) },
    { name: "sales", item: several("Sales Owner", "sales-owner", staff) },
  ];
}

export function filtersOf(offered: Offered, choice: Choice, viewer: Viewer, isPhone: boolean): Filter[] {
  const { values, option_name } = choice;
  const rows = ofAccountType(offered.rows, option_name === "all" ? values.account : undefined);
  const onPhone = phoneFilters(rows, choice, viewer);
  const onDesk = deskFilters(rows, offered, choice, viewer);
  const [shown, others] = isPhone ? [onPhone, onDesk] : [onDesk, onPhone];
  // What was chosen before a phone was turned still narrows the list, and has to be in sight.
  const filters = uniqBy([...shown, ...others.filter(({ name }) => isSet(values[name]))], ({ name }) => name);
  return filters.map((filter) =>
    rivalsOfOne.includes(filter.name) ? { ...filter, clears: [...(filter.clears ?? []), "one"] } : filter,
  );
}

/** A partner is listed with its customers. */
export const queryOfOne = ({ id, is_vendor }: CustomerListRow) => ({
  [is_vendor ? "vendors" : "clients"]: id,
});

/** What the filters that the platform applies ask for. */
export function filterQueryOf(
  { values, option_name }: Choice,
  rows: readonly CustomerListRow[],
): QueryValues {
  const one = rows.find(({ id }) => id === values.one);
  if (one) return queryOfOne(one);
  const applications = chosen(idsOf(values.applications));
  const vendors = Number(values.vendor) || undefined;
  if (option_name === "partner") return { vendor_only: true, applications, vendors };
  const query = {
    account_type: values.account ? String(values.account) : undefined,
    customer_success_users: chosen(idsOf(values.success)),
    sales_owner_users: chosen(idsOf(values.sales)),
    vendors,
    applications,
    clients: chosen(idsOf(values.clients)),
  };
  return Object.values(query).some(Boolean) ? query : { account_type: "all" };
}
