import { afterEach, expect, test, vi } from "vitest";
import { field, formOf } from "@demo/forms";
import { CustomerSpecificIds } from "@/data/access";
import type { ThingCategory } from "@/data/records";
import { fakeAnswers } from "@/data/requests/fake-answers";
import type { DevicePageProps } from "@/devices";
import { newSystem } from "../shared/systems";
import { withFields, withOfferedTemplates, withThingType } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import { templateIdOf } from "../shared/systems";
import { type Basics, thingTypeOptions } from "./load";
import { fieldNamesOf } from "./machine-forms";
import { openEditor, withCustomer } from "./opening";
import { listPathOf, partiesOf } from "./parties";

afterEach(() => vi.unstubAllGlobals());

const page = { client_id: 1, vendor_id: 1, application_id: 12 } as unknown as DevicePageProps;
const basics = {
  customers: [
    { id: 5, vendor_id: 500 },
    { id: 6, vendor_id: 0 },
    { id: 7, vendor_id: 600, customer_type: [4] },
  ],
  partners: [{ id: 1 }, { id: 500 }, { id: 600 }],
} as unknown as Basics;
const choose = (draft: ThingDraft, id: number) => withCustomer(page, basics, draft, id);

test.each([
  [5, 500, false],
  [6, 1, false],
  [7, 7, true],
])(
  "the thing of customer %i has the partner %i, and is for rent: %s, whoever was chosen before",
  (customerName, vendorName, is_rental) => {
    for (const before of [draftOf(), choose(draftOf(), 5), choose(draftOf(), 7)])
      expect(choose(before, customerName)).toMatchObject({ fields: { customerName, vendorName }, is_rental });
  },
);

const system = { ...newSystem(18), system_config: { template_id: "101" } };
const setUp: ThingDraft = {
  ...withFields(choose(draftOf(), 5), { thingType: 18, thingTemplate: "201" }),
  systems: { 1: system },
  device: 30,
};

test("with another partner a new thing loses only what that one doesn't offer", () => {
  const next = choose(setUp, 6);
  const offered = { thingTemplates: [], machineTemplates: [], systemTemplates: [{ id: 101 }] };
  expect(withOfferedTemplates(next, offered)).toMatchObject({
    fields: { thingTemplate: "custom" },
    systems: { 1: system },
    device: 30,
  });
  expect(withOfferedTemplates(next, { ...offered, systemTemplates: [] }).systems).toEqual({});
});

test("another type empties a new thing's setup, and keeps its name, place and device and that it is for rent", () => {
  const entered = { thingName: "Yard", latitude: "12.97", longitude: "77.59", address: "Gate 2" };
  const rated = { ...setUp, is_rental: true, machine: { kva: "125" }, machine_info_template: "301" };
  const named = withFields(rated, entered);
  const next = withThingType(named, { id: 19 } as ThingCategory);
  expect(next).toMatchObject({
    is_rental: true,
    fields: { ...entered, customerName: 5, thingType: 19, thingTemplate: "custom" },
    device: 30,
  });
  expect([next.systems, next.machine, next.machine_info_template]).toEqual([{}, {}, "custom"]);
});

/** Who is signed in, and who asks for what of a thing of customer 5, whose partner is 500. */
test.each<[string, number, number, boolean, Partial<ReturnType<typeof partiesOf>>]>([
  [
    "the platform's staff",
    12,
    1,
    false,
    { holder: 5, supplier: 500, templatesOwner: 500, detailsOwner: 5, limiter: 500, assigner: 5 },
  ],
  [
    "the platform's staff, for rent",
    12,
    1,
    true,
    { holder: 5, supplier: 5, templatesOwner: 5, detailsOwner: 1, limiter: 500, assigner: 5 },
  ],
  [
    "a partner",
    17,
    500,
    false,
    { holder: 5, supplier: 500, templatesOwner: 500, detailsOwner: 5, limiter: 500, assigner: 500 },
  ],
  [
    "a partner, for rent",
    17,
    500,
    true,
    { holder: 500, supplier: 500, templatesOwner: 500, detailsOwner: 500, limiter: 500, assigner: 500 },
  ],
  [
    "the customer",
    16,
    5,
    false,
    { holder: 5, supplier: 500, templatesOwner: 5, detailsOwner: 5, limiter: 5, assigner: 5 },
  ],
])(
  "what %s asks for and saves goes under these names",
  (_, application_id, client_id, is_rental, parties) => {
    const viewer = { client_id, application_id, match: { params: {} }, location: { search: "" } };
    const draft = withFields(
      { ...draftOf(), is_rental },
      { customerName: 5, vendorName: 500, thingType: 18 },
    );
    const { holder: customer } = parties;
    expect(partiesOf(viewer as unknown as DevicePageProps, draft)).toEqual({
      ...parties,
      customer,
      category: 18,
      application: 16,
      lessor: undefined,
    });
  },
);

