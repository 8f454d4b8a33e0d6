import { afterEach, expect, test, vi } from "vitest";
import type { AccessKey, PageProps } from "@/data/access";
import type { QueryValues } from "@/data/requests/send";
import type { FilterValue } from "@/kit/filters/items";
import { filterBarOf } from "@/kit/filters/named";
import { tabsOf } from "../details/tabs";
import { customersViewerOf } from "../viewer";
import type { RowActions } from "./cells";
import { columnsOf } from "./columns";
import { CustomerSource, groupIn, type Loaded } from "./CustomerSource";
import { type Choice, filterQueryOf } from "./filters";
import { listViewOf } from "./list-view";
import { customerRowsOf, findsAny, searchedRows } from "./rows";

afterEach(() => vi.unstubAllGlobals());

const viewer = (client_id: number, application_id: number) =>
  customersViewerOf({
    client_id,
    application_id,
    logged_in_user_client_id: 1,
    enabled_features: [],
    getViewAccess: () => true,
  } as unknown as PageProps);
const owner = viewer(1, 12);

const rows = customerRowsOf({
  customers: [
    { id: 1, name: "Kelvra" },
    { id: 2, name: "Zenith", is_vendor: 1 },
    { id: 3, name: "abc", vendor_id: 2, applications: [16], status: "archived", customer_type: [5] },
    { id: 4, name: "Clinic East", customer_group_id: 3, user_count: 2 },
    { id: 5, name: "Clinic West", customer_group_id: 3, user_count: 5 },
    { id: 6, name: "Lost", customer_group_id: 99, sales_owner_users: [8], customer_success_users: [9] },
    { id: 7, name: "Trial", account_type: "sandbox" },
  ].map((one) => ({ account_type: "production", ...one })),
});
const whole = { rows, customer_groups: [{ id: 3, name: "Clinics" }], vendors: [{ id: 2 }] };
const loaded: Loaded = { isLoading: false, listing: whole, whole };
const all = (values: Choice["values"]): Choice => ({ option_name: "all", values });
const partners = (values: Choice["values"]): Choice => ({ option_name: "partner", values });

test.each<[string, AccessKey[], number, number, string]>([
  [
    "the owner's manager, with every right",
    ["IndustryManagement:Add", "IndustryManagement:Edit"],
    1,
    2,
    "add edit merge",
  ],
  ["one of the owner's people who may only add", ["IndustryManagement:Add"], 1, 3, "add"],
  ["a partner's administrator who may only edit", ["IndustryManagement:Edit"], 57, 1, "edit"],
])(
  "%s may do no more with customers",
  (_, keys, logged_in_user_client_id, logged_in_user_role_type, allowed) => {
    const { may } = customersViewerOf({
      client_id: 57,
      application_id: 17,
      logged_in_user_client_id,
      logged_in_user_role_type,
      enabled_features: [],
      getViewAccess: (asked: AccessKey[]) => asked.some((key) => keys.includes(key)),
    } as unknown as PageProps);
    expect(
      Object.entries(may)
        .flatMap(([name, has]) => (has ? name : []))
        .join(" "),
    ).toBe(allowed);
  },
);

test.each<[string, typeof owner, Choice["values"], string, string[]]>([
  [
    "of one account type, grouped, by name",
    owner,
    { account: "production" },
    "",
    ["abc", "Clinics", "Lost", "Zenith"],
  ],
  ["of a search, with the owner's groups and partners", owner, {}, "B", ["abc", "Clinics", "Zenith"]],
  ["of a partner's search", viewer(2, 17), {}, "tri", ["Trial", "Clinics"]],
  ["of one status", owner, { status: ["archived"] }, "", ["abc"]],
  ["that are active", owner, { status: ["active"] }, "", ["Clinics", "Lost", "Trial", "Zenith"]],
  ["of one type", owner, { type: 5 }, "", ["abc"]],
])("the rows %s", (_, who, values, search, names) => {
  const view = listViewOf(loaded, all(values), who, false);
  expect(searchedRows(view.rows, search, view.always).map(({ name }) => name)).toEqual(names);
});

