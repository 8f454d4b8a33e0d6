import { expect, test } from "vitest";
import { readIsoTime } from "@/data/time";
import { cellsOf, sampleContext, sampleThing } from "../../framework/samples";
import { customersAlertUsage } from "./customers-usage";
import { thingsAlertUsage } from "./things-usage";

const sms = { opening_balance: 100, subscription: 50, consumption: 150, closing_balance: 0 };
const whatsapp = { opening_balance: 9, subscription: 0, consumption: 2, closing_balance: 7 };
const things = [sampleThing(1, []), sampleThing(2, [])];

const usage = [{ thing_id: 1, kpi: { sms }, data: [{ time: readIsoTime("2026-01-01"), sms, whatsapp }] }];

test.each([
  [
    ["whatsapp", "sms"],
    [["Jan 2026", 100, 0, 150, 9, 7, 2]],
    [
      [0, 100, 50, 150],
      ["-", "-", "-", "-"],
    ],
  ],
  [["whatsapp"], [["Jan 2026", 9, 7, 2]], [["-", "-", "-", "-"]]],
  [["email"], [["Jan 2026"]], []],
  [[], [], []],
])("a thing's months and balances with the media %j", (media, cells, balances) => {
  const [first, unlisted] = thingsAlertUsage.build({ media, usage }, things, sampleContext());
  expect(cellsOf(first!)).toEqual(cells);
  expect(first!.balances.map(({ items }) => items.map(({ value }) => value))).toEqual(balances);
  expect(unlisted).toMatchObject({ columns: first!.columns, rows: [] });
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
