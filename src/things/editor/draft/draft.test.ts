import { describe, expect, test } from "vitest";
import type { ParameterEntry, SystemConfiguration, ThingCategory, ThingInfo } from "@/data/records";
import { keysOf } from "../../shared/catalogue";
import { newSystem } from "../../shared/systems";
import { shownSystems, withFormValues } from "../../systems/edits";
import {
  renderThingTemplate,
  resetData,
  sensorTemplateOf,
  withFields,
  withOfferedTemplates,
  withSensorSystem,
  withSystemTemplates,
} from "./changes";
import { asFirst, draftOf, type ThingDraft } from "./draft";
import { handleMachineInfoTemplateChange, withMachine } from "./machine";
import { problemOf, recordOf } from "./record";

const category: ThingCategory = {
  id: 18,
  name: "Any",
  parameter_details: [
    ...["x", "y", "z", "so2", "lat", "long"].map((key) => ({ key, default_unit: "V" })),
    { key: "trip", type: "fault" },
    { key: "sum", source: "derived_optional", derived_from: ["z"] },
  ].map((parameter, index) => ({ ...parameter, destination_key: parameter.key, order: index + 1 })),
};

const entry = (destination_key: string, more = {}): ParameterEntry => ({ destination_key, ...more });

const on = (
  source_id: number | string,
  system_details: SystemConfiguration["system_details"],
  ...parameters: ParameterEntry[]
) => ({
  source_id,
  source_type: "device",
  parameters,
  system_details,
});

const ratings = { kva: "125", capacity: 250, dg_type: "diesel" };

const thing = (configurations: SystemConfiguration[], more: Partial<ThingInfo> = {}): ThingInfo => ({
  id: 7,
  customer_id: 3,
  name: "Set",
  category: 18,
  latitude: 12.97,
  longitude: 77.59,
  address: "Gate 2",
  vendor_id: 11,
  offline_timeout: 600,
  parameter_details: [],
  is_rental: 0,
  is_iot_enabled: 1,
  thing_templates: { thing_template: 0, machine_info_template: "301" },
  configurations,
  ...more,
  thing_details: {
    ...ratings,
    dg_lock_status: "1",
    commissioning_date: "2024-03-01",
    config_mode: "advanced",
    ...more.thing_details,
  },
});

const twoSystems = thing([
  on(
    5,
    { template_id: 101, fuel_sensor_name: "3", baud_rate: 9600, retries: 2 },
    entry("x", { address: "1", multiplier: 2 }),
    entry("trip", { address: "9" }),
    entry("retired"),
  ),
  on(
    "5",
    { template: 102, priority: "2" },
    entry("y", { is_active: 0, note: "kept" }),
    entry("x", { multiplier: 3 }),
  ),
]);
const twoDevices = thing([
  on(5, {}, entry("x")),
  on(9, null, entry("y", { is_active: 1 })),
  on(5, undefined, entry("trip")),
]);
const station = thing([on(5, {}, entry("so2"), entry("x"))], {
  category: 21,
  thing_details: {
    camera_id: 44,
    stream_url: "rtsp://yard",
    parts: [{ serial_no: "A1", parameters_measured: ["so2", "x"], fitted: 2020 }],
    cpcb_data_push_details: { push_data: 1, analyzers: { A1: " 17", gone: "3" } },
    spcb_data_push_details: { server_type: "2", parameter_details: [{ name: "so2", analyzer_id: "1" }] },
    calibration: { so2: { check_duration: 125, cyl_conc_in_ppm: 2.5 }, zero: { cyl_no: "Z" } },
  },
});

const open = (stored: ThingInfo) => asFirst(draftOf(stored, category));
const keysIn = (draft: ThingDraft) =>
  recordOf(draft).configurations!.map(
    ({ source_id, parameters }) => `${source_id}: ${parameters!.map((one) => one.destination_key).join(" ")}`,
  );

test("parameters are listed by their order, however the category has them", () => {
  const parameter_details = category.parameter_details!.slice(0, 3).reverse();
  expect(keysOf(draftOf(undefined, { ...category, parameter_details }).catalogue.general)).toEqual([
    "x",
    "y",
    "z",
  ]);
});