test.each<[string, boolean, Choice, string]>([
  ["a phone", true, all({ account: "production" }), "account one"],
  ["a phone that was turned", true, all({ vendor: 2 }), "account one vendor"],
  [
    "a desk that was a phone",
    false,
    all({ one: 3 }),
    "account vendor applications clients status type success sales one",
  ],
  ["a list of partners", false, partners({ account: "production" }), "applications vendor"],
  ["a phone's list of partners", true, partners({ account: "production" }), "one"],
])("%s has all filters that narrow the list, and no others", (_, isPhone, choice, names) => {
  const { filters } = listViewOf(loaded, choice, owner, isPhone);
  expect(filters.map(({ name }) => name).join(" ")).toBe(names);
});

test("each filter of the owner's list offers what it is named after", () => {
  const applications = [
    { id: 16, name: "DG Monitoring" },
    { id: 17, name: "IoT Platform" },
  ];
  const full = { ...loaded, whole: { ...whole, applications }, staff: [{ value: 8, title: "Olive" }] };
  const { filters } = listViewOf(full, all({ account: "production" }), owner, false);
  const offered = filters.map(
    ({ item }) => `${item.placeholder}: ${item.optionData?.map(({ title }) => title).join(", ")}`,
  );
  expect(offered).toEqual([
    "Account Type: Production, Sandbox, Development",
    "Partner: Zenith",
    "Applications: DG Monitoring, IoT Platform",
    "Customers: abc, Clinic East, Clinic West, Lost",
    "Customer Status: Active, Inactive, Archived",
    "Customer Type: OEM, Reseller, Service Provider, Rental Partner, End Customer",
    "Customer Success: Olive",
    "Sales Owner: Olive",
  ]);
  // A partner's own application is none of its customers'.
  const [ofPartner] = listViewOf(full, all({}), viewer(2, 17), false).filters;
  expect(ofPartner!.item.optionData).toMatchObject([{ title: "DG Monitoring" }]);
});

/** The filters after another choice in one of them. */
function valuesAfter(choice: Choice, name: string, value: FilterValue, who = owner, isPhone = false) {
  const { filters } = listViewOf(loaded, choice, who, isPhone);
  let chosen = choice.values;
  const place = filters.findIndex((filter) => filter.name === name);
  filterBarOf(filters, choice.values, (next) => (chosen = next)).applyFilterSelect(value, place);
  return chosen;
}

test("a new choice clears the filters that hang on it, and on a turned phone one customer and the filters of a desk take each other's place", () => {
  const choose = (values: Choice["values"], name: string, value: number | string, isPhone = true) =>
    valuesAfter(all(values), name, value, owner, isPhone);
  expect(choose({ vendor: 2, status: ["archived"] }, "one", 3)).toEqual({ one: 3, status: ["archived"] });
  expect(choose({ vendor: 2, one: 3 }, "vendor", 5)).toEqual({ vendor: 5 });
  const status = ["active"];
  const values = { account: "production", vendor: 2, applications: [16], clients: [3], sales: [8], status };
  expect(choose(values, "account", "sandbox", false)).toEqual({ account: "sandbox", sales: [8], status });
  const { applications: _, clients: __, ...others } = values;
  expect(choose(values, "vendor", 5, false)).toEqual({ ...others, vendor: 5 });
});

test("another application clears the customers that a partner had chosen, and the partner in the list of partners", () => {
  const ofPartner = all({ applications: [16], clients: [3] });
  expect(valuesAfter(ofPartner, "applications", [17], viewer(2, 17))).toEqual({ applications: [17] });
  const ofPartners = partners({ applications: [16], vendor: 2 });
  expect(valuesAfter(ofPartners, "applications", [17])).toEqual({ applications: [17] });
});

test("a search finds who stands in a group, too, and not the others that the owner always sees", () => {
  const view = listViewOf(loaded, all({}), owner, false);
  const isFound = (search: string) => findsAny(searchedRows(view.rows, search, view.always), search);
  expect(["", "east", "clinics", "zen", "nobody"].map(isFound)).toEqual([true, true, true, true, false]);
});

