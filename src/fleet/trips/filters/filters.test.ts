import { omit, pickBy } from "es-toolkit";
import { expect, test, vi } from "vitest";
import type { PageProps } from "@/data/access";
import { getClientCustomersList } from "@/data/endpoints/customers";
import { getClientThingsList, getVendorThingsList } from "@/data/endpoints/things";
import { lastDays, tripRangePresets } from "@/data/time";
import { filterAddress } from "@/kit/filters/address";
import type { FilterValue } from "@/kit/filters/items";
import { addressFilters, withChoice } from "@/kit/filters/panel";
import { type PageType, pageTypeOf } from "../kinds";
import { tripsQueryOf } from "../list/query";
import { createFilterData } from "./bar";
import { type Catalogue, loadCatalogue } from "./catalogue";
import { unset } from "./fields";
import { filterOf } from "./filter";
import { getSelectedThings, ownerOptionsOf } from "./options";

vi.mock("@/data/endpoints/customers");
vi.mock("@/data/endpoints/things");

const catalogue: Catalogue = {
  categories: [{ value: 18 }, { value: 67 }],
  things: [
    // Rented by another.
    { id: 1, name: "A", category: 18, vendor_id: 10, customer_id: 11, current_assigned_customer: 13 },
    // Assigned to the platform's owner, which isn't offered as a partner.
    { id: 2, name: "B", category: 18, vendor_id: 10, customer_id: 12, current_assigned_customer: 1 },
    { id: 3, name: "C", category: 18, vendor_id: 20, customer_id: 21 },
    { id: 4, name: "D", category: 67, vendor_id: 20, customer_id: 21 },
  ],
  customers: [
    { id: 1, name: "Owner", is_vendor: 1, vendor_id: 1 },
    { id: 10, name: "V1", is_vendor: 1, vendor_id: 1 },
    { id: 20, name: "V2", is_vendor: 1, vendor_id: 1 },
    ...[11, 12, 13, 21].map((id) => ({ id, name: "C", is_vendor: 0 as const, vendor_id: id - (id % 10) })),
  ],
};
const setting = { pageType: "trips" as const, catalogue, offersVendors: true, isNarrow: false, tags: {} };
const filter = (text: string) => filterOf(`?filter=${text}`, 18)!;

test.each([
  ["/trip-view/", "trips"],
  ["/oem-reports/trips", "trips"],
  ["/x/trip-view/daily/more", "daily"],
  ["/trip-view/monthly", undefined],
])("%s shows %s", (path, type) => expect(pageTypeOf(path)).toBe(type));

test("what the address gets wrong counts as not said, but for the category", () => {
  expect(filter("thing_id:x,date_range:5-y")).toMatchObject({
    category: 18,
    thing_id: undefined,
    range: lastDays(7),
  });
  expect(filter("category:74")).toBeUndefined();
  // Of so many days there are trips, but no table of the days.
  const ofMonth = "?filter=date_range:Last_30_Days";
  expect(filterOf(ofMonth, 18)!.range).toEqual(lastDays(30));
  expect(filterOf(ofMonth, 18, tripRangePresets.daily.ranges)!.range).toEqual(lastDays(7));
});

test("a named range goes into the address by its seconds", () => {
  const items = createFilterData(filter("date_range:Last_30_Days"), setting);
  expect(items.find(({ type }) => type === "date")?.selectValue).toBe(lastDays(30).join("-"));
});

const queryFor = (text: string, isTestDrive = false) =>
  tripsQueryOf(filter(text), { page: 1, pageSize: 25 }, { application_id: 16, isTestDrive }, false);

test.each([
  ["kva:between_100-200.5", "thing_kva", "between_100,200.5"],
  ["kva:between_100-", "thing_kva", undefined],
  ["kva:=", "thing_kva", undefined],
  ["kva:>_-5", "thing_kva", undefined],
  ["trip_runhour:notEmpty", "calculated_runhour", "notEmpty"],
  ["make:contains_empty tank%20", "thing_make", "contains_empty tank"],
  ["make:contains_%20", "thing_make", undefined],
  ["make:is_Tarrow%20%26%20Sons%20%231", "thing_make", "is_Tarrow & Sons #1"],
  ["make:is_5%", "thing_make", "is_5%"],
  ["tags:contains_%5B1%2C2%5D", "tags", "contains_[1,2]"],
  ["tags:contains_", "tags", undefined],
  ["dg_phase:three", "dg_phase", "is_three"],
  ["order_purpose:sales_demo", "order_purpose", undefined],
  ["thing_id:3", "thing_list", 3],
  ["", "summary_parameters", undefined],
])("%s asks with %s = %s", (text, key, value) => expect(queryFor(text)[key]).toBe(value));

