import { uniq, xor } from "es-toolkit";
import { expect, test } from "vitest";
import type {
  ParameterEntry,
  SystemConfiguration,
  SystemTemplateDetails,
  ThingCategory,
  ThingInfo,
} from "@/data/records";
import {
  asCustom,
  withFormValues,
  withoutParameter,
  withoutSystem,
  withParameters,
  withSettings,
  withTemplateParameters,
} from "../../systems/edits";
import type { LoadedTemplate } from "../../systems/SystemSource";
import { catalogueOf } from "../../shared/catalogue";
import { newSystem, nextNumber, templateIdOf } from "../../shared/systems";
import {
  type Change,
  renderThingTemplate,
  resetData,
  setFuelSensorType,
  withFields,
  withOfferedTemplates,
  withSensorSystem,
  withSetup,
  withSystemTemplates,
} from "./changes";
import { asFirst, draftOf, type ThingDraft } from "./draft";
import { handleMachineInfoTemplateChange, withMachine } from "./machine";
import { recordOf } from "./record";
import type { MachineForms } from "../machine-forms";
import { type Station, withCalibration } from "./station";

const category: ThingCategory = {
  id: 18,
  name: "Any",
  parameter_details: [
    ...["rpm", "volt", "curr", "fuel", "so2", "no2"].map((key) => ({ key })),
    { key: "trip", type: "fault" },
    { key: "power", source: "derived_optional", derived_from: ["volt", "curr"] },
  ].map((parameter, index) => ({ ...parameter, destination_key: parameter.key, order: index + 1 })),
};

const entry = (destination_key: string, more = {}): ParameterEntry => ({
  destination_key,
  address: `4${destination_key}`,
  is_active: 1,
  ...more,
});
const all = ["rpm", "volt", "curr", "fuel"].map((key) => entry(key, { multiplier: 2 }));

const thing = (
  system_details: SystemConfiguration["system_details"],
  more: Partial<ThingInfo> = {},
  parameters = [...all, entry("trip", { is_active: 0 }), entry("power", { address: undefined })],
): ThingInfo => ({
  id: 7,
  customer_id: 3,
  name: "Set",
  category: 18,
  vendor_id: 11,
  is_rental: 0,
  is_iot_enabled: 1,
  thing_templates: { thing_template: 0, machine_info_template: 0 },
  thing_details: { kva: "25", capacity: 80, dg_type: "diesel", config_mode: "advanced" },
  configurations: [{ source_id: 5, source_type: "device", parameters, system_details }],
  ...more,
});

const handMade = thing({ template_id: "custom", protocol: "1", slave_id: "1", baud_rate: 9600, note: "own" });
const listed = thing([
  { system_id: 0, template_id: "101", port: 502 },
  { system_id: 1, template_id: "102" },
]);
const twoConfigurations: ThingInfo = {
  ...handMade,
  configurations: [
    { source_id: 5, parameters: all.slice(0, 2), system_details: { template_id: "101", priority: 1 } },
    { source_id: 5, parameters: all.slice(1), system_details: { template_id: "102", priority: 2 } },
  ],
};
const namingSensor = thing({ template_id: "101", fuel_sensor_name: "3", sampling_interval: 60 });

const catalogue = catalogueOf(category);

const template = (
  id: string,
  priority: number,
  keys: string[],
  more: SystemTemplateDetails = {},
): LoadedTemplate => ({
  id,
  key: "",
  details: {
    priority,
    protocol_config: { protocolType: "2", slave_id: "9" },
    param_values: { general: Object.fromEntries(keys.map((key) => [key, { address: "1" }])) },
    param_settings: Object.fromEntries(keys.map((key) => [key, { multiplier: "7" }])),
    ...more,
  },
});
const controller = template("101", 1, ["rpm", "volt", "curr", "so2"]);
const meter = template("102", 2, ["volt", "curr", "no2"]);
const sensor = template("103", 3, ["fuel"], { is_fuel_sensor: true, fuel_sensor_type: "capacitive" });
const custom = { id: "custom" };