test("the list is that of the filter that was chosen last, however late the others are answered", async () => {
  let answer = () => {};
  const late = new Promise<void>((resolve) => (answer = resolve));
  vi.stubGlobal("fetch", async (address: string) => {
    const name = /vendors=(\d+)/.exec(address)?.[1] ?? "all";
    if (name === "57") await late;
    return Response.json({ status: "success", customers: [{ id: 7, name: `Customer of ${name}` }] });
  });
  let shown: Loaded = { isLoading: true };
  const source = new CustomerSource(owner, (now) => (shown = now));
  await source.retrieveData();
  const former = source.retrieveData({ vendors: 57 });
  await source.retrieveData({ vendors: 58 });
  answer();
  await former;
  expect(shown).toMatchObject({ isLoading: false, listing: { rows: [{ name: "Customer of 58" }] } });
});

test("a filtered reply takes neither the filters' choices nor a group's members away", () => {
  const filtered = {
    ...loaded,
    listing: { query: { clients: [4] }, rows: rows.filter(({ id }) => id === 4) },
  };
  const choices = (values: Choice["values"]) =>
    listViewOf(filtered, all(values), owner, false)
      .filters.find(({ name }) => name === "clients")
      ?.item.optionData?.map(({ value }) => value);
  expect(choices({ account: "production", clients: [4] })).toEqual([3, 4, 5, 6]);
  expect(choices({ vendor: 2, applications: [16] })).toEqual([3]);
  expect(choices({ success: [9], sales: [8], clients: [4] })).toEqual([4, 6]);
  expect(choices({ success: [8] })).toEqual([]);
  expect(groupIn(filtered, 3)).toMatchObject({ users: 7, members: [{ id: 4 }, { id: 5 }] });
});

test.each([
  ["chooses and orders the columns of the own list", owner, "things name actions"],
  ["leaves another client's list alone", viewer(2, 17), "name applications users things devices actions"],
])("a saved choice %s", (_, who, keys) => {
  const table = [
    { title: "Customer Name", dataIndex: "name", order: 2, checked: true },
    { title: "Things", dataIndex: "things", order: 1, checked: true },
    { title: "Users", dataIndex: "users", checked: false },
  ];
  const columns = columnsOf(who, {} as RowActions, { page_preferences: { customers_list: { table } } });
  expect(columns.map(({ key }) => key).join(" ")).toBe(keys);
});

test.each<[Choice, QueryValues]>([
  [
    all({ account: "production", vendor: 57, applications: [16, 17] }),
    { account_type: "production", vendors: 57, applications: [16, 17] },
  ],
  [
    { option_name: "partner", values: { account: "production", vendor: 57, applications: [16] } },
    { vendor_only: true, vendors: 57, applications: [16] },
  ],
  [all({ clients: [5, 9], status: ["active"] }), { clients: [5, 9] }],
  [all({ sales: [3, 4] }), { sales_owner_users: [3, 4] }],
  [all({ success: [9], sales: [3] }), { customer_success_users: [9], sales_owner_users: [3] }],
  [all({ one: 2 }), { vendors: 2 }],
  [all({ one: 3 }), { clients: 3 }],
  [all({}), { account_type: "all" }],
])("the query of %j", (choice, query) => {
  expect(filterQueryOf(choice, rows)).toEqual(query);
});

test.each([
  [
    "the owner, of its own customer",
    owner,
    1,
    false,
    "overview applications users alerts things devices changeLog invoices",
  ],
  ["the owner on a phone", owner, 1, true, "overview users alerts"],
  ["a partner", viewer(2, 17), 2, false, "overview applications users alerts things devices"],
  ["the rental store", viewer(2067, 17), 2067, false, "overview things"],
  ["the installer", viewer(392, 17), 392, false, "overview applications users devices"],
])("the tabs for %s", (_, who, vendor_id, isPhone, tabs) => {
  expect(tabsOf(who, { vendor_id, customer_type: [5] }, isPhone).join(" ")).toBe(tabs);
});

test("the owner sets alerts for end customers and rental partners, and for no other partner", () => {
  const hasAlerts = (type: number) => tabsOf(owner, { customer_type: [type] }, false).includes("alerts");
  expect([5, 4, 2, 1].map(hasAlerts)).toEqual([true, true, false, false]);
});

test("a phone has a tab for what a link has led to", () => {
  const tabs = tabsOf(owner, { vendor_id: 1, customer_type: [5] }, true, "things");
  expect(tabs).toEqual(["overview", "users", "alerts", "things"]);
});