test("a filtered, sorted and turned list is asked for in one question", () => {
  const numbers = ["kva", "fuel_tank_capacity", "rated_power_factor", "lifetime_runhour", "trip_runhour"];
  const amounts = ["fuel_consumption", "fuel_filled", "fuel_theft", "energy_generated", "load_percentage"];
  const fields = [...numbers, ...amounts, "peak_load"].map((name, place) => `${name}:>_${place}`);
  const asked = filter(
    `category:76,vendor_id:10,client_id:11,thing_id:1,date_range:1767225600-1767311999,model:is_X,${fields.join()}`,
  );
  const paging = { page: 3, pageSize: 50, sort: { key: "speed,max", order: "desc" as const } };
  const asker = { application_id: 16, isTestDrive: false };
  const query = tripsQueryOf(asked, paging, asker, true);
  expect(pickBy(query, (value) => value !== undefined)).toEqual({
    page_no: 3,
    results_per_page: 50,
    order_key: "speed,max",
    order_by: "desc",
    tag_options: true,
    application_id: 16,
    start_after: "2026-01-01T00:00:00.000Z",
    start_before: "2026-01-01T23:59:59.000Z",
    category_id: 76,
    vendor_id: 10,
    client_id: 11,
    thing_list: 1,
    thing_model: "is_X",
    thing_kva: ">_0",
    thing_tankCapacity: ">_1",
    thing_power_factor: ">_2",
    lifetime_runhour: ">_3",
    calculated_runhour: ">_4",
    fuel_consumption: ">_5",
    fuel_filled: ">_6",
    fuel_theft: ">_7",
    calculated_energy: ">_8",
    load_percentage: ">_9",
    peak_load: ">_10",
    parameters: '["distance_travelled","calculated_runhour","speed","vbat_consumed"]',
    trip_graph: true,
    summary_parameters: '["total_distance","total_runhour","avarage_speed","top_speed","avg_trip_distance"]',
    task_type: 1,
    GetDetails: true,
    get_counts: false,
    get_summary: false,
    get_trends: false,
  });
  // Further pages lack nothing but the summary of all.
  const next = tripsQueryOf(asked, paging, asker, false);
  expect(next).toEqual(omit(query, ["trip_graph", "summary_parameters"]));
});

test("a purpose filters test drives", () => {
  expect(queryFor("order_purpose:sales_demo", true)["order_purpose"]).toBe("sales_demo");
});

test("a change clears what depends on it, and each choice narrows the options behind it", () => {
  const items = createFilterData(
    filter("vendor_id:10,client_id:11,thing_id:1,date_range:1-2,make:is_x,kva:>_5"),
    setting,
  );
  expect(items.slice(0, 5).map(({ label, selectValue }) => `${label}: ${selectValue}`)).toEqual([
    "Thing Type: 18",
    "Vendor: 10",
    "Client: 11",
    "Thing: 1",
    "Date Range: 1-2",
  ]);
  const after = (name: string, value: FilterValue) => {
    const chosen = withChoice(
      items,
      items.find(({ url_name }) => url_name === name)!,
      value,
    );
    const address = filterAddress("", addressFilters(chosen, Object.values(unset)));
    const next = createFilterData(filterOf(address, 18)!, setting);
    const optionsOf = (of: string) =>
      next.find(({ url_name }) => url_name === of)?.optionData?.map(({ value }) => value);
    return { address, options: ["vendor_id", "client_id", "thing_id"].map(optionsOf), next };
  };
  expect(after("vendor_id", 20)).toMatchObject({
    address: "?filter=category:18,vendor_id:20,date_range:1-2,make:is_x,kva:>_5",
    options: [[10, 20], [21], [3]],
  });
  expect(after("client_id", 12)).toMatchObject({
    address: "?filter=category:18,vendor_id:10,client_id:12,date_range:1-2,make:is_x,kva:>_5",
    options: [[10, 20], [11, 12, 13], [2]],
  });
  const ofCategory = after("category", 67);
  expect(ofCategory).toMatchObject({
    address: "?filter=category:67,date_range:1-2",
    options: [[20], [21], [4]],
  });
  const hidden = ofCategory.next.filter(({ hideField }) => hideField).map(({ url_name }) => url_name);
  expect([hidden.includes("kva"), hidden.includes("make")]).toEqual([true, false]);
});

