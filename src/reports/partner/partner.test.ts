import { expect, test, vi } from "vitest";
import type { FormWidget, ServiceTicket, Thing } from "@/data/records";
import { readIsoTime } from "@/data/time";
import type { ReportDefinition, ReportProps } from "../framework/definition";
import type { ReportJob } from "../framework/job";
import { ReportWork } from "../framework/ReportWork";
import {
  cellsOf,
  fileTextsOf,
  linesOf,
  readingOf,
  sampleContext,
  sampleThing,
  summaryValuesOf,
} from "../framework/samples";
import { firstSelection } from "../framework/selection";
import { loadThings } from "../framework/things";
import { generatorStatus } from "./dg-status";
import { DgStatusReport } from "./DgStatusReport";
import { fuelDeliverySummary } from "./fuel-delivery";
import { machineInfo } from "./machine-info";
import { MachineInforeport } from "./MachineInforeport";
import "./partner.worker";

const workers = vi.hoisted(() => ({ job: undefined as unknown }));
vi.mock("@/data/backyard/answer-with", () => ({ answerWith: (job: unknown) => (workers.job = job) }));
vi.mock("@/data/backyard/Backyard", () => ({
  Backyard: class {
    answer: Promise<unknown>;
    constructor(_worker: unknown, input: never) {
      this.answer = Promise.resolve((workers.job as ReportJob)(input));
    }
  },
}));
vi.mock("./worker", () => ({ worker: () => undefined }));
vi.mock("../framework/ReportPage", () => ({ reportPage: (definition: unknown) => definition }));

const set = sampleThing(1, [], {
  name: "Khed DG 1",
  status: "online",
  status_code: 1,
  customer_id: 7,
  last_data_received_time: readIsoTime("2026-03-02T22:40"),
  is_iot_enabled: 1,
  devices: [{ id: 1, qr_code: "K-77" }],
  thing_details: { engine_sl_no: "E7", kva: "125", model: "H1", make: "3" },
});
const tank = { id: 2, name: "Khed Tank", category: 71, thing_details: { model: "T2" } };
const parameters = [
  { key: "rnhr", name: "", value: "1234.5" },
  { key: "au_m_stat", name: "", value: "0" },
  { key: "oil", name: "Low oil", type: "fault", value: "1" },
];
// Each is answered for the partner alone who has them.
vi.mock("@/data/endpoints/things", () => ({
  getVendorThingsList: async (
    { vendor_id, application_id }: Record<string, unknown>,
    query?: { parameters?: boolean; lite?: boolean },
  ) => ({
    status: "success",
    things:
      vendor_id === 9 &&
      application_id === 17 &&
      [tank, { ...set, parameters: query?.parameters ? parameters : [] }].map((thing) =>
        // The short list has no details.
        query?.lite ? { ...thing, thing_details: undefined } : thing,
      ),
  }),
  getApplicationThingCategories: async (application_id: number) => ({
    status: "success",
    things_categories: application_id === 17 && [
      { id: 18, name: "DG Set" },
      { id: 71, name: "Fuel Tank" },
    ],
  }),
  getThingCategoryDetails: async ({ client_id, application_id }: Record<string, unknown>) => ({
    status: "success",
    thing_category_details:
      client_id === 9 && application_id === 16 && formOf(18, ["Ferrant", "Corvid", "Halden"]).details,
  }),
}));
vi.mock("@/data/endpoints/customers", () => ({
  getClientCustomersList: async (client_id: number, query?: { lite?: boolean }) => ({
    status: "success",
    customers: client_id === 9 && [{ id: 7, name: "Mills", ...(!query?.lite && { territory_id: 3 }) }],
  }),
}));
vi.mock("@/data/endpoints/users", () => ({
  getTerritoriesList: async (client_id: number) => ({
    status: "success",
    data: client_id === 9 && [{ id: 3, name: "West" }],
  }),
}));