const open = (stored: ThingInfo) => asFirst(draftOf(stored, category));
const openWithSensor = (stored: ThingInfo) => asFirst(withSensorSystem(draftOf(stored, category), sensor));

const formOf = (...names: string[]) => ({
  Form: { child: Object.fromEntries(names.map((name) => [name, { compo: "Form.Item", props: { name } }])) },
});
const forms = {
  mandatory: formOf("kva", "capacity", "dg_type"),
  basic: formOf("make", "model", "commissioning_date"),
  remote_control: formOf("operation_mode"),
} as MachineForms;

const chosen =
  (...templates: { id: string }[]): Change =>
  (draft) =>
    withSystemTemplates(draft, templates);
/** One of the chosen templates is taken out, or another one added, as in the field that shows them. */
const tagged =
  (tag: LoadedTemplate | { id: string }): Change =>
  (draft) => {
    const ids = uniq(Object.values(draft.systems).map(templateIdOf));
    const known = [controller, meter, sensor, custom].filter(({ id }) => ids.includes(id));
    return withSystemTemplates(draft, xor(known, [tag]));
  };
const inSystem =
  (number: string, chosenOne: LoadedTemplate): Change =>
  (draft) =>
    withSetup(draft, (now) => {
      const next = withTemplateParameters(now, number, chosenOne, catalogue) as ThingDraft;
      return setFuelSensorType(next, chosenOne);
    });
const byHand =
  (number: string): Change =>
  (draft) =>
    withSetup(draft, (now) => asCustom(now, number, catalogue));
const added: Change = (draft) => ({
  ...draft,
  systems: { ...draft.systems, [nextNumber(draft.systems)]: newSystem(18) },
});
const removed =
  (number: string): Change =>
  (draft) =>
    withSetup(draft, (now) => withoutSystem(now, number, catalogue));
const protocol =
  (id: string): Change =>
  (draft) =>
    withFormValues(draft, "1", "protocol_config", { protocol: id }) as ThingDraft;
const standby: Change = (draft) =>
  renderThingTemplate(withFields(draft, { thingTemplate: "201" }), {
    data: { parameters: { general: ["rpm"] }, machine_info: { kva: "125", capacity: 250 } } as never,
    systems: [controller, sensor],
    forms,
  });
const machineTemplates = [{ id: 301, name: "Big", data: { kva: "500", capacity: 990 } }] as never;
const machine =
  (id: string): Change =>
  (draft) =>
    handleMachineInfoTemplateChange(draft, id, machineTemplates, forms);

