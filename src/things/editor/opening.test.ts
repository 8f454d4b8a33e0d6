import { expect, test } from "vitest";
import type { ThingCategory } from "@/data/records";
import type { DevicePageProps } from "@/devices";
import { newSystem } from "../shared/systems";
import { withFields, withOfferedTemplates, withThingType } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import type { Basics } from "./load";
import { withCustomer } from "./opening";
import { partiesOf } from "./parties";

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
  [5, 500],
  [6, 1],
  [7, 7],
])("the thing of customer %i has the partner %i", (customerName, vendorName) => {
  expect(choose(draftOf(), customerName).fields).toMatchObject({ customerName, vendorName });
});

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

test("another type empties a new thing's setup, and keeps its device", () => {
  const next = withThingType(setUp, { id: 19 } as ThingCategory);
  expect(next).toMatchObject({
    fields: { customerName: 5, thingType: 19, thingTemplate: "custom" },
    device: 30,
  });
  expect(next.systems).toEqual({});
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
