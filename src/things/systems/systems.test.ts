import { describe, expect, test } from "vitest";
import type { ParameterDetail, SystemConfiguration } from "@/data/records";
import { catalogueOf } from "../shared/catalogue";
import { type DeviceSetup, readSetup } from "../shared/configurations";
import { newSystem, nextNumber } from "../shared/systems";
import {
  asCustom,
  withFormValues,
  withoutParameter,
  withoutSystem,
  withParameters,
  withTemplateForms,
  withTemplateParameters,
} from "./edits";
import { setupOfEntries, withEntries } from "./system-entries";

const catalogue = catalogueOf({
  parameter_details: ["rpm", "volt", "fuel", "fuel_level", "fuel_volt", "location"].map(
    (key) => ({ key, name: key }) as ParameterDetail,
  ),
});

const reading = (
  key: string,
  system_details: SystemConfiguration["system_details"],
): SystemConfiguration => ({
  source_id: 5,
  parameters: [{ destination_key: key, address: "40" }],
  system_details,
});

const flat = [
  reading("rpm", { protocol: 1 }),
  reading("volt", { template_id: 12, priority: 1, protocol: 1 }),
];
const setup = readSetup({ configurations: flat }, 5, catalogue);

test("all that is stored of a system and its parameters stands in the forms that ask for it", () => {
  const system_config = { template_id: "12", fuel_sensor_name: "3", sampling_interval: 30 };
  const hardware_interface = {
    hardware_interface: "rs485",
    serial_port: "2",
    baud_rate: "9600",
    data_bits: "8",
    stop_bits: "1",
    parity: "even",
    ip: "10.0.0.7",
    port: "502",
  };
  const protocol_config = { protocol: "1", slave_id: "7", address_type: "0", enable_chunk_reading: true };
  const system_details = { ...system_config, ...hardware_interface, ...protocol_config, priority: 2 };
  const found = {
    function_code: "3",
    address: "40",
    pin: "4",
    src_data_type: "float",
    byte_swap: 1,
    word_swap: 1,
    input_type: "voltage",
    conc_adr: "7",
    res_adr: "8",
    src_multiplier: 0.1,
    src_offset: 2,
    input_min: 0,
    input_max: 5,
    output_min: 0,
    output_max: 100,
  };
  const treated = {
    multiplier: 2,
    offset: 1,
    source_unit: "V",
    destination_unit: "mVolt",
    data_type: "float",
    range_min: 0,
    range_max: 500,
    range_filter_handling: "range_max",
    garbage_data_handling: "nan",
    zero_data_handling: "disabled",
    no_data_handling: "prev_value",
  };
  const parameters = [{ destination_key: "volt", name: "Own", is_active: 1, ...found, ...treated }];
  const stored = [{ source_id: 5, parameters, system_details }];
  const { systems, settings } = readSetup({ configurations: stored }, 5, catalogue);
  expect(systems["1"]).toMatchObject({
    system_config,
    hardware_interface,
    protocol_config,
    priority: 2,
    assigned: { general: ["volt"], fault: [] },
  });
  expect([systems["1"]!.param_values.general, settings]).toEqual([{ volt: found }, { volt: treated }]);
});

describe("editing systems", () => {
  test("a new system follows the highest number, and the last one stays", () => {
    expect(nextNumber({ 1: newSystem(18), 5: newSystem(18) })).toBe("6");
    const one = withoutSystem(setup, "1", catalogue);
    expect(one.selection.general).toEqual(["volt"]);
    expect(withoutSystem(one, "2", catalogue)).toBe(one);
  });

  test.each([
    ["1", "2", {}],
    ["1", "1", { rpm: { address: "40" } }],
    ["2", "2", { volt: { address: "40" } }],
  ])(
    "only another protocol of a custom system empties its values (system %s, protocol %s)",
    (number, protocol, values) => {
      expect(
        withFormValues(setup, number, "protocol_config", { protocol }).systems[number]!.param_values.general,
      ).toEqual(values);
    },
  );

  test("a system that is set up by hand instead of by a template keeps its interval alone", () => {
    const slower = withFormValues(setup, "2", "system_config", { sampling_interval: 45 });
    const { system_config, protocol_config, assigned } = asCustom(slower, "2", catalogue).systems["2"]!;
    expect({ system_config, protocol_config, assigned }).toEqual({
      system_config: { template_id: "custom", sampling_interval: 45 },
      protocol_config: {},
      assigned: { general: [], fault: [] },
    });
  });

  test("the fuel comes with the sensor's first reading and leaves with its last", () => {
    const both = withParameters(setup, "1", "general", ["fuel_level", "fuel_volt", "volt"], catalogue);
    const one = withoutParameter(both, "1", "general", "fuel_volt", catalogue);
    const none = withoutParameter(one, "1", "general", "fuel_level", catalogue);
    expect([one, none].map(({ systems }) => systems["1"]!.assigned.general)).toEqual([
      ["rpm", "fuel_level", "fuel"],
      ["rpm"],
    ]);
  });

  test("a location that was removed can be added again, but a setup by hand without one does without it", () => {
    const add = (to: DeviceSetup) => withParameters(to, "1", "general", ["location"], catalogue);
    expect(add({ ...setup, first: setup })).toEqual({ ...setup, first: setup });
    const located = add(setup);
    const removed = withoutParameter({ ...located, first: located }, "1", "general", "location", catalogue);
    expect(add(removed).systems["1"]!.assigned.general).toEqual(["rpm", "location"]);
  });

  test("by hand only what is added is ticked; a template has all recorded that is read", () => {
    const unticked = { ...setup, selection: { general: ["volt"], fault: [] } };
    const added = withParameters(unticked, "1", "general", ["fuel"], catalogue);
    expect(added.selection.general).toEqual(["volt", "fuel"]);
    const details = { priority: 2, param_values: { general: { rpm: {}, fuel: {} } } };
    const template = { id: "7", details };
    expect(withTemplateParameters(unticked, "1", template, catalogue).selection.general).toEqual([
      "rpm",
      "volt",
      "fuel",
    ]);
  });

  test.each([
    [1, ["rpm"]],
    [2, ["rpm", "volt"]],
  ])("a template of priority %i reads %j", (priority, keys) => {
    const details = { priority, param_values: { general: { rpm: {}, volt: {} } } };
    expect(
      withTemplateParameters(setup, "1", { id: "7", details }, catalogue).systems["1"]!.assigned.general,
    ).toEqual(keys);
  });
});

