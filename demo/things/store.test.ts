import { expect, test } from "vitest";
import { customerOf } from "../customers";
import { devicesOfThing } from "../devices/store";
import { assetsOf } from "../world/assets";
import { addThing, infoOf, saveThing } from "./store";

test("an added thing is silent until it has a device, and a save replaces its attributes", () => {
  const customer = customerOf(3001)!;
  const asset = addThing(
    { name: "Roof DG", category: 18, thing_details: { kva: "25", make: "norval" } },
    customer,
  );
  expect(infoOf(asset)).toMatchObject({ name: "Roof DG", last_data_received_time: 0, configurations: [] });
  expect(assetsOf(customer)).not.toContain(asset);

  const configurations = [{ source_id: 30010002, parameters: [{ destination_key: "vbat" }] }];
  saveThing(asset, { thing_details: { kva: "30" }, configurations });
  const { thing_details, parameters, status_code } = infoOf(asset);
  expect(thing_details).toEqual({ kva: "30" });
  expect(parameters).toMatchObject([{ key: "vbat", value: expect.any(Number) }]);
  expect([status_code, devicesOfThing(asset.id).length]).toEqual([1, 1]);
  expect(assetsOf(customer)).toContain(asset);
});
