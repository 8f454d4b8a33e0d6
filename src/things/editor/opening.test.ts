import { expect, test } from "vitest";
import type { ThingCategory } from "@/data/records";
import type { DevicePageProps } from "@/devices";
import { withFields, withMachine, withOfferedTemplates, withPartner, withThingType } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import type { Basics } from "./load";
import { withCustomer } from "./opening";

const page = { client_id: 1, vendor_id: 1, application_id: 12 } as unknown as DevicePageProps;
const customers = [5, 6, 7].map((id) => ({ id, name: String(id), vendor_id: id === 7 ? 600 : id * 100 }));

/** Each partner offers a template of its own, unless all offer the same. */
function choose(draft: ThingDraft, id: number, same?: number[]) {
  const next = withCustomer(page, { customers } as unknown as Basics, draft, id);
  const offered = (same ?? [next.fields.vendorName!]).map((one) => ({ id: one }));
  return withOfferedTemplates(next, {
    thingTemplates: offered,
    machineTemplates: offered,
    systemTemplates: offered,
  });
}

function setUp(draft: ThingDraft, kva: string, device: number): ThingDraft {
  const template_id = draft.fields.vendorName!;
  const system = { system_config: { template_id }, assigned: { general: [], fault: [] } };
  return {
    ...withMachine(withFields(draft, { thingTemplate: String(template_id) }), { kva }),
    filled: { values: { kva }, before: {} },
    systems: { 1: system } as unknown as ThingDraft["systems"],
    device,
    is_gps_available: device === 30,
  };
}

const shown = ({ fields, machine, systems, device, is_gps_available }: ThingDraft) => ({
  fields,
  machine,
  systems,
  device,
  is_gps_available,
});

const first = setUp(withFields(choose(draftOf(), 5), { thingType: 18 }), "250", 30);
const elsewhere = choose(first, 6);

test.each<[string, ThingDraft]>([
  ["as it was", elsewhere],
  ["set up anew", setUp(elsewhere, "125", 31)],
  ["set up anew, and a third one", choose(setUp(elsewhere, "125", 31), 7)],
])("another customer that was only tried, %s, takes nothing of a new thing's setup", (_, tried) => {
  expect(tried.fields.thingTemplate).not.toBe("500");
  for (const typed of [{ engine_sl_no: "E-7" }, { kva: "260" }])
    expect(shown(choose(withMachine(tried, typed), 5))).toEqual(shown(withMachine(first, typed)));
});

test("another partner and another type that were only tried take nothing, either", () => {
  const [generator, tank] = [18, 19].map((id) => ({ id }) as ThingCategory);
  const tried = withThingType(setUp(elsewhere, "125", 31), tank);
  expect(shown(withThingType(choose(tried, 5), generator))).toEqual(shown(first));
  const other = { ...withPartner(first, 600), device: undefined };
  expect(shown(withPartner(other, 500))).toEqual(shown(first));
});

test("what only came along to a partner gives way to what was set up since", () => {
  const both = [500, 600];
  const back = choose(choose(first, 6, both), 5, both);
  const anew = withFields(withMachine(back, { kva: "125" }), { thingTemplate: "600" });
  expect(choose(anew, 6, both)).toMatchObject({ fields: { thingTemplate: "600" }, machine: { kva: "125" } });
  const late = setUp(choose(choose(draftOf(), 5), 6), "125", 31);
  expect(choose(late, 5, both)).toMatchObject({ fields: { thingTemplate: "600" }, systems: late.systems });
});

test("between customers of one partner, only the device changes", () => {
  const other = setUp(elsewhere, "125", 31);
  expect(shown(choose(other, 7))).toEqual({
    ...shown(withFields(other, { customerName: 7 })),
    device: undefined,
  });
  expect(shown(choose(choose(other, 7), 6))).toEqual(shown(other));
});
