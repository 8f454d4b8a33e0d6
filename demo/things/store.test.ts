/*
 * Checks how saving a thing affects its attributes, its devices and their sync state. The tests
 * work on the seeded customers of the shared in-memory world, so the things they pick must have
 * the devices and ids that the seeds give them, and their changes last for the rest of the file.
 */
import { expect, test } from "vitest";
import { customerOf } from "../customers";
import { deviceOf, devicesOfThing } from "../devices/store";
import { assetsOf } from "../world/assets";
import { addThing, infoOf, saveThing } from "./store";

test("an added thing is silent until it has a device, and a save replaces its attributes", () => {
  const customer = customerOf(3001)!;
  const asset = addThing(
    { name: "Roof DG", category: 18, thing_details: { kva: "25", make: "norval" } },
    customer,
  );
  expect(infoOf(asset)).toMatchObject({ name: "Roof DG", last_data_received_time: 0, configurations: [] });
  // Being added isn't enough to be listed in the world; the same check turns positive at the end,
  // once a device is fitted.
  expect(assetsOf(customer)).not.toContain(asset);

  const configurations = [{ source_id: 30010002, parameters: [{ destination_key: "vbat" }] }];
  // The make is left out on purpose: its absence afterwards shows that attributes are replaced,
  // not merged.
  saveThing(asset, { thing_details: { kva: "30" }, configurations });
  const { thing_details, parameters, status_code } = infoOf(asset);
  expect(thing_details).toEqual({ kva: "30" });
  expect(parameters).toMatchObject([{ key: "vbat", value: expect.any(Number) }]);
  expect([status_code, devicesOfThing(asset.id).length]).toEqual([1, 1]);
  expect(assetsOf(customer)).toContain(asset);
});

test("a device is out of sync once its own configuration has changed", () => {
  // This thing was chosen because it has two configurations with a device each, so one can change
  // while the other stays.
  const asset = assetsOf(customerOf(3001)!).find(({ id }) => id === 30010006)!;
  const [first, second] = infoOf(asset).configurations!;
  const states = () => [first!, second!].map(({ source_id }) => deviceOf(source_id)!.device_sync_status);
  // Sending back equal configurations along with a new name must not disturb the devices.
  saveThing(asset, { name: "Renamed", configurations: [first!, second!] });
  expect(states()).toEqual(["in_sync", "in_sync"]);
  // Only the second configuration differs, so only its device may fall out of sync.
  saveThing(asset, { configurations: [first!, { ...second!, system_details: { template_id: "101" } }] });
  expect(states()).toEqual(["in_sync", "not_in_sync"]);
});

test("a station's analysers are those that were saved last", () => {
  const station = assetsOf(customerOf(3008)!).find(({ id }) => id === 30080001)!;
  // Takes the parts out and saves the rest. If seeded attributes were still mixed in after a save,
  // the parts would come back.
  const { parts: _, ...thing_details } = infoOf(station).thing_details!;
  saveThing(station, { thing_details });
  expect(infoOf(station).thing_details).toEqual(thing_details);
});
