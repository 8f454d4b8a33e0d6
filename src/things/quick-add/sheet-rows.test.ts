import { expect, test } from "vitest";
import type { Customer } from "@/data/records";
import type { Offer, ThingType } from "./offer";
import { isComplete, recordOf, rowFor } from "./rows";
import { fillExcelData } from "./sheet-rows";

const offer: Offer = {
  is_rental: false,
  customers: [{ id: 5, name: "Dairy", applications: [16] }],
  categories: [
    { id: 1, name: "Tank Truck" },
    { id: 2, name: "Tank", is_available_for_rent: 1 },
    { id: 3, name: "Chiller" },
  ],
  applications: [
    { id: 16, name: "Fuel", categories: [1, 2] },
    { id: 4, name: "Cold", categories: [3] },
  ],
};
const optionsOf = async ({ value, label }: ThingType) => ({
  thing_template: [{ value: value * 10, label: `Small ${label}` }],
  machine_info_template: [{ value: value * 100, label: "500 litres" }],
  make: [{ value: "norval", label: "Norval" }],
});
const good = {
  "Customer Name": "dairy",
  "Thing type": "tank",
  "Thing name": 7,
  "Thing template": "small",
  "Machine info template": 500,
};
const read = (changes: object[], from = offer) =>
  fillExcelData(
    changes.map((change) => ({ ...good, ...change })),
    from,
    optionsOf,
  );

test("names become ids: the very name before one that holds it, and the templates of the row's type", async () => {
  expect((await read([{}, { "Customer Name": null, "Thing type": "truck" }])).rows).toEqual([
    { type: 2, name: "7", thing_template: 20, machine_info_template: 200 },
    { type: 1, name: "7", thing_template: 10, machine_info_template: 100 },
  ]);
});

test("a name is found that only looks the same: iPhones write another apostrophe, and some have a blank behind", async () => {
  const customers = [{ id: 5, name: "St. Mary’s  Dairy ", applications: [16] }];
  const { customer } = await read([{ "Customer Name": "St. Mary's Dairy" }], { ...offer, customers });
  expect(customer).toBe(customers[0]);
});

test("of two names that look the same, the written one is taken", async () => {
  const thing_template = ["Tank – 5", "Tank - 5"].map((label, value) => ({ value, label }));
  const sheet = [{ ...good, "Thing template": "tank - 5", "Machine info template": null }];
  const { rows } = await fillExcelData(sheet, offer, async () => ({ thing_template }));
  expect(rows).toMatchObject([{ thing_template: 1 }]);
});

test("an empty template or make is none, also for a type that has some", async () => {
  const empty = { "Thing template": null, "Machine info template": " ", Make: "" };
  expect((await read([empty])).rows).toEqual([{ type: 2, name: "7" }]);
  expect((await read([empty], { ...offer, is_rental: true })).rows).toEqual([
    { type: 2, name: "7", model: "" },
  ]);
});

test("a row without a type is filled in further in the form", async () => {
  const { rows = [] } = await read([{}, { "Thing type": " " }]);
  expect(rows[1]).toEqual({ name: "7" });
  expect(rows.map(isComplete)).toEqual([true, false]);
});

test.each<[object[], string]>([
  [[], "Please fill all mandatory fields"],
  [[{}, { "Customer Name": "Dairy" }], "Please enter same customer name for all things"],
  [[{}, {}, { "Customer Name": "Mill" }], "Please enter same customer name for all things"],
  [[{ "Customer Name": "Mill" }], "Invalid Customer Name at row 1"],
  [[{ "Customer Name": "Mill", "Thing type": "Boat" }], "Invalid Thing Category at row 1"],
  [[{}, { "Thing type": "Chiller" }], "Invalid Thing Category at row 2"],
  [[{ "Thing type": "truck" }, { "Thing template": "Small Tank Truck" }], "Invalid Thing Template at row 2"],
  [[{}, { "Thing template": null }, { "Thing template": "x" }], "Invalid Thing Template at row 3"],
  [[{ "Thing template": "x", "Machine info template": "x" }], "Invalid MachineInfo Template at row 1"],
])("%j is refused: %s", async (changes, problem) => {
  const imported = await read(changes);
  expect([imported.problem, imported.rows]).toEqual([problem, undefined]);
});