const category = (id: number, name: string, more = {}) => ({ id, name, ...more });
const allCustomers = {
  customers: [
    { id: 5, vendor_id: 500, status: "active" },
    { id: 6, vendor_id: 500, status: "archived" },
    { id: 500, is_vendor: 1, status: "active", customer_type: [2] },
    { id: 600, is_vendor: 1, status: "active", customer_type: [4] },
    { id: 9, vendor_id: 0, status: "active" },
  ],
};
const answers = {
  "clients/1/customers/list": allCustomers,
  "clients/500/customers/list": { customers: [...allCustomers.customers.slice(0, 2), { id: 7 }] },
  "clients/600/customers/list": { customers: [{ id: 8, vendor_id: 600 }] },
  "clients/700/customers/list": { customers: [{ id: 9, vendor_id: 700 }] },
  "applications/12/thing-categories/list": {
    things_categories: [
      category(18, "lift"),
      category(19, "Crane", { is_available_for_rent: true }),
      category(20, "Tank", { is_available_for_rent: true }),
      category(21, "Of another application"),
    ],
    applications: [
      { id: 12, categories: [21] },
      { id: 16, categories: [18, 19, 20] },
    ],
  },
  "customers/500/details": { allowed_thing_categories: ["18", "19"] },
  "customers/5/details": { allowed_thing_categories: [20] },
};
const viewing = (client_id: number, application_id: number, more = {}) =>
  ({ client_id, application_id, match: { params: {} }, location: { search: "" }, ...more }) as never;
const every = ["Crane", "lift", "Tank"];

test.each<[string, never, customers: number[], chosen: object, types: string[]]>([
  ["staff", viewing(1, 12), [5, 600, 9], {}, every],
  [
    "staff at a customer",
    viewing(1, 12, { match: { params: { customer_id: "5" } } }),
    [5, 600, 9],
    { customerName: 5, vendorName: 500 },
    ["Crane", "lift"],
  ],
  [
    "staff at a partner that rents out",
    viewing(1, 12, { location: { search: "?customer_id=600" } }),
    [5, 600, 9],
    { customerName: 600, vendorName: 600, is_rental: true },
    ["Crane", "Tank"],
  ],
  [
    "staff at a customer without another partner",
    viewing(1, 12, { customer_id: 9 }),
    [5, 600, 9],
    { customerName: 9, vendorName: 1 },
    every,
  ],
  ["staff at an archived customer", viewing(1, 12, { customer_id: 6 }), [5, 600, 9], {}, every],
  ["a partner", viewing(500, 17, { customer_type: [2] }), [5, 7], {}, ["Crane", "lift"]],
  [
    "a partner of one customer",
    viewing(700, 17, { customer_type: [2] }),
    [9],
    { customerName: 9, vendorName: 700 },
    every,
  ],
  [
    "a partner that rents out",
    viewing(600, 17, { customer_type: [4] }),
    [600, 8],
    { customerName: 600, vendorName: 600, is_rental: true },
    ["Crane", "Tank"],
  ],
  ["a customer", viewing(5, 16, { vendor_id: 500 }), [5], { customerName: 5, vendorName: 500 }, ["Tank"]],
])(
  "a new thing of %s begins with its customer and partner, and is offered the types that these may have",
  async (_, viewer, customers, chosen, types) => {
    vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
    const { basics: known, choices, draft } = await openEditor(viewer);
    expect(known.customers.map(({ id }) => id)).toEqual(customers);
    const { customerName, vendorName } = draft.fields;
    const { is_rental } = draft;
    expect({ customerName, vendorName, is_rental }).toEqual({ is_rental: false, ...chosen });
    const offered = thingTypeOptions(known, choices.allowed, is_rental, false);
    expect(offered.map(({ name }) => name)).toEqual(types);
  },
);

