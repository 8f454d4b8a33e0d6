import { accountTypeOptions, ApplicationCode } from "@/data/access";
import { readIdList, readQuery, writeQuery } from "@/data/page-paths";
import { chosenOf, type FilterItem, type FilterOption, selectItem } from "@/kit/filters/items";
import { type FilterValues, isChosen, type NamedFilter } from "@/kit/filters/named";
import type { Assignment } from "../shared/paths";
import { isActive, isBlocked, isOnline } from "../shared/states";
import type { ListView } from "./list-view";
import type { Clientele } from "./load";
import type { Catalogue, DeviceRow } from "./rows";

/** The filters that the address holds, in the order in which it holds them. */
const addressKeys = {
  assigned: ["type", "application", "customer"],
  unassigned: ["type", "project"],
} as const;

type AddressKey = (typeof addressKeys)[Assignment][number];
type FilterName =
  | AddressKey
  | "account"
  | "vendor"
  | "client"
  | "applications"
  | "types"
  | "connectivity"
  | "status";
export type DeviceFilter = NamedFilter<DeviceRow, FilterName>;
export type DeviceFilterValues = FilterValues<FilterName>;

export function readAddress(query: string, assignment: Assignment): DeviceFilterValues {
  const values = readQuery(query);
  return Object.fromEntries(addressKeys[assignment].map((key) => [key, readIdList(values[key])]));
}

export function writeAddress(values: DeviceFilterValues, search: string, assignment: Assignment): string {
  const lists = addressKeys[assignment].map((key) => [key, chosenOf(values[key]).map(Number)] as const);
  return writeQuery({ ...Object.fromEntries(lists), search });
}

const optionsOf = (list: readonly { id: number; name: string }[]): FilterOption[] =>
  list.map(({ id, name }) => ({ value: Number(id), title: name }));

type IdField = "type_id" | "application_id" | "client_id" | "vendor_id" | "project_id";
const by =
  (field: IdField): DeviceFilter["keeps"] =>
  (row, value) =>
    isChosen(value, row[field]);

const ONLINE = 1;
const BLOCKED = 7;

const connectivity: DeviceFilter = {
  name: "connectivity",
  item: selectItem("Connectivity Status", [
    { value: ONLINE, title: "Online" },
    { value: 2, title: "Offline" },
  ]),
  keeps: (row, value) => (value === ONLINE ? isOnline(row) : Boolean(row.status_code) && !isOnline(row)),
};

const status: DeviceFilter = {
  name: "status",
  item: selectItem("Device Status", [
    { value: 6, title: "Active" },
    { value: BLOCKED, title: "Inactive" },
  ]),
  keeps: (row, value) => (value === BLOCKED ? isBlocked(row) : isActive(row)),
};

const account: DeviceFilter = {
  name: "account",
  item: selectItem(
    "Account Type",
    accountTypeOptions.map(({ label, value }) => ({ value, title: label })),
    { allClearDisabled: true },
  ),
  clears: ["vendor", "client", "applications", "types"],
};

const ofTypes = (name: "type" | "types", { device_types }: Catalogue, more?: FilterItem): DeviceFilter => ({
  name,
  item: selectItem("Device Type", optionsOf(device_types), {
    multiSelect: true,
    filterType: "device-type",
    ...more,
  }),
  keeps: by("type_id"),
});

const ofClients = (clients: Clientele["customers"]): DeviceFilter => ({
  name: "client",
  item: selectItem("All Clients", optionsOf(clients), { sorted: true }),
  keeps: by("client_id"),
  clears: ["applications", "types"],
});

const ofApplications = (applications: Clientele["applications"], more?: FilterItem): DeviceFilter => ({
  name: "applications",
  item: selectItem("All Applications", optionsOf(applications), {
    multiSelect: true,
    sorted: true,
    filterType: "application",
    ...more,
  }),
  keeps: by("application_id"),
  clears: ["types"],
});

/** Each choice narrows those that follow it. */
function ownersFilters({ customers, applications }: Clientele, values: DeviceFilterValues): DeviceFilter[] {
  const ofAccount = customers.filter(
    ({ account_type }) => !values.account || !account_type || account_type === values.account,
  );
  const vendor = customers.find(({ id }) => Number(id) === values.vendor);
  const client = customers.find(({ id }) => Number(id) === values.client);
  const isSold = (id: number) =>
    vendor?.applications?.includes(id) || vendor?.access_applications?.includes(id);
  return [
    account,
    {
      name: "vendor",
      item: selectItem("All Vendors", optionsOf(ofAccount.filter(({ is_vendor }) => is_vendor)), {
        sorted: true,
      }),
      keeps: by("vendor_id"),
      clears: ["client", "applications", "types"],
    },
    ofClients(
      ofAccount.filter(({ is_vendor, vendor_id }) => !is_vendor && (!vendor || vendor_id === vendor.id)),
    ),
    ofApplications(
      applications.filter(
        ({ id }) => (!vendor || isSold(id)) && (!client || client.applications?.includes(id)),
      ),
    ),
  ];
}

/** Of the unassigned devices, on their page and where they are picked for a customer. */
export const stockFilters = (catalogue: Catalogue): DeviceFilter[] => [
  ofTypes("type", catalogue, { showSingleOption: true }),
  {
    name: "project",
    item: selectItem("Project", optionsOf(catalogue.projects), {
      multiSelect: true,
      showSingleOption: true,
      filterType: "project",
    }),
    keeps: by("project_id"),
  },
];

/** The selects of the filter bar. */
export function barFilters(
  view: ListView,
  catalogue: Catalogue,
  clientele: Clientele,
  values: DeviceFilterValues,
) {
  if (view.assignment === "unassigned") return [...stockFilters(catalogue), connectivity, status];
  // Whoever turns a phone must not go on without the devices that a select has hidden.
  if (!view.hasSelects) return [];
  const types = ofTypes("types", catalogue);
  if (view.side === "customer") return [types, connectivity, status];
  if (view.side === "owner") return [...ownersFilters(clientele, values), types, connectivity, status];
  const applications = clientele.applications.filter(({ id }) => id !== ApplicationCode.iotPlatform);
  return [ofClients(clientele.customers), ofApplications(applications), types, connectivity];
}

const ofClientele: readonly FilterName[] = ["vendor", "client", "applications"];

/** The customers come after the list: their selects have their places before, or the rows would move down. */
export const awaitClientele = (filter: DeviceFilter): DeviceFilter =>
  ofClientele.includes(filter.name) ? { ...filter, item: { ...filter.item, loading: true } } : filter;

/** What a link to the assigned devices can ask for. "Clear All Filters" leaves it alone. */
export function linkFilters(view: ListView, catalogue: Catalogue, clientele: Clientele): DeviceFilter[] {
  if (view.assignment === "unassigned") return [];
  const look = { allClearDisabled: true, showSingleOption: true };
  const customers = [...catalogue.clients].map(([value = 0, title]) => ({ value, title }));
  return [
    ofTypes("type", catalogue, look),
    { ...ofApplications(clientele.applications, look), name: "application", clears: [] },
    {
      name: "customer",
      item: selectItem("Customer", customers, {
        multiSelect: true,
        sorted: true,
        filterType: "customer",
        ...look,
      }),
      keeps: by("client_id"),
    },
  ];
}
