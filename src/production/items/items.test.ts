import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { cardLinesOf, sectionsOf } from "../details/sections";
import { inComposite, inProduct, item, lookups, stockWith } from "../fixtures";
import { drawerPathOf, listPathOf, queryCreate, readNarrowing } from "../inventory/address";
import type { Kind } from "./kinds";
import { componentsOf } from "./rows";
import { rowFinder, searchTypeOf } from "./search";

beforeAll(() => {
  setUserZone("Europe/London");
  vi.setSystemTime("2026-07-21T12:00:00Z");
});
afterAll(() => vi.useRealTimers());

const JULY_1 = Date.parse("2026-07-01T00:00:00+05:30") / 1000;
const DAY = 86_400;

const stock = stockWith({
  products: [
    item(1, "PROD1", { status: 1, client_id: 9, production_date: JULY_1, qc_test_progress: "75" }),
    item(2, "PROD2", { status: 0, production_date: JULY_1 + DAY - 1, qc_test_progress: "x" }),
    item(3, "PROD3", { status: 51, production_date: JULY_1 + DAY }),
    item(4, "PROD4", { model_id: 7 }),
  ],
  composite_items: [
    item(1, "BOX-A", {
      type_id: 2,
      ...inProduct(1),
      config: { components: { fan: "0" }, sensors: { spec: 1, noise: true, rain: { funnel_area: "2" } } },
    }),
    item(2, "BOX-B", { type_id: 2, ...inProduct(1) }),
  ],
  circuits: [
    item(1, "C-own", inProduct(1)),
    item(2, "C-boxed", inComposite(2)),
    item(3, "C-two", { ...inProduct(2), version_id: 5 }),
  ],
  sensors: [item(1, "S-1", { type_id: 3, ...inComposite(1) }), item(2, "S-2", inComposite(2))],
});

test("rows come newest first, with what they hold and what holds them", () => {
  expect(stock.product.map(({ id, auto }) => [id, auto])).toEqual([
    [3, 0],
    [2, 0],
    [1, 75],
    [4, 0],
  ]);
  expect(stock.circuit.map(({ holder }) => holder?.sl_no)).toEqual(["PROD1", "BOX-B", "PROD2"]);
});

test.each<[Kind, string, string, string, number[]]>([
  ["product", "qr", "box", "", [1]],
  ["product", "qr", "c-BOXED", "", [1]],
  ["product", "qr", "s-1", "", [1]],
  ["product", "qr", "s-2", "", []],
  ["product", "qr", "c-own", "", []],
  ["product", "qr", "c-two", "", [2]],
  ["product", "qr", "harb", "", []],
  ["product", "cust_name", "harb", "", [1]],
  ["product", "pro_name", "gateway", "", [3, 2, 1, 4]],
  ["product", "pro_name", "gw-7", "", [4]],
  ["product", "all", "harb", "", [1]],
  ["product", "all", "c-boxed", "", [1]],
  ["product", "all", "", "?filter=[1,51]", [3, 1]],
  ["product", "all", "", "?from=01-07-2026&upto=01-07-2026", [2, 1]],
  ["circuit", "all", "prod1", "", [1, 2]],
  ["circuit", "ckt_no", "prod1", "", []],
  ["circuit", "ckt_no", "c-two", "", [3]],
  ["circuit", "ckt_name", "board", "", [1, 2, 3]],
  ["circuit", "all", "", "?filter=[0]", [1, 2, 3]],
  ["circuit", "all", "prod", "?filter=[0]", [3]],
  ["composite", "qr", "s-2", "", [2]],
  ["composite", "all", "prod1", "", [1, 2]],
  ["composite", "ci_name", "box", "", [1, 2]],
  ["sensor", "sl_no", "s-1", "", [1]],
  ["sensor", "sensor_name", "spec", "", [1]],
])("%s by %s: '%s' with '%s' finds %j, each once", (kind, type, search, query, ids) => {
  const found = rowFinder()(stock[kind], readNarrowing(query), searchTypeOf(kind, type), search);
  expect(found.map(({ id }) => id)).toEqual(ids);
});

test.each([
  ["?filter=[1]&from=01-07-2026&upto=02-07-2026", "?filter=[1]&from=01-07-2026&upto=02-07-2026&search=a%26b"],
  ["?from=01-07-2026", "?search=a%26b"],
  ["?period=Last_Week", "?from=12-07-2026&upto=18-07-2026&search=a%26b"],
  ["?filter=[1&from=31-02-2026&upto=02-07-2026", "?search=a%26b"],
])("the address %s is written back as %s", (query, written) => {
  expect(queryCreate(readNarrowing(query), "a&b")).toBe(written);
});