test("each filter of trips takes a choice, a text, a number or days, and one type of things is always chosen", () => {
  const tags = { 4: { tag_name: "Night", tag_color: "blue" } };
  const items = createFilterData(filter(""), { ...setting, tags });
  const told = items.map(({ optionData = [], before_options = [], ...item }) =>
    [
      `${item.label}: ${item.input_type ?? item.type ?? "select"}`,
      item.select_mode === "multiple" && "several",
      item.allowClear === false && "always one",
      ...[...before_options, ...optionData].map(({ title, value }) => title ?? value),
    ]
      .filter(Boolean)
      .join(", "),
  );
  const amounts = ["Lifetime Runhour", "Trip Runhour", "Trip Fuel Consumed", "Fuel Filled", "Fuel Theft"];
  const loads = ["Trip Energy Generated", "Trip Load Percentage", "Trip Peak Load"];
  const numbers = (labels: string[]) => labels.map((label) => `${label}: number`);
  expect(told).toEqual([
    "Thing Type: select, always one, 18, 67",
    "Vendor: select, V1, V2",
    "Client: select, C, C, C, C",
    "Thing: select, A, B, C",
    "Date Range: date",
    "Make: text",
    "Model: text",
    ...numbers(["KVA", "Fuel Tank Capacity (L)", "Rated Power Factor"]),
    "DG Phase: select, Single Phase, Three Phase",
    ...numbers([...amounts, ...loads]),
    "Tags: select",
    "Tags: select, several, contains, is empty, Night",
  ]);
  const phases = items.find(({ label }) => label === "DG Phase")!.optionData!;
  const asked = phases.map(({ title, value }) => [title, queryFor(`dg_phase:${value}`)["dg_phase"]]);
  expect(asked).toEqual([
    ["Single Phase", "is_single"],
    ["Three Phase", "is_three"],
  ]);
  const [contains, isEmpty] = items.at(-1)!.before_options!.map(({ value }) => value);
  const tagged = [`tags:${contains}_%5B4%5D`, `tags:${isEmpty}`].map((text) => queryFor(text)["tags"]);
  expect(tagged).toEqual(["contains_[4]", "empty"]);
});

const ofPartner = { vendor_id: 5, application_id: 17 };
const active = { without_device: false, status: "active" };

test.each<[PageType, number, typeof getClientThingsList, object[]]>([
  ["daily", 16, getClientThingsList, [{ client_id: 5, application_id: 16 }]],
  ["trips", 17, getVendorThingsList as never, [ofPartner, { ...active, lite: true }]],
  ["daily", 17, getVendorThingsList as never, [ofPartner, { ...active, parameters: true }]],
])("for %s, application %i offers its things that make trips", async (type, application_id, list, asked) => {
  vi.mocked(list).mockResolvedValue({
    status: "success",
    things: [18, 71, 67].map((category, id) => ({ id, name: "A", category })),
    things_categories: [{ id: 18, name: "DG Set" }],
  } as never);
  vi.mocked(getClientCustomersList).mockResolvedValue({
    status: "success",
    customers: [{ id: 11 }],
  } as never);
  const page = { client_id: 5, application_id } as PageProps;
  const { things, categories, customers } = await loadCatalogue(page, type);
  expect(vi.mocked(list).mock.lastCall).toEqual(asked);
  expect(things.map(({ category }) => category)).toEqual([18, 67]);
  expect(categories).toEqual([
    { value: 18, title: "DG Set" },
    { value: 67, title: "Type 67" },
  ]);
  expect(customers).toHaveLength(application_id === 16 ? 0 : 1);
});

test("only the owner's people choose among partners", () => {
  const offered = ownerOptionsOf(catalogue, { category: 18 }, false);
  expect(Object.values(offered).map((options) => options.length)).toEqual([0, 4, 3]);
});

test.each([
  ["vendor", "vendor_id:20", [3]],
  ["client", "client_id:12", [2]],
])("days are those of the chosen %s's things", (_, chosen, ids) => {
  expect(getSelectedThings(catalogue, filter(chosen)).map(({ id }) => id)).toEqual(ids);
});