test.each<[string, ThingDraft, Change[]]>([
  ["a template beside a hand-made system", open(handMade), [chosen(custom, meter), chosen(custom)]],
  [
    "a template in place of it",
    open(handMade),
    [chosen(), chosen(meter), chosen(meter, custom), chosen(custom)],
  ],
  [
    "two templates, taken out in their order",
    open(handMade),
    [chosen(custom, meter), chosen(custom, meter, sensor), chosen(custom, sensor), chosen(custom)],
  ],
  [
    "a template that was there longer than the hand-made system",
    open(handMade),
    [chosen(custom, meter), chosen(meter), chosen(), chosen(custom)],
  ],
  ["a template beside a list", open(listed), [chosen(controller, meter, sensor), chosen(controller, meter)]],
  ["the first of a list", open(listed), [chosen(meter), chosen(meter, controller)]],
  ["both of two systems", open(twoConfigurations), [chosen(), chosen(meter), chosen(meter, controller)]],
  [
    "a template beside a named sensor",
    openWithSensor(namingSensor),
    [chosen(controller, sensor, meter), chosen(controller, sensor)],
  ],
  ["a named sensor", openWithSensor(namingSensor), [chosen(controller), chosen(controller, sensor)]],
  ["a system's template", open(handMade), [inSystem("1", meter), inSystem("1", sensor), byHand("1")]],
  ["a template of a list", open(listed), [inSystem("1", meter), byHand("1"), inSystem("1", controller)]],
  [
    "a system's template, while another one is added",
    open(handMade),
    [inSystem("1", meter), chosen(meter, sensor), byHand("1"), chosen(custom)],
  ],
  [
    "a controller's template",
    openWithSensor(namingSensor),
    [byHand("1"), tagged(meter), tagged(controller), tagged(custom), tagged(meter)],
  ],
  [
    "a system's template, while the stored system is back already",
    open(handMade),
    [inSystem("1", meter), chosen(meter, custom), byHand("1")],
  ],
  ["a new system", open(handMade), [added, inSystem("2", meter), removed("2")]],
  ["a stored system", open(twoConfigurations), [removed("2"), added, inSystem("2", meter)]],
  ["a system added here and taken out there", open(handMade), [added, inSystem("2", meter), chosen(custom)]],
  ["a protocol", open(handMade), [protocol("2"), protocol("14"), protocol("1")]],
  [
    "a system's parameter",
    open(handMade),
    [
      (draft) => withoutParameter(draft, "1", "general", "rpm", catalogue) as ThingDraft,
      (draft) => withParameters(draft, "1", "general", ["rpm"], catalogue) as ThingDraft,
    ],
  ],
  ["a thing template", open(handMade), [standby, (draft) => resetData(draft, "custom")]],
  ["a machine's template", open(handMade), [machine("301"), machine("custom")]],
  [
    "a machine's template beside a thing template",
    open(handMade),
    [standby, machine("301"), (draft) => resetData(draft, "custom")],
  ],
  [
    "a thing template whose systems were changed",
    open(listed),
    [standby, chosen(controller, meter), (draft) => resetData(draft, "custom")],
  ],
])("%s that is tried and taken back changes nothing", (_, draft, changes) => {
  const tried = changes.slice(0, -1).reduce((now, change) => change(now), draft);
  expect(recordOf(tried)).not.toEqual(recordOf(draft));
  expect(recordOf(changes.at(-1)!(tried))).toEqual(recordOf(draft));
});

const station = thing(
  { template_id: "custom" },
  {
    category: 21,
    thing_details: {
      parts: [
        { serial_no: "A1", parameters_measured: ["so2", "no2"] },
        { serial_no: "A2", parameters_measured: ["old"] },
      ],
      cpcb_data_push_details: { analyzers: { A1: "17", A2: "18" } },
      spcb_data_push_details: { parameter_details: [{ name: "so2", analyzer_id: "1", parameter_id: "p" }] },
      calibration: { so2: { cyl_no: "C1", check_duration: 60 }, zero: { cyl_no: "Z" } },
    },
  },
  [entry("so2"), entry("no2")],
);
const ticking =
  (...general: string[]): Change =>
  (draft) => ({ ...draft, selection: { general, fault: [] } });
const onStation =
  (change: (now: Station) => Station): Change =>
  (draft) => ({ ...draft, station: change(draft.station) });
const measuring = (...parameters_measured: string[]) =>
  onStation((now) => ({
    ...now,
    analysers: now.analysers.map((one, at) => (at === 0 ? { ...one, parameters_measured } : one)),
  }));

test.each<[string, Change, Change]>([
  ["all ticks", ticking(), ticking("so2", "no2")],
  ["an analyser's parameter", measuring("no2"), measuring("so2", "no2")],
  [
    "a cylinder",
    onStation((now) => withCalibration(now, "so2", false)),
    onStation((now) => withCalibration(now, "so2", true)),
  ],
])("a station loses nothing by %s taken away and given back", (_, away, back) => {
  const draft = open(station);
  const without = away(draft);
  expect(recordOf(without).thing_details!["calibration"]).toEqual({});
  expect(recordOf(back(without))).toEqual(recordOf(draft));
});

test("an analyser's id at the board follows its serial number, also past the other one's", () => {
  const typed = (serial_no: string) =>
    onStation((now) => ({
      ...now,
      analysers: now.analysers.map((one, at) => (at === 0 ? { ...one, serial_no } : one)),
    }));
  const draft = ["A", "A2", "A23"].reduce((now, text) => typed(text)(now), open(station));
  expect(recordOf(draft).thing_details).toMatchObject({
    cpcb_data_push_details: { analyzers: { A23: "17", A2: "18" } },
  });
});

