import { accountTypeOptions } from "@/data/access";
import type { Customer, ThingCategory } from "@/data/records";
import { asFilterOption, chosenOf, type FilterValue, selectItem } from "@/kit/filters/items";
import type { FilterValues, NamedFilter } from "@/kit/filters/named";
import { FunctionalStatus } from "../shared/functional-status";
import type { ListView } from "./list-view";
import type { ThingListRow } from "./rows";

type Name =
  | "account"
  | "vendor"
  | "client"
  | "category"
  | "availability"
  | "status"
  | "rental"
  | "functional"
  | "rentalStatus";
type Filter = NamedFilter<ThingListRow, Name>;
export type ThingFilterValues = FilterValues<Name>;

const titled = (titles: [string | number, string][]) => titles.map(([value, title]) => ({ value, title }));

const bands = [
  { value: "100", title: "Data Availability 100%", holds: (share: number) => share >= 100 },
  { value: ">90", title: "Data Availability > 90%", holds: (share: number) => share > 90 },
  {
    value: "60-90",
    title: "Data Availability 60 - 90%",
    holds: (share: number) => share >= 60 && share <= 90,
  },
  { value: "<60", title: "Data Availability < 60%", holds: (share: number) => share < 60 },
];

export const availabilityFilter: NamedFilter<{ data_availability?: number }, "availability"> = {
  name: "availability",
  item: selectItem("Data Availability", bands),
  // Whoever looks for things that send too little also looks for those that never sent anything.
  keeps: ({ data_availability: share = 0 }, value) =>
    bands.some((band) => band.value === value && band.holds(share)),
};

/** Of two states that exclude each other, the one picked later stays. */
export function reducedStatus(value: FilterValue) {
  const picked = chosenOf(value);
  const later = (...states: string[]) => picked.filter((one) => states.includes(String(one))).slice(-1);
  return [
    ...later("active", "inactive"),
    ...later("online", "offline"),
    ...[1, 0].filter((flag) => picked.includes(flag)),
  ];
}

const statusFilter: Filter = {
  name: "status",
  item: {
    ...selectItem(
      "Asset Status",
      titled([
        ["active", "Active"],
        ["inactive", "Inactive"],
        ["online", "Online"],
        ["offline", "Offline"],
        [1, "IoT"],
        [0, "Non-IoT"],
      ]),
    ),
    multiSelect: true,
    filterType: "status",
  },
  keeps: (row, value) =>
    chosenOf(value).every(
      (one) => one === row.status || one === row.active_status || one === row.is_iot_enabled,
    ),
};

const clientFilter = (clients: readonly Customer[], clears?: Name[]): Filter => ({
  name: "client",
  item: selectItem("All Clients", clients.map(asFilterOption), { sorted: true }),
  keeps: ({ customer_id, is_rental, thing }, id) =>
    customer_id === id || (is_rental > 0 && thing.current_assigned_customer === id),
  clears,
});

const categoryFilter = (categories: readonly ThingCategory[]): Filter => ({
  name: "category",
  item: selectItem("All Asset Types", categories.map(asFilterOption), { sorted: true }),
  keeps: ({ thing }, id) => thing.category === id,
});

function rentalFilters({ onlyRentalCustomerType }: ListView): Filter[] {
  const kinds = titled([
    [1, "Rental Things"],
    [0, "Sellable Things"],
  ]);
  const states = titled([
    ["on_rent", "On rent"],
    ["available", "Available"],
    ["unavailable", "Unavailable"],
  ]);
  return [
    {
      name: "rental",
      item: selectItem("All Asset", onlyRentalCustomerType ? [] : kinds, { sorted: true }),
      keeps: ({ is_rental }, value) => is_rental === value,
    },
    {
      name: "functional",
      item: selectItem("Functional Status", titled(Object.entries(FunctionalStatus)), { sorted: true }),
      keeps: ({ is_rental, thing }, value) => is_rental > 0 && thing.functional_status === value,
    },
    {
      name: "rentalStatus",
      item: selectItem("Rental Status", states, { sorted: true }),
      keeps: ({ thing }, value) => thing.rental_status === value,
    },
  ];
}

export function filtersOf(
  view: ListView,
  rows: readonly ThingListRow[],
  customers: readonly Customer[] = [],
  categories: readonly ThingCategory[] = [],
  account?: FilterValue,
  vendor?: FilterValue,
): Filter[] {
  if (!view.hasFilters) return [];
  if (view.side === "partner") {
    const present = new Set(rows.map(({ thing }) => thing.category));
    return [
      ...(view.isEmbedded ? [] : [clientFilter(customers)]),
      categoryFilter(categories.filter(({ id }) => present.has(id))),
      ...(view.showRental ? rentalFilters(view) : []),
    ];
  }
  const ofThings = [categoryFilter(categories), availabilityFilter, statusFilter];
  if (view.isEmbedded) return ofThings;
  const ofAccount = customers.filter(
    ({ account_type }) => !account || !account_type || account_type === account,
  );
  return [
    {
      name: "account",
      item: {
        ...selectItem("Account Type", titled(accountTypeOptions.map(({ value, label }) => [value, label]))),
        allClearDisabled: true,
      },
      clears: ["vendor", "client", "category"],
    },
    {
      name: "vendor",
      item: selectItem("All Vendors", ofAccount.filter(({ is_vendor }) => is_vendor).map(asFilterOption), {
        sorted: true,
      }),
      keeps: ({ thing, is_rental, customer_id }, id) =>
        thing.vendor_id === id || (is_rental > 0 && customer_id === id),
      clears: ["client", "category"],
    },
    clientFilter(
      ofAccount.filter(({ is_vendor, vendor_id }) => !is_vendor && (!vendor || vendor_id === vendor)),
      ["category"],
    ),
    ...ofThings,
  ];
}