const listed = { enabled_features: ["ThingManagement:ThingList"] };
const within = { is_application_filter: true, customer_id: 5, match: { params: { application_id: "18" } } };
test.each<[string, path: string, never]>([
  ["a partner", "/iot-platform/things", viewing(500, 17, listed)],
  [
    "a partner inside a customer",
    "/iot-platform/customer-management/5/applications/18/things/list",
    viewing(500, 17, { ...listed, ...within }),
  ],
  [
    "a partner who only manages customers",
    "/iot-platform/customer-management/",
    viewing(500, 17, { enabled_features: [] }),
  ],
])("from the editor %s goes back to %s", (_, path, viewer) => expect(listPathOf(viewer)).toBe(path));

test("the air-quality brand has names of its own for its stations", () => {
  const categories = [category(22, "AAQMS"), category(23, "IAQMS"), category(24, "Tank")];
  const known = { categories, offered: [22, 23, 24] } as unknown as Basics;
  expect(thingTypeOptions(known, undefined, false, true).map(({ name }) => name)).toEqual([
    "Indoor AQ Monitor",
    "Outdoor AQ Monitor",
    "Tank",
  ]);
});

test.each([
  [18, ["kva", "make"]],
  [22, ["topology"]],
])("things of type %i of the air-quality brand's customers are described by %j", async (type, fields) => {
  const thing_category_details = {
    mandatory: formOf(field("kva", "KVA *")),
    basic: formOf(field("make", "Make")),
  };
  const platform = fakeAnswers({
    ...answers,
    "things/7/details": { id: 7, name: "Set", category: type, vendor_id: CustomerSpecificIds.pellmoraVendor },
    [`thing-categories/${type}/details`]: { thing_category_details },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const match = { params: { customer_id: "5", application_id: "16", thing_id: "7" } };
  const viewer = viewing(5, 16, { vendor_id: CustomerSpecificIds.pellmoraVendor, match });
  expect(fieldNamesOf((await openEditor(viewer)).choices.forms)).toEqual(expect.arrayContaining(fields));
});

test("a stored thing opens with its own templates and partner, or its customer's where it names none, and with the system of its named fuel sensor", async () => {
  const details = {
    id: 7,
    name: "Set",
    category: 18,
    vendor_id: 0,
    thing_templates: { thing_template: 201, machine_info_template: 301 },
    configurations: [
      { source_id: 30, parameters: [], system_details: { template_id: 101, fuel_sensor_name: "3" } },
    ],
  };
  const platform = fakeAnswers({
    ...answers,
    "clients/5/applications/16/things/7/details": details,
    "clients/5/applications/16/devices/list": { devices: [{ id: 30, type_id: 1, product_model: "9411" }] },
    "clients/500/applications/16/thing-categories/18/system-templates/list": {
      template_list: [{ id: 103, name: "Capvel", template_key: "3" }],
    },
    "clients/5/applications/16/thing-categories/18/system-templates/103/details": {
      template_details: { fuel_sensor_type: "pressure" },
    },
  });
  vi.stubGlobal("fetch", platform.fetch);
  const params = { customer_id: "5", application_id: "16", thing_id: "7" };
  const { draft } = await openEditor(viewing(1, 12, { match: { params } }));
  expect(draft).toMatchObject({
    fields: { customerName: 5, vendorName: 500, thingType: 18, thingTemplate: "201" },
    machine_info_template: "301",
    device: 30,
    is_gps_available: true,
    machine: { fuel_sensor_type: "pressure" },
  });
  expect(Object.values(draft.systems).map(templateIdOf)).toEqual(["101", "103"]);
  details.vendor_id = 600;
  const ofOther = await openEditor(viewing(1, 12, { match: { params } }));
  expect(ofOther.draft.fields).toMatchObject({ customerName: 5, vendorName: 600 });
  // Inside the customer who rents it, its address names its owner, too.
  const rented = {
    match: { params: { ...params, customer_id: "20" } },
    location: { search: "?customer_id=5" },
  };
  const atRenter = await openEditor(viewing(1, 12, rented));
  expect(atRenter.draft.fields).toMatchObject({ customerName: 5, thingName: "Set" });
});