test.each<[string, ThingInfo]>([
  ["two systems, a fuel sensor and fault addresses", twoSystems],
  [
    "a position",
    thing([on(5, { template_id: "143" }, entry("lat"), entry("long"), entry("z"), entry("sum"))], {
      category: 67,
    }),
  ],
  ["two devices", twoDevices],
  ["what could be calculated, and is not", thing([on(5, {}, entry("z"))])],
  [
    "a list of systems, for rent",
    thing([on(5, [{ system_id: 0, port: 502 }, { system_id: 1 }], entry("x"))], {
      is_rental: 1,
      rented_to: 8,
    }),
  ],
  ["analysers, data push and calibration", station],
  [
    "a flow meter's board",
    thing([on(5, [], entry("x"))], {
      category: 86,
      thing_details: { wrd_data_push_details: { site_id: "4" } },
    }),
  ],
  ["no device", thing([])],
])("renaming a thing with %s changes nothing else", (_, stored) => {
  const { id: _id, customer_id: _customer, ...expected } = structuredClone(stored);
  expect(recordOf(withFields(open(stored), { thingName: "New" }))).toEqual({ ...expected, name: "New" });
});

test("a generator whose IoT is switched off is only described: it has neither device nor templates", () => {
  const { id: _id, customer_id: _customer, thing_templates: _templates, ...expected } = twoSystems;
  const off = withFields(open(twoSystems), { is_iot_enabled: false });
  expect(recordOf(off)).toEqual({ ...expected, is_iot_enabled: 0, configurations: [] });
});

test("a thing whose place is emptied has none, and not one in the ocean", () => {
  const emptied = withFields(open(twoSystems), { latitude: "", longitude: "" });
  expect(recordOf(emptied)).toMatchObject({ latitude: "", longitude: "" });
});

test('a stored thing whose template is changed to "Custom" keeps all that is set up', () => {
  const thing_templates = { thing_template: 201, machine_info_template: "301" };
  const stored = thing(twoSystems.configurations!, { thing_templates });
  const { id: _id, customer_id: _customer, ...expected } = stored;
  expect(recordOf(resetData(open(stored), "custom"))).toEqual({
    ...expected,
    thing_templates: { ...thing_templates, thing_template: "custom" },
  });
});

test("a stored thing keeps its templates where another partner offers none", () => {
  const none = { thingTemplates: [], machineTemplates: [], systemTemplates: [] };
  expect(recordOf(withOfferedTemplates(open(twoSystems), none))).toEqual(recordOf(open(twoSystems)));
});

