import { expect, test } from "vitest";
import type { DevicePageProps } from "@/devices";
import { withFields, withMachine, withOfferedTemplates } from "./draft/changes";
import { draftOf, type ThingDraft } from "./draft/draft";
import type { Basics } from "./load";
import { withCustomer } from "./opening";

const page = { client_id: 1, vendor_id: 1, application_id: 12 } as unknown as DevicePageProps;
const customers = [5, 6, 7].map((id) => ({ id, name: String(id), vendor_id: id === 7 ? 600 : id * 100 }));

/** Each partner offers a template of its own. */
function choose(draft: ThingDraft, id: number) {
  const next = withCustomer(page, { customers } as unknown as Basics, draft, id);
  const offered = [{ id: next.fields.vendorName! }];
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
  const typed = withMachine(tried, { engine_sl_no: "E-7" });
  expect(shown(choose(typed, 5))).toEqual(shown(withMachine(first, { engine_sl_no: "E-7" })));
});

test("between customers of one partner, only the device changes", () => {
  const other = setUp(elsewhere, "125", 31);
  expect(shown(choose(other, 7))).toEqual({
    ...shown(withFields(other, { customerName: 7 })),
    device: undefined,
  });
  expect(shown(choose(choose(other, 7), 6))).toEqual(shown(other));
});