test("of customers that share a name, the selected one gets the things, and none unless one is selected", async () => {
  const customers = [5, 6].map((id) => ({ id, name: "Dairy", applications: [16] }));
  const fill = (selected?: Customer) => fillExcelData([good], { ...offer, customers }, optionsOf, selected);
  expect((await fill(customers[1])).customer).toBe(customers[1]);
  expect(await fill()).toEqual({ problem: expect.stringContaining('Several customers are called "dairy"') });
});

test("a sheet's types and templates are those of its own customer, whoever was selected before", async () => {
  const customers = [
    { id: 5, name: "Dairy", applications: [16] },
    { id: 6, name: "Mill", applications: [4] },
  ];
  const ofCustomer = async (_type: ThingType, customer?: Customer) => ({
    thing_template: [{ value: `of ${customer!.name}`, label: "Small" }],
  });
  const sheet = [{ ...good, "Machine info template": null }];
  const { rows } = await fillExcelData(sheet, { ...offer, customers }, ofCustomer, customers[1]);
  expect(rows).toEqual([{ type: 2, name: "7", thing_template: "of Dairy" }]);
});

test("a misspelt title is called a missing column", async () => {
  const { "Thing type": type, ...others } = good;
  const { problem } = await fillExcelData([{ ...others, "Thing tpye": type }], offer, optionsOf);
  expect(problem).toMatch(/no column "Thing type"$/);
  const { "Customer Name": customer, ...unowned } = good;
  const found = await fillExcelData([{ ...unowned, Customer: customer }], offer, optionsOf);
  expect(found.problem).toMatch(/no column "Customer Name"$/);
});

test("a rental partner's rows have a make and a model, and no customer", async () => {
  const rental = { ...offer, is_rental: true, customers: [] };
  const { "Customer Name": _, ...own } = good;
  const sheet = [{ ...own, Make: "NOR", Model: 125 }];
  expect((await fillExcelData(sheet, rental, optionsOf)).rows).toEqual([
    { type: 2, name: "7", make: "norval", model: "125" },
  ]);
  expect((await read([{ Make: "x" }], rental)).problem).toBe("Invalid Make at row 1");

  const lifts = ["Scissor Lift", "Boom Lift"].map((name, id) => ({ id, name, is_available_for_rent: 1 }));
  const lifting = {
    ...rental,
    categories: lifts,
    applications: [{ id: 30, name: "Lifts", categories: [0, 1] }],
  };
  expect((await read([{ "Thing type": "lift", Make: "" }], lifting)).rows).toMatchObject([{ type: 0 }]);
});

test("another customer keeps of a row only what that customer can have", () => {
  const row = { type: 2, name: "Tank", thing_template: 20 };
  const types = [{ value: 2, label: "Tank", application_id: 16 }];
  expect([rowFor(row, types, true), rowFor(row, types, false), rowFor(row, [], true)]).toEqual([
    row,
    { type: 2, name: "Tank" },
    { name: "Tank" },
  ]);
});

const plain = {
  name: "Tank 7",
  latitude: 0,
  longitude: 0,
  category: 2,
  offline_timeout: "",
  address: "",
  parameter_details: {},
  configurations: [],
};

test("a row is sent with its templates, and for rent with its make and model", () => {
  const row = { type: 2, name: " Tank 7 ", thing_template: 20, machine_info_template: 200 };
  expect(recordOf(row, { is_rental: false, vendor_id: 500, rents: false })).toEqual({
    ...plain,
    vendor_id: 500,
    is_iot_enabled: 1,
    thing_details: {},
    is_rental: false,
    thing_templates: { thing_template: 20, machine_info_template: 200 },
  });
  const own = { type: 2, name: "Tank 7", make: "norval", model: "125 " };
  expect(recordOf(own, { is_rental: true, rents: true })).toEqual({
    ...plain,
    vendor_id: 0,
    is_iot_enabled: 0,
    thing_details: { make: "norval", model: "125" },
    is_rental: true,
  });
});
