import { expect, test } from "vitest";
import type { PageProps } from "@/data/access";
import type { HubChoice } from "./choice";
import { createFilterOptions, describeChoice } from "./filter-items";

const catalogue = {
  things_categories: [{ value: 18, title: "DG Set" }],
  customers: [
    { value: 5, title: "Mills", applications: [16] },
    { value: 7, title: "Towers", applications: [16] },
  ],
  categoryMap: new Map([[18, new Set([5, 7])]]),
  customerByThing: new Map(),
  rentals: new Set<number>(),
};
const things = "Thing Type: DG Set";
const customers = "Customers: Mills, Towers";
const ofRentals = [
  "Functional Status: Functional, Maintenance, Breakdown, Disposed",
  "Rental Status: Available, Unavailable, On Rent",
];

test.each<[string, number[], string, string[], string]>([
  ["a partner", [2], "false", [things, customers], "DG Set · Towers"],
  [
    "a partner who rents out, too",
    [2, 4],
    "true",
    [things, "Things: Rental, Sellable", ...ofRentals, customers],
    "DG Set · Rental · Towers",
  ],
  [
    "the same for what is sold",
    [2, 4],
    "false",
    [things, "Things: Rental, Sellable", ...ofRentals.map((filter) => `${filter} (off)`), customers],
    "DG Set · Sellable · Towers",
  ],
  ["who only rents out", [4], "true", [things, ...ofRentals, customers], "DG Set · Towers"],
])("the filters above the views of %s", (_name, customer_type, is_rental, filters, words) => {
  const setting = {
    props: { client_id: 1100, application_id: 17, customer_type } as PageProps,
    catalogue,
  };
  const choice: HubChoice = { page_name: "map-view", thing_type: 18, is_rental, client_id: 7 };
  const offered = createFilterOptions(choice, setting).map(
    ({ label, optionData = [], disabled }) =>
      `${label}: ${optionData.map(({ title }) => title).join(", ")}${disabled ? " (off)" : ""}`,
  );
  expect(offered).toEqual(filters);
  expect(describeChoice(choice, setting)).toBe(words);
});

test.each<[string, number, number[], string[]]>([
  ["a partner", 17, [2], ["map-view"]],
  ["who only rents out", 17, [4], ["map-view", "panel-view", "reports"]],
  ["the platform's owner", 12, [4], []],
])(
  "%s can go back from one customer to all on these pages",
  (_name, application_id, customer_type, pages) => {
    const props = { client_id: 1100, application_id, customer_type } as PageProps;
    const isClearable = (page_name: string) =>
      createFilterOptions(
        { page_name, thing_type: 18, is_rental: "false", client_id: 7 },
        { props, catalogue },
      ).some(({ filter, allowClear }) => filter === "client_id" && allowClear);
    expect(["map-view", "panel-view", "reports"].filter(isClearable)).toEqual(pages);
  },
);