test.each([
  [
    "status of generators",
    DgStatusReport,
    undefined,
    `DG Status Report
    Report Generated at: 03 Mar 2026, 12:00
    Total Things: 1 | Online Things: 1 | Offline Things: 0
    Detailed Report
    Thing Name: Khed DG 1 | Device #: K-77 | Engine Sr.No: E7 | Engine Model: H1
    Territory: West | Customer Name: Mills | Connectivity Status: online | Lifetime Runhour: 1234 : 30
    Last data received: 02 Mar 2026, 22:40 | Dg State: Manual
    Fault Status: Active Faults | Fault Names: Low oil`,
  ],
  [
    "list of machines",
    MachineInforeport,
    "KELVRA for Hire",
    `Summary Table
    S.No: 1 | Name: Khed DG 1 | Thing Type: DG Set | Make: Halden | Model: H1
    S.No: 2 | Name: Khed Tank | Thing Type: Fuel Tank | Make: | Model: T2
    Khed Tank | Thing Type: Fuel Tank | IoT Enabled: NO
    Khed DG 1 | Thing Type: DG Set | IoT Enabled: Yes | Connectivity Status: Online
    Last Data Received at: 02 Mar 2026, 22:40 | Engine Serial No.: E7 | KVA: 125 | Make: Halden`,
  ],
])(
  "a partner's %s has asked for all that it tells, each under its name",
  async (_name, report, above, told) => {
    const definition = report as unknown as ReportDefinition;
    // One column was switched off.
    const reports = { dg_status_report: { table: { kva: false } } };
    const page = {
      ...{ client_id: 9, application_id: 17, application_name: "Hire" },
      ...{ user_preferences: { reports }, location: { search: "" } },
    } as unknown as ReportProps;
    const fileOf = async (changes?: Partial<ReportProps>) => {
      const work = new ReportWork(definition, () => ({ ...page, ...changes }));
      const file = await work.file(
        await work.load(page, await loadThings(definition, page, page), sampleContext()),
      );
      if (!("description" in file)) throw new Error("It is no description.");
      return file;
    };
    const { description, look } = await fileOf();
    expect(readingOf(description)).toEqual(linesOf(told));
    expect(look!.header?.left?.text).toBe(above);
    // A partner with a brand of its own stands there alone.
    const { look: ownLook } = await fileOf({ is_white_label: true });
    expect(ownLook!.header?.left?.text).toBe(above && "Hire");
  },
);

test.each([DgStatusReport, MachineInforeport])(
  "a partner with many machines reads of all of them, without choosing any",
  (report) => {
    const things = Array.from({ length: 20 }, (_, id) => sampleThing(id, []));
    expect(firstSelection(report as unknown as ReportDefinition, things, [0, 1]).ids).toHaveLength(20);
  },
);

test("the status of a set that tells everything, and of one that tells nearly nothing", () => {
  const things = [
    sampleThing(1, [], {
      status: "online",
      customer_id: 7,
      last_data_received_time: readIsoTime("2026-03-02T22:40"),
      devices: [
        { id: 1, qr_code: "A" },
        { id: 2, qr_code: "B" },
      ],
      thing_details: { engine_sl_no: "007", kva: "125", model: "M" },
      parameters: [
        { key: "rnhr", name: "", value: "1234.5" },
        { key: "au_m_stat", name: "", type: "status", value: "1.0" },
        { key: "a", name: "Low oil", type: "fault", value: "1" },
        { key: "b", name: "Overspeed", type: "fault", value: 2 },
        { key: "c", name: "Hot", type: "fault", value: 1.5 },
      ],
    }),
    sampleThing(2, [], {
      status: "offline",
      last_data_received_time: 0,
      parameters: [
        { key: "rnhr", name: "", value: 0 },
        { key: "au_m_stat", name: "", value: null },
        { key: "calculated_runhour", name: "", aggregated_value: { lifetime: { sum: 3660 } } },
        { key: "a", name: "Low oil", type: "fault", value: "1" },
      ],
    }),
    // Its customer has no territory.
    sampleThing(3, [], { customer_id: 8 }),
  ];
  const data = {
    customers: [
      { id: 7, name: "Mills", territory_id: 3 },
      { id: 8, name: "Dairy" },
    ],
    territories: [
      { id: 1, name: "East" },
      { id: 3, name: "West" },
    ],
  };
  const context = sampleContext();
  const sections = generatorStatus.build(data, things, context);
  const [section] = sections;
  expect(summaryValuesOf(section!)).toEqual([3, 1, 1]);
  const [partial] = generatorStatus.build({ customers: data.customers }, things, sampleContext());
  expect(partial!.info).toContain("The territories could not be loaded.");
  expect(cellsOf(section!).map((cells) => cells.join("|"))).toEqual([
    "Thing 1|A, B|007|125|M|West|Mills|online|1234 : 30|02 Mar 2026, 22:40|Auto|Active Faults|Low oil, Hot",
    "Thing 2|||||||offline|01 : 01|-||Active Faults|Low oil",
    "Thing 3||||||Dairy||00 : 00|-||No Fault|",
  ]);
  const file = [...generatorStatus.titleBlocks!(context), ...generatorStatus.blocks!(sections, context)];
  expect(fileTextsOf(file)).toEqual([
    "DG Status Report\n",
    "Report Generated at: 03 Mar 2026, 12:00",
    ...["Table", "Detailed Report", "Table"],
  ]);
});

const field = (name: string, label: string, child?: FormWidget["child"]) => ({
  props: { name, label },
  child,
});

