import { describe, expect, it } from "vitest";
import type { Customer, SimDetail } from "@/data/records";
import { assignmentOf, choicesFor } from "./assignment";
import { devicesOfSheet, sampleRows } from "./bulk-rows";
import { draftOf, recordOf } from "./device-draft";
import { applicationsFor, buildsFor, shareFirmware } from "./firmware-choices";
import { catalogueOf } from "./rows";
import { simDraftOf, simLines, simsOf } from "./sims";

describe("the serial of a device", () => {
  const types = [
    { id: 1, name: "Gateway", sl_prefix: "AB" },
    { id: 2, name: "Tracker" },
  ];

  it.each(["AB123", "12AB3", "ABAB1", "123 "])("goes back as %s when it wasn't touched", (qr_code) => {
    const stored = { id: 9, qr_code, type_id: 1, description: "Shelf" };
    expect(recordOf(draftOf(stored, types), stored, types)).toEqual({
      serial_no: qr_code,
      device_type: "Gateway",
      description: "Shelf",
    });
  });

  it.each([
    [{ sl_no: "124" }, { serial_no: "AB124" }],
    [{ type: "Tracker" }, { serial_no: "123", device_type: "Tracker" }],
    [{ description: "Box" }, { description: "Box" }],
    [{ description: "" }, { description: "" }],
  ])("is saved with the others when only %j is typed", (typed, changed) => {
    const stored = { id: 9, qr_code: "AB123", type_id: 1, description: "Shelf" };
    expect(recordOf({ ...draftOf(stored, types), ...typed }, stored, types)).toEqual({
      serial_no: "AB123",
      device_type: "Gateway",
      description: "Shelf",
      ...changed,
    });
  });

  it.each([
    ["Gateway", "123", "AB123"],
    ["Gateway", " AB123 ", "AB123"],
    ["Gateway", "AB123", "AB123"],
    ["Gateway", "12AB3", "AB12AB3"],
    ["Tracker", "AB123", "AB123"],
  ])("of a new %s typed as %s is %s", (type, sl_no, serial) => {
    expect(recordOf({ type, sl_no }, undefined, types).serial_no).toBe(serial);
  });
});

describe("SIMs", () => {
  const second = { sim_slot: 2, serial_no: "22", operator: "B" };

  it("are shown by their slot, and by their place only without one", () => {
    expect(simLines([second])).toEqual(["NA", "SIM2 : 22 (B)"]);
    expect(simLines([{ serial_no: "11", operator: "A" }, second])).toEqual([
      "SIM1 : 11 (A)",
      "SIM2 : 22 (B)",
    ]);
  });

  it.each<[SimDetail[], 1 | 2, Partial<SimDetail>[]]>([
    [[second], 1, [second, { sim_slot: 1, serial_no: "new" }]],
    [[second], 2, [{ ...second, serial_no: "new" }]],
    [[{ operator: "A" }], 1, [{ operator: "A", serial_no: "new" }]],
    [
      [],
      2,
      [
        { sim_slot: 1, serial_no: "" },
        { sim_slot: 2, serial_no: "new" },
      ],
    ],
  ])("%j change in slot %i alone, and untouched go back as they came", (sim_details, slot, changed) => {
    const stored = { id: 9, sim_details };
    const draft = simDraftOf(stored);
    expect(simsOf(draft, stored)).toEqual(sim_details);
    const typed = { ...draft, [slot]: { ...draft[slot], serial_no: "new" } };
    expect(simsOf(typed, stored)).toMatchObject(changed);
  });

  it("that were taken out leave their slot empty", () => {
    const typed = { 1: {}, 2: { serial_no: "", operator: "" } };
    expect(simsOf(typed, { id: 9, sim_details: [second] })).toEqual([
      { sim_slot: 2, serial_no: "", operator: "" },
    ]);
  });
});