test("a drawer's path follows the list's", () => {
  expect(listPathOf("/x/circuits/log/3/1/") + drawerPathOf("test", stock.circuit[2])).toBe(
    "/x/circuits/test/3/5/3/",
  );
  expect(listPathOf("/x/circuits")).toBe("/x/circuits/");
});

test("a product's details name its sensors between its components, then its boxes and its boards", () => {
  const probe = item(21, "O2-1", { type_id: 2, config: { v_offset: "0.2" } });
  const made = {
    type_id: 3,
    config: { case: "Steel", probe: 21, net: ["4G", "Wi-Fi"] },
    sensors: [item(20, "O2-0"), probe],
  };
  const { product, sensor } = stockWith({
    products: [item(1, "LOG", made)],
    composite_items: [item(3, "BOX", { type_id: 2, ...inProduct(1) })],
    circuits: [
      item(5, "PB", { type_id: 2, ...inProduct(1), version_id: 6 }),
      item(2, "MB", { ...inProduct(1), version_id: 5, imei_no: "123456789012345" }),
    ],
  });
  const told = sectionsOf(product[0], lookups, sensor).map(({ title, parts }) => [
    title,
    ...parts!.map((part) => [part.title, ...part.lines.map(({ label, values }) => label + values.join())]),
  ]);
  expect(told).toEqual([
    [
      "Configuration :",
      [undefined, "Case : Steel"],
      ["O2", "Serial No : O2-1", "V Offset : 0.2"],
      [undefined, "Network : 4G, Wi-Fi"],
    ],
    ["Composites :", ["Box", "Serial No : BOX"]],
    [
      "Circuits",
      ["Board", "Serial No : MB", "IMEI No : 123456789012345", "Version : v2"],
      ["Power Board", "Serial No : PB", "Version : v1"],
    ],
  ]);
});

test("a product's details name all cards that are in it, whatever its type", () => {
  const cards = { sim_cards: ["89-1", null, "89-3"], sd_cards: ["SD-1", "SD-2"] };
  expect([item(1, "PROD", cards), item(2, "PROD2")].map(cardLinesOf)).toEqual([
    [
      { label: "SIM card :", values: ["89-1", "89-3"] },
      { label: "SD card :", values: ["SD-1", "SD-2"] },
    ],
    [],
  ]);
});

test("a composite item is listed with all that it was planned with, but with a battery only if it has one", () => {
  const listed = [1, 0].map((battery) =>
    componentsOf(item(1, "BOX", { config: { components: { fan: 1, lamp: 0, battery } } })),
  );
  expect(listed).toEqual([
    ["fan", "lamp", "battery"],
    ["fan", "lamp"],
  ]);
});

test("a composite item's details name its components, sensors and options in their order", () => {
  const [components, sensors] = sectionsOf(stock.composite[0], lookups, stock.sensor);
  expect(components.parts).toEqual([{ lines: [{ label: "Fan : ", values: ["Not Installed"] }] }]);
  expect(sensors.parts).toMatchObject([
    { title: "ALPHASENSE", lines: [{ values: ["S-1"] }] },
    { lines: [{ values: ["Installed"] }, { values: ["Funnel Area : 2"] }] },
  ]);
});

test("a sensor's details show what it was calibrated with", () => {
  const no2 = { auxzero: "1", wezero: "-2.5", sensitivity: "0" };
  const { sensor } = stockWith({
    sensors: [
      item(1, "AS-1", { config: { type: "NO2, CO, SO2", no2 } }),
      item(2, "O2-1", { type_id: 2, config: { v_offset: "0.2" } }),
    ],
  });
  expect(sensor.map((row) => sectionsOf(row, lookups, sensor))).toEqual([
    [
      {
        title: "Configuration",
        lines: [{ label: "Type : ", values: ["NO2, CO, SO2"] }],
        table: {
          head: ["Name", "AUXzero", "WEzero", "Sensitivity"],
          rows: [
            ["NO2", "1", "-2.5", "0"],
            ["CO", "", "", ""],
            ["SO2", "", "", ""],
          ],
        },
      },
    ],
    [{ title: "Configuration", lines: [{ label: "V Offset : ", values: ["0.2"] }] }],
  ]);
});
