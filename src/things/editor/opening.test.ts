import { expect, test } from "vitest";
import type { DevicePageProps } from "@/devices";
import { withFields, withMachine } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import type { Basics } from "./load";
import { withCustomer } from "./opening";

const page = { client_id: 1, vendor_id: 1, application_id: 12 } as unknown as DevicePageProps;
const customers = [5, 6].map((id) => ({ id, name: String(id), vendor_id: id * 100 }));
const choose = (draft: ThingDraft, id: number) =>
  withCustomer(page, { customers } as unknown as Basics, draft, id);

const system = { template_id: 7 } as unknown as ThingDraft["systems"][string];
const first: ThingDraft = {
  ...withFields(choose(draftOf(), 5), { thingType: 18, thingTemplate: "202" }),
  device: 30,
  is_gps_available: true,
  systems: { 1: system },
};
/** Another partner's templates are others, so the setup goes. */
const elsewhere = withFields({ ...choose(first, 6), systems: {} }, { thingTemplate: "custom" });

test("a customer that was only tried takes nothing of a new thing's setup", () => {
  const { formerCustomers: _, ...back } = choose({ ...elsewhere, device: 31, is_gps_available: false }, 5);
  const { formerCustomers: __, ...before } = first;
  expect(back).toEqual(before);
});

test("what was set up for the other customer stays whole", () => {
  const other = withMachine(withFields({ ...elsewhere, systems: { 2: system } }, { thingTemplate: "9" }), {
    kva: "125",
  });
  expect(choose(other, 5)).toMatchObject({
    fields: { thingTemplate: "9" },
    systems: { 2: system },
    machine: { kva: "125" },
    device: 30,
    is_gps_available: true,
  });
});
