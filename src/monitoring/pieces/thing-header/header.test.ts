import { describe, expect, it } from "vitest";
import type { Thing, ThingCategory } from "@/data/records";
import { headerRecordOf } from "./header";
import { thingStateOf } from "../widgets/ThingSelectDrawer";

const generators: ThingCategory = {
  id: 18,
  name: "DG Set",
  is_thing_details: true,
  status_options: ["Running", "Stopped"],
};
const stations: ThingCategory = { id: 21, name: "CEMS", status_options: ["Online", "Offline"] };
const headerOf = (thing: Partial<Thing>, time = 0) =>
  headerRecordOf(
    { id: 1, name: "Thing", category: 18, ...thing },
    { thing_id: 1, time, data: {}, OnOffStatus: "1" },
    [generators, stations],
    undefined,
    undefined,
    { norval: "Norval" },
  );

describe("the header", () => {
  it.each<[string, Partial<Thing>, string[]]>([
    [
      "a machine with all details",
      { thing_details: { make: "A", model: "B", serial_no: "C", kva: 20 } },
      ["DG Set", "Make: A", "Model: B", "Serial No: C", "20 kva"],
    ],
    [
      "a make that has a name",
      { thing_details: { make: "norval" } },
      ["DG Set", "Make: Norval", "Model: NA"],
    ],
    [
      "one with hardly any",
      { thing_details: { serial_no: null as never } },
      ["DG Set", "Make: NA", "Model: NA"],
    ],
    ["a kind that shows none", { category: 21, thing_details: { make: "A" } }, ["CEMS"]],
    ["an unknown kind", { category: 999, thing_details: { make: "A" } }, []],
  ])("tells of %s", (_, thing, details) => {
    expect(headerOf(thing).thing_details.map(({ name, value }) => name + value)).toEqual(details);
  });

  it("says when the data came, or that none did", () => {
    expect(headerOf({}).date).toBe("No Data Received");
    expect(headerOf({}, 1_705_054_020).date).toBe("12 Jan 2024, 10:07");
  });
});

describe("the state of a thing", () => {
  it.each([
    ["1", "Running", "Online"],
    ["0", "Stopped", "Online"],
    ["", "Stopped", "Online"],
    ["2", "Offline", "Offline"],
  ])("%o reads %s, or %s without a machine", (onOffStatus, ofMachine, ofOthers) => {
    expect(thingStateOf({ onOffStatus, status_option_includes_stopped: true })?.text).toBe(ofMachine);
    expect(thingStateOf({ onOffStatus })?.text).toBe(ofOthers);
    expect(thingStateOf({ onOffStatus, no_status: true })).toBeNull();
  });
});
