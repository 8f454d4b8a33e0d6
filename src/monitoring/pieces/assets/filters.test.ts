import { expect, test } from "vitest";
import { CustomerSpecificIds, type PageProps } from "@/data/access";
import type { Thing, ThingCategory } from "@/data/records";
import { addressFilters, withChoice } from "@/kit/filters/panel";
import { assetOf, passes } from "./assets";
import { filterItemsOf } from "./filter-items";
import { readPanelFilters, type Listing } from "./filters";

const categories: ThingCategory[] = [
  { id: 18, name: "DG Set", status_options: ["Online", "Offline", "Running", "Stopped"] },
  { id: 44, name: "IP Camera", status_options: ["Online", "Offline"] },
  { id: 86, name: "Flow Meter", status_options: ["Online", "Offline"] },
  // Some customers have none of a kind: nobody is offered it, nor its states.
  { id: 67, name: "Vehicle", status_options: ["Online", "Offline", "Moving", "Stopped"] },
];
const things = [
  [44, 1],
  [18, 1],
  [86, 2],
  [18, 2],
].map(([category, site_id], id): Thing => ({ id, name: "", category: category!, site_id }));

const cards: Listing = { things, categories, isList: false };
const list: Listing = { ...cards, isList: true };

test.each<[address: string, listing: Listing, category: unknown, titles: string[], states: number]>([
  ["?view=panel", cards, "all", ["All Assets", "IP Camera", "DG Set", "Flow Meter"], 4],
  [
    "?view=panel?filter=category:86,status:Online",
    cards,
    86,
    ["All Assets", "IP Camera", "DG Set", "Flow Meter"],
    2,
  ],
  ["?view=panel?filter=site:1,category:86", cards, "all", ["All Assets", "IP Camera", "DG Set"], 4],
  // Cameras have no list.
  ["?view=list?filter=category:44", list, 18, ["DG Set", "Flow Meter"], 4],
])("%s", (address, listing, category, titles, states) => {
  const filters = readPanelFilters(address, listing);
  expect(filters.category).toBe(category);
  expect(filters.categories.map(({ title }) => title)).toEqual(titles);
  expect(filters.onOffStatus).toHaveLength(states);
});

test.each([
  ["site", 2, "all"],
  ["category", 86, "all"],
  ["status", "Offline", undefined],
])("what the filter writes as %s, the page reads, and without it shows all", (name, value, all) => {
  const page = { client_id: CustomerSpecificIds.multiSiteClient } as PageProps;
  const chosenIn = (address: string) =>
    filterItemsOf(page, readPanelFilters(address, cards)).find(({ url_name }) => url_name === name)!;
  const offered = chosenIn("").optionData!.map((option) => option.value);
  expect(offered).toEqual(expect.arrayContaining(all ? [all, value] : [value]));
  expect(chosenIn("").selectValue).toBe(all);
  expect(chosenIn(`?filter=${name}:${value}`).selectValue).toBe(value);
});

test("another kind of things is shown in all its states, and another site with all its kinds", () => {
  const page = { client_id: CustomerSpecificIds.multiSiteClient } as PageProps;
  const items = filterItemsOf(page, readPanelFilters("?filter=site:2,category:18,status:Running", cards));
  const after = (name: string, value: number | string) =>
    addressFilters(
      withChoice(
        items,
        items.find(({ url_name }) => url_name === name)!,
        value,
      ),
      ["all"],
    )
      .map((filter) => `${filter.name}:${filter.value}`)
      .join();
  expect([after("category", 86), after("site", 1), after("status", "Stopped")]).toEqual([
    "site:2,category:86",
    "site:1",
    "site:2,category:18,status:Stopped",
  ]);
});

test.each([
  ["", ["Gate", "Mill", "Main Pipe", "Pump", "Truck"]],
  ["?filter=site:2", ["Main Pipe", "Pump"]],
  ["?filter=category:18", ["Mill", "Pump"]],
  ["?filter=status:Online", ["Gate", "Mill", "Pump", "Truck"]],
  ["?filter=status:Offline", ["Main Pipe"]],
  // A camera doesn't run, though it is there.
  ["?filter=status:Running", ["Pump"]],
  ["?filter=status:Moving", ["Truck"]],
  ["?filter=status:Stopped", ["Mill"]],
  ["?filter=site:1,category:18,status:Running", []],
  ["?filter=search:MI", ["Mill"]],
])("of a camera, two sets, a meter and a truck, the address %j shows %j", (address, names) => {
  const states = ["1", "0", "2", "1", "1"];
  const truck: Thing = { id: 4, name: "", category: 67, site_id: 3 };
  const assets = ["Gate", "Mill", "Main Pipe", "Pump", "Truck"].map((name, id) => {
    const thing = { ...(things[id] ?? truck), name };
    const row = { thing_id: id, time: 1, data: {}, OnOffStatus: states[id] };
    return assetOf(
      thing,
      row,
      categories.find((category) => category.id === thing.category)!,
    );
  });
  const shown = assets.filter(passes(readPanelFilters(address, cards)));
  expect(shown.map(({ thing }) => thing.name)).toEqual(names);
});

test("a thing that stops, or has a fault, counts as such with the message that tells it", () => {
  const set: Thing = {
    id: 7,
    name: "Mill",
    category: 18,
    parameters: [{ key: "oil", name: "Low Oil", type: "fault" }],
  };
  const row = { thing_id: 7, time: 1, data: { oil: 0 }, OnOffStatus: "1" };
  const told = () => {
    const asset = assetOf(set, row, categories[0]!);
    const isRunning = passes(readPanelFilters("?filter=status:Running", cards))(asset);
    return [isRunning, ...asset.faults.map(({ name }) => name)];
  };
  expect(told()).toEqual([true]);
  // Messages are written into the same row.
  Object.assign(row, { time: 2, data: { oil: 1 }, OnOffStatus: "0" });
  expect(told()).toEqual([false, "Low Oil"]);
});