describe("template entries", () => {
  const style = { withFuelSensor: true, systemId: (position: number) => position };
  const template = {
    id: "15",
    key: "meter_Aerlin_E1",
    details: { hardware_interface: { hardwareType: "rs485" } },
  };
  const listed = [
    reading("rpm", [{ template_id: 12, fuel_sensor_name: "B", slave_id: 3, note: "a" }, { template: 15 }]),
  ];

  test.each([[flat], [listed], [[reading("rpm", {})]]])(
    "what was only looked at goes back as it came",
    (stored) => {
      expect(withEntries(stored, 5, setupOfEntries(stored, [template]), style)).toEqual(stored);
    },
  );

  test("what is stored of a system stands before what its template says, also under its former names", () => {
    const own = { template_id: 15, baud_rate: "4800", slave_id: 3 };
    const details = {
      hardware_interface: { hardware_interface: "rs485", baud_rate: "9600" },
      protocol_config: { protocol: "1", slave_id: 7 },
    };
    expect(setupOfEntries([reading("rpm", own)], [{ ...template, details }]).systems["1"]).toMatchObject({
      hardware_interface: { hardware_interface: "rs485", baud_rate: "4800" },
      protocol_config: { protocol: "1", slave_id: 3 },
    });
    const former = {
      template: 15,
      samplingTime: 30,
      fuelSensorName: "3",
      hardwareType: "rs232",
      protocolType: "2",
    };
    expect(setupOfEntries([reading("rpm", former)], [{ ...template, details }]).systems["1"]).toMatchObject({
      system_config: { template_id: "15", sampling_interval: 30, fuel_sensor_name: "3" },
      hardware_interface: { hardware_interface: "rs232", baud_rate: "9600" },
      protocol_config: { protocol: "2", slave_id: 7 },
    });
  });

  test("the stored template brings its fuel sensor back", () => {
    const first = setupOfEntries(listed);
    const tried = withTemplateForms({ ...first, first }, "1", template);
    expect(withEntries(listed, 5, tried, style)).not.toEqual(listed);
    const back = withTemplateForms(tried, "1", { ...template, id: "12" });
    expect(withEntries(listed, 5, back, style)).toEqual(listed);
  });

  test("two systems that exchange their templates keep their places", () => {
    const first = setupOfEntries(flat, [template]);
    const next = withTemplateForms({ ...first, first }, "2", template);
    const exchanged = withTemplateForms(next, "1", { ...template, id: "12" });
    const saved = withEntries(flat, 5, exchanged, { ...style, withFuelSensor: false });
    expect(saved).toMatchObject([
      { parameters: flat[0]!.parameters, system_details: { template_id: "12" } },
      { parameters: flat[1]!.parameters, system_details: { template_id: "15" } },
    ]);
  });

  test("another template drops the former one's values and sensor; chosen systems are numbered in tab order", () => {
    const edited = withTemplateForms(setupOfEntries(listed), "1", template);
    const chosen = { ...newSystem(18), system_config: { template_id: "16" } };
    const systems = { 1: edited.systems["1"]!, 2: newSystem(18), 3: chosen };
    expect(withEntries(listed, 5, { ...edited, systems }, style)[0]!.system_details).toEqual([
      { system_id: 0, template_id: "15", fuel_sensor_name: "0", note: "a" },
      { system_id: 1, template_id: "16", fuel_sensor_name: "0" },
    ]);
    const one = [reading("rpm", { template_id: 12, protocol: 1 })];
    const setup = setupOfEntries(one);
    const both = { ...setup, systems: { ...setup.systems, 2: chosen } };
    expect(withEntries(one, 5, both, style)[0]!.system_details).toEqual([
      { system_id: 0, template_id: 12, protocol: 1 },
      { system_id: 1, template_id: "16", fuel_sensor_name: "0" },
    ]);
  });
});
