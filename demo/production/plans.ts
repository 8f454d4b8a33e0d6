import { ProductionEntityType, type QcModule, type QcTest } from "@/data/records";

/** A test, and what a good item answers to it. */
export type DemoTest = QcTest & { good: string };
export type Plan = (QcModule & { tests: DemoTest[] })[];

const yes = (key: string, name: string): DemoTest => ({
  key,
  name,
  type: "manual",
  result_type: "single",
  result_options: ["Yes", "No"],
  success_condition: '@value@ == "Yes"',
  good: "Yes",
});

const between = (key: string, name: string, least: number, most: number, result_unit: string): DemoTest => ({
  key,
  name: `${name} (${least} to ${most} ${result_unit})`,
  type: "manual",
  result_type: "custom:float",
  result_unit,
  success_condition: `@value@ >= ${least} && @value@ <= ${most}`,
  good: String(Number(((least + most) / 2).toFixed(2))),
});

const auto = (key: string, name: string, good = "OK", result_unit?: string): DemoTest => ({
  key,
  name,
  type: "auto",
  result_unit,
  good,
});

const memory = { key: "memory", name: "Memory", tests: [auto("flash", "Flash"), auto("clock", "Clock")] };

const mainBoard: Plan = [
  {
    key: "visual",
    name: "Visual Check",
    tests: [
      yes("solder", "Solder joints are clean"),
      { key: "batch", name: "Batch mark", type: "manual", result_type: "custom:text", good: "B-17" },
      { ...yes("coating", "Coating is even"), visible: 0 },
    ],
  },
  {
    key: "power",
    name: "Power Supply",
    tests: [
      between("rail_3v3", "Logic rail", 3.2, 3.4, "V"),
      between("idle_current", "Idle current", 20, 60, "mA"),
      auto("battery", "Battery voltage", "3.9", "V"),
    ],
  },
  { key: "lights", name: "Lights", tests: [yes("leds", "All lights come on")] },
  memory,
  {
    key: "modem",
    name: "Modem",
    tests: [auto("sim", "SIM detected"), auto("signal", "Signal", "-71", "dBm")],
  },
];

const powerBoard: Plan = [
  { key: "output", name: "Output", tests: [between("output", "Output voltage", 11.5, 12.5, "V")] },
];

const senseBoard: Plan = [
  { key: "channels", name: "Channels", tests: [auto("adc_1", "Channel 1"), auto("adc_2", "Channel 2")] },
  memory,
];

const box: Plan = [
  { key: "wiring", name: "Wiring", tests: [yes("glands", "Cable glands are tight")] },
  { key: "sealing", name: "Sealing", tests: [between("pressure_drop", "Pressure drop", 0, 2, "mbar")] },
];

const senseBox: Plan = [
  { key: "air_path", name: "Air Path", tests: [between("flow", "Air flow", 0.8, 1.2, "l/min")] },
];

const product: Plan = [
  { key: "enclosure", name: "Enclosure", tests: [yes("closed", "Enclosure is closed and undamaged")] },
  {
    key: "power",
    name: "Power Supply",
    tests: [between("input", "Input voltage", 11, 13, "V"), auto("battery", "Battery voltage", "3.9", "V")],
  },
  {
    key: "network",
    name: "Network",
    tests: [auto("signal", "Signal", "-71", "dBm"), auto("upload", "Data reaches the platform")],
  },
];

/** By the kind of item, then by a circuit's version or another item's type. */
const plans: Record<number, Record<string, Plan | undefined> | undefined> = {
  [ProductionEntityType.circuit]: { 1: mainBoard, 2: mainBoard, 3: powerBoard, 4: senseBoard },
  [ProductionEntityType.composite]: { 1: box, 2: senseBox, 6: box },
  [ProductionEntityType.product]: { 1: product, 60: product, 51: product, 11: product, 6: product },
};

export const planFor = (entity_type: number, id: unknown): Plan => plans[entity_type]?.[String(id)] ?? [];

/** The tests that count, each with its module's key. */
export const testsOf = (plan: Plan) =>
  plan.flatMap(({ key, tests }) =>
    (tests as DemoTest[]).filter(({ visible }) => visible !== 0).map((test) => ({ module: key, test })),
  );