describe("changes are laid over the stored record", () => {
  test("a tick, a fault's address and a port", () => {
    const draft = open(twoSystems);
    const first = draft.systems[1]!;
    const system = {
      ...first,
      hardware_interface: { baud_rate: 4800 },
      param_values: { ...first.param_values, fault: { trip: { address: "10" } } },
    };
    const [one, two] = recordOf({
      ...draft,
      systems: { ...draft.systems, 1: system },
      selection: { general: ["x", "y"], fault: ["trip"] },
    }).configurations!;
    expect(one!.system_details).toEqual({
      template_id: 101,
      fuel_sensor_name: "3",
      baud_rate: 4800,
      retries: 2,
    });
    expect(one!.parameters![1]).toEqual(entry("trip", { address: "10" }));
    expect(two!.parameters![0]).toEqual(entry("y", { is_active: 1, note: "kept" }));
  });

  test.each([
    [6, ["6: x", "9: y", "6: trip"]],
    [undefined, ["9: y"]],
  ])("device %s takes the place of the first one only", (device, expected) => {
    expect(keysIn({ ...open(twoDevices), device })).toEqual(expected);
  });

  test("a fuel sensor gets its own system once, and the others stay", () => {
    const templates = [{ id: 103, name: "Sensor", template_key: "3" }];
    const draft = withSensorSystem(open(twoSystems), {
      id: "103",
      details: { param_values: { general: { z: { address: "4" } } } },
    });
    expect(sensorTemplateOf(open(twoSystems), templates)?.id).toBe(103);
    const edited = { ...draft, settings: { ...draft.settings, z: { offset: "1" } } };
    expect(keysIn(edited)).toEqual(["5: retired x trip sum", "5: y x", "5: z"]);
    expect(
      sensorTemplateOf(open({ ...twoSystems, ...recordOf(edited) } as ThingInfo), templates),
    ).toBeUndefined();
  });

  test.each([
    ["alone", [{ fuel_sensor_name: "3" }]],
    ["before a template", [{ template_id: "custom", fuel_sensor_name: "3" }, { template_id: 102 }]],
    ["after one", [{ template_id: 101, fuel_sensor_name: "3" }, { template_id: "custom" }]],
  ])("a system that is set up by hand, %s, loses nothing to a named fuel sensor", (_, systems) => {
    const stored = thing(systems.map((system) => on(5, system, entry("x", { address: "41234" }))));
    const templates = [{ id: 103, name: "Sensor", template_key: "3" }];
    expect(sensorTemplateOf(open(stored), templates)).toBeUndefined();
  });

  test("a first device fills only the gaps of its machine", () => {
    const draft = open(thing([], { thing_details: { kva: "82", capacity: 180, commissioning_date: 0 } }));
    const dates = { commissioning_date: 86_400, lifetime_runhour_manual_record_time: 172_800 };
    const data = { machine_info: { kva: "125", capacity: "250", model: "N125", ...dates } };
    const described = { data: data as never, systems: [], fillsGaps: true };
    expect(recordOf(renderThingTemplate({ ...draft, device: 5 }, described))).toMatchObject({
      thing_templates: { machine_info_template: "301" },
      thing_details: {
        kva: "82",
        capacity: 180,
        model: "N125",
        commissioning_date: "1970-01-02T00:00:00.000Z",
        lifetime_runhour_manual_record_time: "1970-01-03T00:00:00.000Z",
      },
    });
  });

  test.each([
    ["chosen at once", []],
    ["chosen beside what was set up by hand, which then goes", [{ id: "custom" }]],
  ])(
    "a system template, %s, has all recorded that it reads; position and calculated ones stay",
    (_, kept) => {
      const stored = thing([
        on(
          5,
          { sampling_interval: 60 },
          entry("y", { is_active: 0 }),
          entry("z"),
          entry("lat"),
          entry("long", { is_active: 0 }),
          entry("sum", { is_active: 1 }),
        ),
      ]);
      const details = { param_values: { general: { x: {}, y: {}, z: {} } } };
      const chosen = { id: "101", details };
      const draft = withSystemTemplates(withSystemTemplates(open(stored), [...kept, chosen]), [chosen]);
      const [saved] = recordOf(draft).configurations!;
      expect(
        saved!.parameters!.map(({ destination_key, is_active }) => [destination_key, is_active]),
      ).toEqual([
        ["x", 1],
        ["y", 1],
        ["z", 1],
        ["lat", 1],
        ["long", 0],
        ["sum", 1],
      ]);
    },
  );

  test("a new interval is a number again, and neither an emptied factor nor a system that was only added is stored", () => {
    const read = entry("x", { multiplier: 2 });
    const stored = thing([on(5, { template_id: "custom", sampling_interval: 60 }, read)]);
    const { systems, ...draft } = open(stored);
    const typed = { ...systems[1]!, system_config: { template_id: "custom", sampling_interval: " 30 " } };
    const added = newSystem(18);
    const saved = recordOf({
      ...draft,
      settings: { x: { multiplier: "" } },
      systems: { 1: typed, 2: added },
    });
    expect(saved.configurations).toEqual([
      on(5, { template_id: "custom", sampling_interval: 30 }, entry("x")),
    ]);
  });

  test("of several systems in one configuration the changed one is stored, and the other stays as it is", () => {
    const systems = [
      { system_id: 0, template_id: "custom", sampling_interval: 60, note: "a" },
      { system_id: 1, template_id: 102, sampling_interval: 60, slave_id: 3 },
    ];
    const { systems: read, ...draft } = open(thing([on(5, systems, entry("x"))]));
    const slower = { ...read[2]!, system_config: { ...read[2]!.system_config, sampling_interval: "90" } };
    expect(recordOf({ ...draft, systems: { ...read, 2: slower } }).configurations).toEqual([
      on(5, [systems[0]!, { ...systems[1]!, sampling_interval: 90 }], entry("x")),
    ]);
  });

  test("an unticked gas leaves analyser, board and calibration", () => {
    const draft = { ...open(station), selection: { general: ["x"], fault: [] } };
    const saved = recordOf(draft).thing_details!;
    expect(saved).toMatchObject({
      parts: [{ parameters_measured: ["x"] }],
      spcb_data_push_details: { parameter_details: [] },
    });
    expect(saved["calibration"]).toEqual({});
    expect(draftOf({ ...station, thing_details: saved }).station.calibration).toEqual({});
  });

  test("a gas that is left out takes its own cylinder with it alone, and the last one that of the zero gas", () => {
    const calibration = { so2: { cyl_no: "A" }, x: { cyl_no: "B" }, zero: { cyl_no: "Z" } };
    const attributes = { ...station.thing_details, calibration };
    const draft = open({ ...station, thing_details: attributes });
    const left = (...general: string[]) =>
      recordOf({ ...draft, selection: { general, fault: [] } }).thing_details!["calibration"];
    expect([left("x"), left()]).toEqual([{ x: { cyl_no: "B" }, zero: { cyl_no: "Z" } }, {}]);
  });

  test("two analysers with one serial number can't have different ids at the board", () => {
    const problemWith = (...ids: string[]) => {
      const analysers = ids.map((cpcb_id) => ({ parameters_measured: [], serial_no: "NA", cpcb_id }));
      const draft = open(station);
      return problemOf({ ...draft, station: { ...draft.station, analysers } });
    };
    expect(problemWith("17", "17", "")).toBeUndefined();
    expect(problemWith("17", "18")).toContain("Unique Serial No.");
  });

  test("a changed camera is stored of an effluent station alone", () => {
    const cameraOf = (category: number) => {
      const draft = open({ ...station, category });
      return recordOf({ ...draft, station: { ...draft.station, camera_id: "45" } }).thing_details!.camera_id;
    };
    expect([23, 22].map(cameraOf)).toEqual(["45", 44]);
  });

  test.each([
    [
      {
        cyl_no: "C7",
        check_duration_min: "2",
        check_duration_sec: "30",
        cyl_channel_no: "3",
        cyl_conc_in_ppm: "12.5",
        cyl_conc_factor: "1.25",
      },
      { cyl_no: "C7", check_duration: 150, cyl_channel_no: 3, cyl_conc_in_ppm: 12.5, cyl_conc_factor: 1.25 },
    ],
    [{ check_duration_min: "0", check_duration_sec: "0", cyl_conc_in_ppm: "" }, {}],
  ])("the cylinder %o is stored as %o", (so2, expected) => {
    const draft = open(station);
    const saved = recordOf({ ...draft, station: { ...draft.station, calibration: { so2 } } });
    expect(saved.thing_details!["calibration"]).toEqual({ so2: expected });
  });
});

