import { describe, expect, test } from "vitest";
import { laidOver } from "@/data/laid-over";
import { inComposite, inProduct, item, lookups, stockWith } from "../fixtures";
import type { Kind } from "../items/kinds";
import { obstacleTo } from "./checks";
import { draftOf, emptyDraft, type ItemDraft, recordOf, withCard } from "./draft";
import { isExcluded, labelsOf, offeredParts, offeredSims } from "./parts";
import { withTick } from "./slot-draft";

const slots = {
  alphasense: 11,
  ec_sense_1: 12,
  ec_sense_2: 13,
  // Nobody has said which one it is.
  o2: true,
  noise: 1,
  rain: { type: "A", area: "2" },
  old: "x",
};
const gas = { auxzero: "1", wezero: "-2.5", sensitivity: "0" };
const calibration = { type: "NO2, CO, SO2", definition_version: 2, no2: gas, co: gas, so2: gas };

const stock = stockWith({
  products: [
    item(1, "PROD", { sim_cards: [null, "89-2"], sd_cards: ["sd"], config: { unknown: 1 } }),
    item(2, "OTHER"),
  ],
  circuits: [
    item(1, "own", { ...inProduct(1), qc_test_status: 3, version_id: 5, imei_no: "123456789012345" }),
    item(2, "good", { qc_test_status: 1 }),
    item(3, "failed", { qc_test_status: 3 }),
    item(4, "taken", { ...inComposite(1), qc_test_status: 1 }),
    item(5, "other's", { ...inProduct(2), qc_test_status: 1 }),
    item(6, "never tested"),
    item(7, "half tested", { qc_test_status: 4 }),
  ],
  composite_items: [
    item(1, "BOX", { type_id: 2, config: { components: { fan: 1 }, sensors: slots, extra: {} } }),
  ],
  sensors: [
    item(11, "gas", { ...inComposite(1), config: calibration }),
    item(12, "ec1", { type_id: 5, ...inComposite(1) }),
    item(13, "ec2", { type_id: 5, ...inComposite(1) }),
  ],
});
const editing = (kind: Kind) => draftOf(stock[kind][0], lookups);

test.each<[Kind, object]>([
  [
    "product",
    {
      circuits: { 1: 1 },
      composite_items: {},
      sim_cards: [null, "89-2"],
      sd_cards: ["sd"],
      config: { unknown: 1 },
    },
  ],
  ["circuit", { type_id: 1, sl_no: "own", version_id: "5", imei_no: "123456789012345" }],
  [
    "composite",
    {
      circuits: { 1: 4 },
      config: stock.composite[0].all_data.config,
      sim_cards: [],
      sd_cards: [],
      sensors: { 1: 11, 2: true, 5: 13 },
    },
  ],
  ["sensor", { id: 11, type_id: 1, sl_no: "gas", config: calibration }],
])("an untouched %s goes back as it came", (kind, record) => {
  expect(obstacleTo(editing(kind), lookups)).toBeUndefined();
  expect(recordOf(editing(kind), lookups)).toEqual(record);
});

const none = { circuits: {}, composite_items: {}, sim_cards: [], sd_cards: [], config: {} };