function formOf(category: number, makes: string[]) {
  const options = makes.map((name, place) => [place, { props: { value: place + 1 }, child: name }] as const);
  const child = {
    make: field("make", "Make", { select: { child: Object.fromEntries(options) } }),
    row: { child: { kva: field("kva", "KVA"), serial: field("engine_sl_no", "Sl") } },
  };
  const advanced = {
    Form: { child: { date: field("commissioning_date", "Since"), kva: field("kva", "Rating") } },
  };
  return { category, details: { v2: { Form: { child } }, advanced } };
}

const infoOf = (things: Thing[]) =>
  machineInfo.build(
    {
      categories: [
        { id: 18, name: "DG" },
        { id: 73, name: "Air" },
      ],
      forms: [formOf(18, ["F", "E", "D", "C", "B", "A"]), formOf(73, ["Ferrant"])],
    },
    things,
    sampleContext(),
  )[0]!;

const made = (id: number, make: string, category = 18) =>
  sampleThing(id, [], { category, thing_details: { make } });

test("machines are sorted by type and make, and a make is named by its own category's form", () => {
  const section = infoOf([made(1, ""), made(2, "1"), made(3, "6"), made(4, "1", 73)]);
  expect(section.info).toEqual([]);
  expect(cellsOf(section).map((cells) => cells.join())).toEqual([
    "1,Thing 4,Air,Ferrant,",
    "2,Thing 3,DG,A,",
    "3,Thing 2,DG,F,",
    "4,Thing 1,DG,,",
  ]);
  const charts = section.charts.map(({ title, series }) => {
    const slices = (series![0] as { data: { name: string; y: number }[] }).data;
    return [(title as { text: string }).text, ...slices.map(({ name, y }) => `${name}: ${y}`)];
  });
  expect(charts).toEqual([
    ["Thing Type Breakup", "DG: 3", "Air: 1"],
    ["DG Breakup By Make", "F: 1", "A: 1"],
    ["Air Breakup By Make", "Ferrant: 1"],
  ]);
});

test("machines are shown without the forms and types that can't be had", () => {
  const forms = [{ category: 18 }, formOf(73, ["Ferrant"])];
  const [section] = machineInfo.build({ forms }, [made(1, "1"), made(2, "1", 73)], sampleContext());
  expect(section!.info).toEqual([
    "The thing types could not be loaded.",
    "Some makes and details could not be loaded.",
  ]);
  expect(section!.machines.map(({ name }) => name)).toEqual(["Thing 1", "Thing 2"]);
});

test("beyond four makes the rarest are one slice, and a single type has no chart of types", () => {
  const makes = [1, 2, 2, 3, 4, 5].flatMap((count, place) => Array<string>(count).fill(String(place + 1)));
  const { charts } = infoOf(makes.map((make, id) => made(id, make)));
  const slices = Object.entries({ A: 5, B: 4, C: 3, E: 2, Others: 3 }).map(([name, y]) => ({ name, y }));
  expect(charts).toMatchObject([{ title: { text: "DG Breakup By Make" }, series: [{ data: slices }] }]);
});

test("a machine's details are those texts that a form labels", () => {
  const thing_details = {
    kva: "62.5",
    engine_sl_no: "E1",
    commissioning_date: "2024-01-05T10:00",
    make: "9",
    other: "x",
  };
  const { machines } = infoOf([
    sampleThing(1, [], { thing_details }),
    sampleThing(2, [], {
      is_iot_enabled: 1,
      status_code: 2,
      thing_details: { kva: 5, commissioning_date: "soon" },
    }),
  ]);
  expect(machines.map(({ facts }) => facts.map(({ name, value }) => `${name}: ${value}`))).toEqual([
    ["Thing Type: DG", "IoT Enabled: NO", "KVA: 62.5", "Engine Serial No.: E1", "Since: Jan 5th 2024"],
    ["Thing Type: DG", "IoT Enabled: Yes", "Connectivity Status: Offline", "Last Data Received at: -"],
  ]);
});

/** The platform tells a state as text, too. */
const order = (status: number | string, fuel_filled?: number): ServiceTicket => ({
  id: 1,
  status: status as number,
  ticket_data: { fuel_filled },
});

test.each([
  ["without an order have no share that is done", [], [0, 0, "-", 0]],
  [
    "count as done by their state, also told as text, with their litres",
    [order(1, 100), order("1", 50.5), order("0", 30)],
    [3, 2, "66.67 %", "150.5 L"],
  ],
  ["of which nobody noted the litres have none", [order(1), order(2)], [2, 1, "50.00 %", 0]],
  ["add up to the tenth of a litre", [order(1, 0.1), order(1, 0.2)], [2, 2, "100.00 %", "0.3 L"]],
])("fuel deliveries %s", (_, orders, values) => {
  expect(fuelDeliverySummary(orders, 1).map(({ value }) => value)).toEqual([1, ...values]);
});