describe("a new thing", () => {
  const fresh = {
    ...withFields(draftOf(undefined, category), { customerName: 3 }),
    device: 5,
    machine: { ...ratings, engine_sl_no: "E1" },
  };
  const template = (id: string, priority: number, keys: string[], protocol = 1) => ({
    id,
    details: {
      priority,
      protocol_config: { protocolType: protocol },
      param_values: { general: Object.fromEntries(keys.map((key) => [key, { address: 1 }])) },
    },
  });
  const [a, b] = [template("1", 1, ["x", "y"]), template("2", 2, ["y", "z"])];

  test.each([
    [
      [a, b],
      ["5: x sum", "5: y z"],
    ],
    [
      [b, a],
      ["5: y z sum", "5: x"],
    ],
    [
      [a, template("3", 1, ["y", "so2"])],
      ["5: x y", "5: so2"],
    ],
  ])("the higher priority keeps a parameter, else the first system (%#)", (templates, expected) => {
    expect(keysIn(withSystemTemplates(fresh, templates))).toEqual(expected);
  });

  test.each([
    ["A generator", 18, 60],
    ["A station", 22, 45],
    ["A station of another kind", 1, 45],
  ])("%s (type %i) is read every %i seconds", (_, id, sampling_interval) => {
    const draft = { ...draftOf(undefined, { ...category, id }), device: 5 };
    expect(recordOf(withSystemTemplates(draft, [a])).configurations).toMatchObject([
      { system_details: { template_id: "1", sampling_interval } },
    ]);
  });

  test("records all that a template reads, also if it took that over from a system set up by hand", () => {
    const param_values = { general: { x: {}, y: {}, z: {}, so2: {} }, fault: { trip: {} } };
    const [custom, whole] = [{ id: "custom" }, { id: "9", details: { priority: 1, param_values } }];
    const chosen = [[custom], [custom, whole], [whole]].reduce(withSystemTemplates, fresh);
    expect(keysIn(chosen)).toEqual(keysIn(withSystemTemplates(fresh, [whole])));
  });

  test("is sent whole", () => {
    const described = withFields(fresh, {
      vendorName: 11,
      latitude: " 12.97",
      longitude: "77.59",
      address: "Gate 2",
      thingTemplate: "201",
    });
    const rented = withFields({ ...described, is_rental: true }, { rented_to: 8 });
    const record = {
      name: "ESN-E1",
      category: 18,
      latitude: 12.97,
      longitude: 77.59,
      address: "Gate 2",
      vendor_id: 11,
      offline_timeout: "",
      parameter_details: {},
      is_rental: false,
      is_iot_enabled: 1,
      thing_templates: { thing_template: 201, machine_info_template: "custom" },
      thing_details: { ...ratings, engine_sl_no: "E1", genset_sl_no: "", config_mode: "quick" },
      configurations: [
        on(
          5,
          { template_id: "1", sampling_interval: 60, protocol: 1, priority: 0 },
          {
            ...category.parameter_details![0]!,
            destination_key: "x",
            source_unit: "V",
            destination_unit: "V",
            address: 1,
            is_active: 1,
          },
        ),
      ],
    };
    expect(recordOf(withSystemTemplates(described, [template("1", 0, ["x"])]))).toEqual(record);
    expect(recordOf(rented)).toMatchObject({ is_rental: true, rented_to: 8 });
  });

  test("that is a generator without IoT is only described, also if a device was chosen before", () => {
    const off = withFields({ ...fresh, mode: "advanced" }, { is_iot_enabled: false });
    expect(recordOf(off)).toEqual({
      name: "ESN-E1",
      category: 18,
      address: "",
      offline_timeout: "",
      parameter_details: {},
      is_rental: false,
      is_iot_enabled: 0,
      thing_details: { ...ratings, engine_sl_no: "E1" },
      configurations: [],
    });
  });

  test("is named after its engine, and a device without systems is saved with its position", () => {
    expect(recordOf(fresh)).toMatchObject({
      name: "ESN-E1",
      is_iot_enabled: 1,
      thing_details: { config_mode: "quick", genset_sl_no: "" },
    });
    expect(keysIn({ ...fresh, is_gps_available: true })).toEqual(["5: lat long"]);
  });

  test("records what was ticked before its device is set up by hand", () => {
    const ticked = { ...fresh, selection: { general: ["x"], fault: ["trip"] } };
    const shown = { ...ticked, systems: shownSystems(ticked, 18) };
    expect(keysIn(withFormValues(shown, "1", "protocol_config", { protocol: "1" }) as ThingDraft)).toEqual([
      "5: x trip",
    ]);
  });

  test("keeps only the templates that its next customer's partner offers", () => {
    const chosen = { ...withSystemTemplates(fresh, [a, b]), machine_info_template: "301" };
    const draft = withFields(chosen, { thingTemplate: "201" });
    const [both, none] = [[{ id: 1 }, { id: 2 }], []];
    const offered = { thingTemplates: [{ id: 201 }], machineTemplates: [{ id: 301 }], systemTemplates: both };
    expect(withOfferedTemplates(draft, offered)).toEqual(draft);
    // Nobody knows what is offered where the lists didn't come.
    expect(withOfferedTemplates(draft, {})).toEqual(draft);
    const next = withOfferedTemplates(draft, {
      thingTemplates: none,
      machineTemplates: none,
      systemTemplates: [{ id: 2 }],
    });
    expect(recordOf(next).thing_templates).toEqual({
      thing_template: "custom",
      machine_info_template: "custom",
    });
    expect(keysIn(next)).toEqual(["5: y z sum"]);
  });

  test("keeps its machine's template when it gets a thing template before a device", () => {
    const described = { ...fresh, device: undefined, machine_info_template: "301" };
    expect(resetData(described, "201").machine_info_template).toBe("301");
  });

  test("keeps what was typed of its machine, and nothing of a template whose place another one takes", () => {
    const described = { data: { machine_info: { kva: "500" } }, systems: [a] };
    const former = renderThingTemplate({ ...fresh, machine: { model: "N82" } }, described as never);
    // Another customer's partner may offer none of them.
    const gone = withOfferedTemplates(former, {
      thingTemplates: [],
      machineTemplates: [],
      systemTemplates: [],
    });
    for (const draft of [former, gone])
      expect(resetData({ ...draft, device: undefined }, "201").machine).toEqual({ model: "N82" });
  });

  test("a stored one keeps its machine's chosen template when it gets a thing template before its next device", () => {
    const templates = [{ id: 302, name: "Any", data: { kva: "500" } }];
    const picked = handleMachineInfoTemplateChange(open(twoSystems), "302", templates, {});
    expect(resetData({ ...picked, device: undefined }, "201").machine).toEqual(picked.machine);
  });

  const unrated = withMachine(fresh, { kva: "" });
  const onChannels = (general: object, fault: object) => ({
    id: "1",
    details: { protocol_config: { protocol: 8 }, param_values: { general, fault } as never },
  });
  test.each<[ThingDraft, string | undefined]>([
    [unrated, "Mandatory Fields are not filled: KVA"],
    [withMachine(fresh, { engine_sl_no: "" }), "Mandatory Fields are not filled: Thing Name"],
    [fresh, "Please select atleast one parameter for each device. Choose a system template."],
    [{ ...fresh, device: undefined }, undefined],
    [resetData(open(twoSystems), "custom"), undefined],
    [
      { ...open(twoSystems), selection: { general: [], fault: [] } },
      "Please select atleast one parameter for each device",
    ],
    [open(thing([on(5, {}, entry("x", { is_active: 0 }))])), undefined],
    [
      open(thing([on(5, {}, entry("x"))], { thing_details: { kva: "" } })),
      "Mandatory Fields are not filled: KVA",
    ],
    [withFields({ ...unrated, mode: "advanced" }, { is_iot_enabled: false }), undefined],
    [
      withSystemTemplates(fresh, [template("1", 0, ["x", "y"], 8)]),
      "Please Enter Unique Channel No. for different Parameters",
    ],
    [withSystemTemplates(fresh, [template("1", 0, ["x"], 8), template("2", 0, ["y"], 8)]), undefined],
    [
      withSystemTemplates(fresh, [onChannels({ x: { address: 1 } }, { trip: { address: " 1" } })]),
      "Please Enter Unique Channel No. for different Parameters",
    ],
    // Those without a channel don't share one.
    [withSystemTemplates(fresh, [onChannels({ x: {}, y: { address: "" } }, { trip: {} })]), undefined],
  ])("its checks (%#)", (draft, problem) => expect(problemOf(draft)).toBe(problem));
});

test("a named fuel sensor takes its parameter over only when the setup is changed, and then all but the address stays", () => {
  const own = { name: "Day tank", threshold: { min: 20 }, multiplier: 2 };
  const stored = thing([
    on(5, { template_id: 101, fuel_sensor_name: "3" }, entry("x", { ...own, address: "1", pin: "4" })),
  ]);
  const details = {
    priority: 5,
    fuel_sensor_type: "capacitive",
    param_values: { general: { x: { address: "7" } } },
    param_settings: { x: { multiplier: 5, range_max: 100 } },
  };
  const shown = asFirst(withSensorSystem(draftOf(stored, category), { id: "9", details }));
  expect(recordOf(shown)).toEqual(recordOf(draftOf(stored, category)));

  const { configurations } = recordOf({ ...shown, settings: { x: { ...shown.settings["x"], offset: "1" } } });
  const [left, taken] = configurations!.map(({ parameters }) => parameters);
  expect(left).toEqual([]);
  expect(taken).toMatchObject([{ ...own, range_max: 100, address: "7", is_active: 1 }]);
  expect(taken![0]).not.toHaveProperty("pin");
});