test.each<[Kind, number, Partial<ItemDraft>, object]>([
  [
    "circuit",
    1,
    { sl_no: " PB 27 ", version: "5", imei: "123456789012345" },
    { type_id: 1, sl_no: "PB 27", version_id: "5", imei_no: "123456789012345" },
  ],
  [
    "sensor",
    1,
    { sl_no: "AS-279\t", gasSet: "NO2, CO, SO2", sensor_value: { no2: gas } },
    { type_id: 1, sl_no: "AS-279", config: { type: "NO2, CO, SO2", definition_version: 4, no2: gas } },
  ],
  [
    "sensor",
    2,
    { sl_no: "O2-9", sensor_value: { v_offset: "0.2" } },
    { type_id: 2, sl_no: "O2-9", config: { v_offset: "0.2" } },
  ],
  ["product", 2, { sl_no: "ab12cd34" }, { type_id: 2, sl_no: "AB12CD34", ...none }],
  [
    "product",
    1,
    {
      model_id: 7,
      circuits: { 1: 2, 2: undefined },
      composite_items: { 2: 1 },
      sim_cards: { 1: "89-1" },
      sd_cards: { 0: " ", 1: "SD1 " },
      components: { case: "Steel" },
    },
    {
      type_id: 1,
      model_id: 7,
      circuits: { 1: 2 },
      composite_items: { 2: 1 },
      sim_cards: [null, "89-1"],
      sd_cards: [null, "SD1"],
      config: { case: "Steel" },
    },
  ],
])(
  "a new %s of type %i is sent whole, without the blanks around its numbers",
  (kind, type_id, entered, record) => {
    expect(recordOf({ ...emptyDraft(kind, type_id), ...entered }, lookups)).toEqual(record);
  },
);

test("an edit offers the item's own parts and SIM cards beside the free ones that have passed their test, and no number twice", () => {
  const offered = (row?: ItemDraft["row"]) => offeredParts(stock.circuit, [1], row).map(({ sl_no }) => sl_no);
  expect(offered()).toEqual(["good"]);
  expect(offered(stock.product[0])).toEqual(["own", "good"]);
  expect(offeredSims(editing("product"), 0, ["89-9"])).toEqual(["89-9"]);
  expect(offeredSims(editing("product"), 1, ["89-9"])).toEqual(["89-2", "89-9"]);
  expect([withCard({}, 1, "b"), withCard({ 0: "a", 1: "b" }, 1, undefined)]).toEqual([
    { 0: null, 1: "b" },
    { 0: "a" },
  ]);
});

test.each([
  [{}, []],
  [{ 1: 3 }, [6]],
  [{ 6: 4 }, [1]],
  [{ 2: 5 }, []],
])("beside the boxes %j (by type) a product takes none of the types %j", (chosen, excluded) => {
  expect([1, 2, 6].filter((type) => isExcluded(type, chosen))).toEqual(excluded);
});

test("after adding an item, the codes of its last circuit and box are printed", () => {
  const printed = (type_id: number, parts: Partial<ItemDraft>) =>
    labelsOf({ ...emptyDraft("product", type_id), ...parts }, stock).map(({ sl_no }) => sl_no);
  const circuits = { 1: 2, 2: 3, 3: undefined };
  expect(printed(2, { circuits, composite_items: { 2: 1 } })).toEqual(["failed", "BOX"]);
  // Of an infra product one kind of box counts, whatever else it has.
  expect(printed(11, { composite_items: { 6: 1, 7: 2 } })).toEqual(["BOX"]);
});

test("a product whose only SIM card is taken out is saved without any", () => {
  const first = editing("product");
  const without = { ...first, sim_cards: withCard(first.sim_cards, 1, undefined) };
  expect(recordOf(laidOver(first, first, without), lookups).sim_cards).toEqual([]);
});

