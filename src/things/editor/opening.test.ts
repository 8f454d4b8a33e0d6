import { expect, test } from "vitest";
import type { ThingCategory } from "@/data/records";
import type { DevicePageProps } from "@/devices";
import { newSystem } from "../shared/systems";
import { withFields, withOfferedTemplates, withThingType } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import type { Basics } from "./load";
import { withCustomer } from "./opening";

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
