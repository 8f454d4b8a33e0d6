import { afterEach, expect, test } from "vitest";
import { readIsoTime, setUserZone, type TimeRange } from "@/data/time";
import type { TableBlock } from "@/kit/report/description";
import { cutTable } from "@/kit/report/pdf-tables";
import { cellsOf, fileTextsOf, sampleContext, sampleThing } from "../../framework/samples";
import { customersAlertUsage } from "./customers-usage";
import { thingsAlertUsage, type UsageSection } from "./things-usage";

const sms = { opening_balance: 100, subscription: 50, consumption: 150, closing_balance: 0 };
const whatsapp = { opening_balance: 9, subscription: 0, consumption: 2, closing_balance: 7 };
const things = [sampleThing(1, []), sampleThing(2, [])];

const months = [{ time: readIsoTime("2026-01-01"), sms, whatsapp }];
const usage = [
  { thing_id: 1, kpi: { sms }, data: months },
  {
    thing_id: 3,
    kpi: { sms, whatsapp },
    data: [{ time: readIsoTime("2026-02-01"), sms: whatsapp, whatsapp: sms }],
  },
];

test.each([
  [
    ["whatsapp", "sms"],
    [
      ["Jan 2026", 100, 0, 150, 9, 7, 2],
      ["Feb 2026", 9, 7, 2, 100, 0, 150],
    ],
    ["SMS: 0, 100, 50, 150", "Whatsapp: -, -, -, -", "SMS: 0, 100, 50, 150", "Whatsapp: 7, 9, 0, 2"],
  ],
  [
    ["whatsapp"],
    [
      ["Jan 2026", 9, 7, 2],
      ["Feb 2026", 100, 0, 150],
    ],
    ["Whatsapp: -, -, -, -", "Whatsapp: 7, 9, 0, 2"],
  ],
  [["email"], [["Jan 2026"], ["Feb 2026"]], []],
  [[], [], []],
])("each thing's own months and balances with the media %j", (media, cells, balances) => {
  const all = [...things, sampleThing(3, [])];
  const [first, unlisted, third] = thingsAlertUsage.build({ media, usage }, all, sampleContext());
  expect([first!, third!].flatMap(cellsOf)).toEqual(cells);
  const balancesOf = (section: UsageSection) =>
    section.balances.map(({ channel, items }) => `${channel}: ${items.map(({ value }) => value).join(", ")}`);
  expect([first!, third!].flatMap(balancesOf)).toEqual(balances);
  expect(unlisted).toMatchObject({ columns: first!.columns, rows: [] });
});

test("a file has no empty lines but the one below its title", () => {
  const context = sampleContext({ isFile: true });
  const sections = thingsAlertUsage.build({ media: ["sms"], usage }, things, context);
  expect(
    fileTextsOf([...thingsAlertUsage.titleBlocks!(context), ...thingsAlertUsage.blocks!(sections, context)]),
  ).toEqual([
    "Alert Usage Report\nFrom: Mar, 2026 to Mar, 2026\nGenerated on: 03 Mar 2026, 12:00\n",
    ...["Thing 1", "Summary", "Table", "Detailed Data", "Table"],
    ...["Thing 2", "Summary", "Table", "Detailed Data", "Table"],
  ]);
});

afterEach(() => setUserZone());

test.each([
  // The period also holds the first hours of the customer's April, or the last ones of its January.
  ["Europe/Berlin", ["2026-02-01T04:30", "2026-03-01T00:00", "2026-04-01T00:00"], [1, 2]],
  ["Asia/Singapore", ["2026-01-31T21:30", "2026-02-01T00:00", "2026-03-01T00:00"], [2, 3]],
])("somebody in %s reads each month of a customer in India once", (zone, months, [february, march]) => {
  setUserZone(zone);
  const range: TimeRange = [readIsoTime("2026-02-01"), readIsoTime("2026-03-31T23:59:59")];
  const data = months.map((month, place) => ({
    time: readIsoTime(`${month}+05:30`),
    sms: { ...sms, consumption: place + 1 },
  }));
  const whole = { media: ["sms"], usage: [{ thing_id: 1, data }] };
  const [section] = thingsAlertUsage.build(whole, things, sampleContext({ range }));
  expect(cellsOf(section!).map((cells) => [cells[0], cells[3]])).toEqual([
    ["Feb 2026", february],
    ["Mar 2026", march],
  ]);
});

test("each of a partner's entries fills its own row, also of a thing that is listed twice or not at all", () => {
  const data = {
    media: ["sms"],
    customers: [
      { id: 7, name: "Mills" },
      { id: 8, name: "Dairy" },
    ],
    usage: [
      { thing_id: 1, customer_id: 7, sms },
      { thing_id: 1, customer_id: 8, sms: whatsapp },
      { thing_id: 3, customer_id: 9, whatsapp },
    ],
  };
  expect(cellsOf(customersAlertUsage.build(data, things, sampleContext())[0]!)).toEqual([
    ["Thing 1", "Mills", 100, 150, 50, 0],
    ["Thing 1", "Dairy", 9, 2, 0, 7],
    ["", "", undefined, undefined, undefined, undefined],
  ]);
});

test("each page of a partner's PDF says whose messages it counts", () => {
  const data = {
    media: ["sms", "whatsapp"],
    customers: [{ id: 7, name: "Mills" }],
    usage: [{ thing_id: 1, customer_id: 7, sms, whatsapp }],
  };
  const context = sampleContext({ isFile: true });
  const sections = customersAlertUsage.build(data, things, context);
  const [block, rows] = customersAlertUsage.blocks!(sections, context)[0]![0]!;
  const pages = cutTable(block as TableBlock, rows as never, [0, 0, 0]);
  expect(
    pages.flatMap(({ head, body }) => ([...head!, ...body!] as string[][]).map((cells) => cells.join("|"))),
  ).toEqual([
    "Thing|Customer|SMS Opening Balance|SMS Consumption|New Subscription Added|SMS Closing balance",
    "Thing 1|Mills|100|150|50|0",
    "Thing|Customer|Whatsapp Opening Balance|Whatsapp Consumption|New Subscription Added|Whatsapp Closing balance",
    "Thing 1|Mills|9|2|0|7",
  ]);
});