describe("sensor slots", () => {
  test("a new item names each sensor under its kind or its numbered slot; ticks are no sensors", () => {
    const drafts = {
      alphasense: { sensor: { id: 21, type_id: 3 } },
      ec_sense_2: { sensor: { id: 22, type_id: 5 } },
    };
    const entered = { sl_no: "ab12cd34", circuits: { 1: 2 }, components: { fan: "1" } };
    const draft = { ...emptyDraft("composite", 2), ...entered, slots: { ...drafts, o2: {}, noise: {} } };
    expect(recordOf(draft, lookups)).toEqual({
      type_id: 2,
      sl_no: "AB12CD34",
      circuits: { 1: 2 },
      sim_cards: [],
      sd_cards: [],
      config: { components: { fan: "1" }, sensors: { spec: 21, ec_sense_2: 22, o2: true, noise: true } },
      sensors: { spec: 21, ec_sense_2: 22 },
    });
  });

  test("an unticked slot leaves nothing behind", () => {
    const draft = editing("composite");
    const record = recordOf(
      { ...draft, slots: { ...draft.slots, alphasense: undefined, ec_sense_2: undefined } },
      lookups,
    );
    const left = ["ec_sense_1", "o2", "noise", "rain", "old"];
    expect(Object.keys(record.config?.["sensors"] as object)).toEqual(left);
    expect(record.sensors).toEqual({ 2: true, 5: 12 });
  });

  test("a slot that is ticked again is as stored, but for a sensor that another slot has got meanwhile", () => {
    const draft = editing("composite");
    const press = (from: ItemDraft, isTicked: boolean) =>
      ["alphasense", "ec_sense_1", "rain"].reduce(
        (now, key) => ({ ...now, slots: withTick(now.slots, key, isTicked, draft.slots) }),
        from,
      );
    const unticked = press(draft, false);
    expect(recordOf(press(unticked, true), lookups)).toEqual(recordOf(draft, lookups));
    const ec_sense_2 = draft.slots["ec_sense_1"];
    const taken = press({ ...unticked, slots: { ...unticked.slots, ec_sense_2 } }, true);
    expect(taken.slots).toMatchObject({ ec_sense_1: {}, ec_sense_2 });
    expect(taken.slots["ec_sense_1"]?.sensor).toBeUndefined();
  });
});

const QR = "Please enter 8 digit alphanumeric capital QR code";
const IMEI = "Please enter 15 digit numeric IMEI number";
const DETAILS = "Please provide all the details";
const sl_no = "AB12CD34";

test.each<[Kind, number | undefined, Partial<ItemDraft>, string | undefined]>([
  ["product", undefined, {}, "Please select the type of product"],
  ["product", 2, { sl_no: "12345678" }, QR],
  ["product", 2, { sl_no: "12E45678" }, QR],
  ["product", 2, { sl_no: "0X1A2B3C" }, QR],
  ["product", 2, { sl_no: "ABCDEFG" }, QR],
  ["product", 2, { sl_no: "1234567E" }, undefined],
  ["product", 1, {}, "Please select model"],
  ["product", 1, { model_id: 7 }, DETAILS],
  ["product", 1, { model_id: 7, circuits: { 1: 2 } }, undefined],
  ["product", 4, { sl_no, composite_items: { 2: 1 } }, DETAILS],
  ["product", 4, { sl_no, composite_items: { 1: 1 } }, undefined],
  ["product", 4, { sl_no, composite_items: { 6: 1 } }, undefined],
  ["circuit", 1, { imei: "1" }, "Please enter the circuit no."],
  ["circuit", 1, { sl_no, imei: "1.2345678901234" }, IMEI],
  // It has no modem.
  ["circuit", 2, { sl_no }, undefined],
  ["composite", 2, { sl_no, slots: { alphasense: {} } }, DETAILS],
  ["composite", 2, { sl_no, slots: { ec_sense_1: {}, rain: {}, o2: {} } }, undefined],
  ["composite", 2, { sl_no, slots: { rain: { fields: { area: "2" } } } }, DETAILS],
  ["sensor", 3, { sl_no }, undefined],
  ["sensor", 2, { sl_no }, DETAILS],
  ["sensor", 2, { sensor_value: { v_offset: "0" } }, "Please enter the serial no."],
  ["sensor", 1, { sl_no }, DETAILS],
  ["sensor", 1, { sl_no, gasSet: "NO2, CO, O3, SO2", sensor_value: calibration }, DETAILS],
  ["sensor", 1, { sl_no, gasSet: "NO2, CO, SO2", sensor_value: calibration }, undefined],
  [
    "sensor",
    1,
    { sl_no, gasSet: "NO2, CO, SO2", sensor_value: { ...calibration, co: { auxzero: "1", wezero: "2" } } },
    DETAILS,
  ],
])("a new %s of type %s with %j is stopped by: %s", (kind, type_id, entered, obstacle) => {
  expect(obstacleTo({ ...emptyDraft(kind, type_id), ...entered }, lookups)).toBe(obstacle);
});