test("a template in place of one of a list leaves the others there", () => {
  const stored = thing([{ template_id: "custom" }, { template_id: "102", fuel_sensor_name: "0" }]);
  const draft = chosen(meter, controller)(chosen(custom, meter, controller)(open(stored)));
  const saved = recordOf(draft).configurations!.map(({ parameters, system_details }) => [
    parameters!.map(({ destination_key }) => destination_key).join(" "),
    [system_details].flat().map((record) => record?.template_id),
  ]);
  expect(saved).toEqual([
    ["fuel trip power", ["102"]],
    ["rpm volt curr so2", ["101"]],
  ]);
});

test("the systems that are left of a list are numbered in their order", () => {
  const stored = thing([
    { system_id: 0, template_id: "101" },
    { system_id: 1, template_id: "102" },
  ]);
  const { configurations } = recordOf(removed("1")(open(stored)));
  expect(configurations![0]!.system_details).toEqual([{ system_id: 0, template_id: "102" }]);
});

test("a generator that was fitted as one without IoT keeps its device until IoT is switched off", () => {
  const { kva } = handMade.thing_details!;
  const stored = thing({}, { is_iot_enabled: 0, thing_details: { kva } });
  const renamed = withFields(open(stored), { thingName: "New" });
  expect(recordOf(renamed)).toMatchObject({ is_iot_enabled: 1, configurations: stored.configurations });
  expect(recordOf(withFields(renamed, { is_iot_enabled: false })).configurations).toEqual([]);
});

test("what a stored system reads again is read as stored, also while another template stays", () => {
  const draft = byHand("1")(chosen(meter, sensor)(inSystem("1", meter)(open(handMade))));
  const [stored] = recordOf(draft).configurations!;
  expect(stored!.parameters).toEqual(
    handMade.configurations![0]!.parameters!.filter(({ destination_key }) => destination_key !== "fuel"),
  );
});

test("a factor that was typed stays while the stored system comes back beside it", () => {
  const typed = withSettings(inSystem("1", meter)(open(handMade)), "volt", { multiplier: "3" });
  expect(chosen(meter, custom)(typed as ThingDraft).settings["volt"]).toEqual({ multiplier: "3" });
});

test("a controller that was set up by hand and is chosen again has all that it read", () => {
  const draft = openWithSensor(namingSensor);
  const again = tagged(controller)(byHand("1")(draft));
  expect(Object.values(again.systems).map(templateIdOf)).toEqual(["101", "103", "custom"]);
  for (const one of [again, tagged(custom)(again)]) expect(recordOf(one)).toEqual(recordOf(draft));
});

test("what hangs on no template stays when one is tried", () => {
  const typed = (draft: ThingDraft) =>
    withFields(withMachine(draft, { engine_sl_no: "E-7", operation_mode: "auto" }), { thingName: "New" });
  const draft = resetData(machine("301")(typed(standby(open(handMade)))), "custom", forms);
  expect(recordOf(draft)).toEqual(recordOf(typed(open(handMade))));
});

test("a new thing's kind of fuel sensor goes with the sensor's template", () => {
  const draft = chosen(controller, sensor)({ ...draftOf(undefined, category), device: 5 });
  expect(removed("1")(draft).machine["fuel_sensor_type"]).toBe("capacitive");
  const ways: Change[] = [
    chosen(controller),
    removed("2"),
    inSystem("2", meter),
    byHand("2"),
    (now) => resetData(now, "custom"),
    (now) => withOfferedTemplates(now, { systemTemplates: [{ id: 101 }] }),
  ];
  for (const next of ways.map((way) => way(draft))) {
    expect(next.machine["fuel_sensor_type"]).toBeUndefined();
    expect(next.sensorFormState).toBeUndefined();
  }
});