describe("a sheet of devices", () => {
  type Line = [row: number, serial: string | number | null, type: string | null];
  const read = (lines: Line[]) =>
    devicesOfSheet(
      lines.map(([row, serial, type]) => ({
        row,
        cells: { "Device serial no": serial, "Device type": type, Description: "Spare" },
      })),
    );

  it.each<[string, ...Line[]]>([
    ["Duplicate Device serial no found at row no - 2", [2, 77, "T"], [3, null, "T"], [5, "77", "T"]],
    ["No Device serial no at row no - 4", [2, "A", "T"], [4, 0, "T"]],
    ["No Device type at row no - 3", [3, "A", " "]],
    [
      "Device serial no at row no - 2 is too long for a number: please format it as text",
      [2, 8_991_012_345_678_901_000, "T"],
    ],
  ])("is refused whole: %s", (problem, ...lines) => expect(read(lines)).toEqual({ problem }));

  it("can be the sample as it is", () => {
    const types = [
      { id: 1, name: "Gateway", sl_prefix: "AB" },
      { id: 2, name: "Tracker" },
    ];
    const [titles = [], ...examples] = sampleRows(types);
    const records = examples.map((cells, place) => ({
      row: place + 2,
      cells: Object.fromEntries(titles.map((title, at) => [title, cells[at]!])),
    }));
    expect(devicesOfSheet(records)).toEqual({
      devices: [
        { serial_no: "AB000001", device_type: "Gateway", description: "Example device 1" },
        { serial_no: "000002", device_type: "Tracker", description: "Example device 2" },
      ],
    });
  });

  it("gives serials as the cells hold them", () => {
    const records = [
      { row: 2, cells: { "Device serial no": "007", "Device type": "Gateway", Description: " Shelf " } },
      { row: 3, cells: { "Device serial no": 8, "Device type": "Tracker", Description: null } },
    ];
    expect(devicesOfSheet(records)).toEqual({
      devices: [
        { serial_no: "007", device_type: "Gateway", description: "Shelf" },
        { serial_no: 8, device_type: "Tracker" },
      ],
    });
  });
});

describe("an assignment", () => {
  const applications = [16, 18].map((id) => ({ id, name: `Application ${id}` }));
  const customer: Customer = {
    id: 30,
    name: "Mill",
    vendor_id: 11,
    applications: [16],
    access_applications: [18],
  };

  it.each([
    [{ customer_type: [5] }, [16, 18], 1],
    [{ customer_type: [4] }, [18], 30],
    [{ vendor_id: undefined }, [16], 30],
  ])("to %o offers %j and names vendor %i", (facts, offered, vendor) => {
    const chosen = { ...customer, ...facts };
    expect(choicesFor(chosen, { customers: [], applications }).applications.map(({ id }) => id)).toEqual(
      offered,
    );
    expect(assignmentOf([], chosen, { application_id: 16, vendor_id: 1 }, 11).device_vendor_id).toBe(vendor);
  });

  it("always makes things for the client that asks for it", () => {
    expect(assignmentOf([], customer, { application_id: 16 }, 392).convert_device_to_things).toBe(true);
  });
});

describe("firmware", () => {
  const firmwares = [
    { id: 1, is_release: 1, product_models: [3], circuit_versions: [2] },
    { id: 2, is_release: 1, product_models: [4], circuit_versions: [2] },
    { id: 3, is_release: 1, product_models: [3], circuit_versions: [1] },
    { id: 4, is_release: 0, product_models: [3], circuit_versions: [2] },
  ];
  const device = { id: 1, type_id: 1, application_id: 16, product_model: "3", circuit_version: "2" };

  it.each([
    [1, [1]],
    [11, [2, 1]],
    [5, [3, 2, 1]],
    [60, []],
  ])("for type %i is one of %j", (type_id, ids) => {
    const types = [1, 11, 5].map((id) => ({ id, firmwares }));
    // A board of version 2.1 takes the builds for version 2.
    const built = { ...device, type_id, circuit_version: "2.1" };
    expect(buildsFor(built, types, "release").map(({ value }) => value)).toEqual(ids);
  });

  it("of a device without a customer is offered for what its type can run", () => {
    const applications = [17, 16, 18, 20].map((id) => ({ id, name: id === 18 ? "Energy" : `Fleet ${id}` }));
    const device_types = [{ id: 1, name: "Gateway", apps: ["16", 17, "18"] }];
    const catalogue = catalogueOf({ status: "success", applications, device_types } as never);
    expect(applicationsFor(device, catalogue).map(({ name }) => name)).toEqual(["Energy", "Fleet 16"]);
  });

  it.each([
    [17, "assigned", false],
    [undefined, "assigned", false],
    [17, "unassigned", true],
    [undefined, "unassigned", true],
  ] as const)("is offered for a partner's device (application %s) that is %s: %s", (...row) => {
    const [application_id, assignment, isOffered] = row;
    expect(shareFirmware([{ ...device, application_id }], assignment)).toBe(isOffered);
  });

  it.each([
    [{ product_model: 3, circuit_version: 2 }, true],
    [{ product_model: 4 }, false],
    [{ circuit_version: 1 }, false],
    [{ type_id: 2 }, false],
    [{ application_id: 18 }, false],
  ])("is shared with a device of %o: %s", (other, isShared) => {
    expect(shareFirmware([device, { ...device, ...other }], "assigned")).toBe(isShared);
  });
});
