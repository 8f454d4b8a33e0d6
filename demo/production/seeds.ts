/*
 * Fills the inventory with a fixed set of products, boxes, boards and sensors when the module is
 * loaded. Each item passes through make, which dates it, adds it to its list, fits its parts and
 * then plays its tests up to the wanted state. Parts are made before their holder, since fit needs
 * the finished objects. The order of the calls at the bottom decides ids, serial numbers, dates
 * and SIM cards, so a call put in between shifts those of everything after it.
 */
import type { ProductionItem } from "@/data/records";
import { startedAt } from "../world/clock";
import { simCards } from "./catalogue";
import { answersOf, faulty, qrCodeFor, record } from "./quality";
import { type Entry, fit, inventory, type ListName, newItem } from "./store";

type QcState = "untested" | "begun" | "manual" | "passed" | "failed" | "mended";

const HOUR = 3600;
const testers = ["Olive Hart", "Nikhil Rao", "Mira Sen"];
/**
 * Shared by all calls of make, which takes 7 off each time. The 79 items made here bring it from
 * 650 down to 97, so every date lies in the past.
 */
let hoursAgo = 650;

function test(entry: Entry, state: QcState) {
  const { id, production_date = 0 } = entry.item;
  // Gives the tester and the time from the same number of hours. Item 3001 after 1 hour gets index
  // 3002 % 3 = 2; the second run of a mended item, after 3 hours, gets another tester than the
  // first.
  const by = (hours: number) => ({
    tested_by: testers[(id + hours) % testers.length]!,
    tested_at: production_date + hours * HOUR,
  });
  if (state === "untested") return;
  // It was left in the middle of its second module.
  if (state === "begun") return record(entry, "manual", answersOf(entry, "manual", 3), by(1));
  record(entry, "manual", answersOf(entry, "manual"), by(1));
  // An item with manual tests alone is at 100 by now, and no automatic run is added to it.
  if (state === "manual" || entry.item.qc_test_progress === 100) return;
  if (state === "failed") faulty.add(entry.item);
  // Both "failed" and "mended" get a run whose last test goes wrong; the manual results stay, as
  // an automatic run replaces only its own part.
  record(entry, "auto", answersOf(entry, "auto", Infinity, state !== "passed"), by(1));
  if (state === "mended") record(entry, "auto", answersOf(entry, "auto"), by(3));
}

function make(
  list: ListName,
  fields: Omit<ProductionItem, "id">,
  state: QcState,
  parts: ProductionItem[] = [],
) {
  hoursAgo -= 7;
  // The first item lies 643 hours and 43 minutes back, the next 636 hours and 36 minutes. Fields
  // come after the date and may replace it.
  const entry = newItem(list, {
    production_date: startedAt - hoursAgo * HOUR - (hoursAgo % 50) * 60,
    ...fields,
  });
  fit(entry, parts);
  test(entry, state);
  return entry.item;
}

/**
 * Counts the whole list and not the letters: the first power board is PB-0001, and the main board
 * made next is MB-0002. It must be called before the item is added.
 */
const numberFor = (letters: string, list: ListName) =>
  `${letters}${String(inventory[list].length + 1).padStart(4, "0")}`;

function mainBoard(state: QcState = "passed") {
  const count = inventory.circuits.length;
  const imei_no = String(860000000104000 + count * 37);
  return make(
    "circuits",
    { type_id: 1, sl_no: numberFor("MB-", "circuits"), version_id: 1 + (count % 2), imei_no },
    state,
  );
}

const powerBoard = (state: QcState = "passed") =>
  make("circuits", { type_id: 4, sl_no: numberFor("PB-", "circuits"), version_id: 3 }, state);
const senseBoard = (state: QcState = "passed") =>
  make("circuits", { type_id: 5, sl_no: numberFor("SB-", "circuits"), version_id: 4 }, state);

const gas = (auxzero: number, wezero: number, sensitivity: number) => ({
  auxzero: String(auxzero),
  wezero: String(wezero),
  sensitivity: String(sensitivity),
});
const calibrations: Record<number, ProductionItem["config"]> = {
  1: {
    type: "NO2, CO, SO2",
    definition_version: 1,
    no2: gas(291, 302, 0.21),
    co: gas(274, 281, 0.29),
    so2: gas(286, 295, 0.33),
  },
  2: { v_offset: "0.42", definition_version: 1 },
};
const sensor = (type_id: number) =>
  make("sensors", { type_id, sl_no: numberFor("SN-", "sensors"), config: calibrations[type_id] }, "untested");

function iotBox(type_id: number, state: QcState = "passed") {
  const config = {
    components: { battery: "10 Ah", ...(type_id === 1 && { ports: ["RS485"] }) },
    sensors: {},
  };
  const parts = [mainBoard()];
  return make(
    "composite_items",
    { type_id, sl_no: numberFor("IBOX", "composite_items"), config },
    state,
    parts,
  );
}

function senseBox(state: QcState = "passed") {
  // The keys are the names under which the config refers to the sensors, so the config and the
  // fitted parts come from one object and can't drift apart.
  const fitted = { alphasense: sensor(1), o2: sensor(2), ec_sense_1: sensor(5), ec_sense_2: sensor(5) };
  const ids = Object.fromEntries(Object.entries(fitted).map(([key, { id }]) => [key, id]));
  const sensors = { ...ids, noise: true, rainfall: { type: "Tipping bucket", funnel_area: "200" } };
  const config = { components: { inlet: "Heated" }, sensors };
  const parts = [senseBoard(), ...Object.values(fitted)];
  return make(
    "composite_items",
    { type_id: 2, sl_no: numberFor("SBOX", "composite_items"), config },
    state,
    parts,
  );
}

/**
 * One iterator for all calls, so each call takes the next card. The seeds take 16; were there
 * fewer, the last items would get undefined.
 */
const sims = simCards.values();
const sim = () => sims.next().value!;

function product(type_id: number, model_id: number, state: QcState, parts: ProductionItem[], more = {}) {
  // The id is foretold here, as it is given only later: with 7 products in the list it will be
  // 2008, so the code is KP2008AQ. The others start with "ckt_" and get such a code from record
  // once they pass.
  const sl_no =
    type_id === 11 ? qrCodeFor({ id: 2001 + inventory.products.length }) : `ckt_${parts[0]!.sl_no}`;
  return make("products", { type_id, model_id, sl_no, ...more }, state, parts);
}

/**
 * The power board is made first and so has the lower id, but the main board must lead the parts,
 * because product takes its serial number from the first one.
 */
const gateway = (state: QcState, more = {}) =>
  product(1, 2, state, [powerBoard(), mainBoard()].reverse(), {
    sim_cards: [sim(), sim()],
    config: { power_supply: "12 V DC", ports: ["RS485", "CAN"] },
    ...more,
  });

gateway("passed", { vendor_id: 1100, client_id: 3001 });
gateway("passed", { vendor_id: 1100, client_id: 3002, status: 51 });
gateway("mended", { vendor_id: 1 });
gateway("passed", { status: 0 });
product(60, 3, "passed", [mainBoard()], { sim_cards: [sim()] });
product(51, 4, "passed", [senseBoard()]);
product(51, 6, "passed", [senseBoard()]);
product(11, 7, "passed", [iotBox(6), senseBox()], { sim_cards: [sim()] });
make(
  "products",
  { type_id: 6, sl_no: "DLOG0001", sim_cards: [sim()], sd_cards: ["SD-7741", "SD-7742"] },
  "passed",
  [mainBoard()],
);
make("products", { type_id: 2, sl_no: "MKIT0001" }, "untested");
gateway("failed");
gateway("manual");
product(60, 3, "untested", [mainBoard()], { sim_cards: [sim()] });

// What lies on the shelves.
iotBox(1);
iotBox(6);
senseBox();
// Only the box is untested; the main board inside has passed.
iotBox(1, "untested");
for (const type_id of [1, 1, 2, 2, 3, 4, 4, 5, 5, 5]) sensor(type_id);
for (const build of [powerBoard, senseBoard, mainBoard]) for (let count = 0; count < 4; count++) build();
make("circuits", { type_id: 10, sl_no: numberFor("AB-", "circuits"), version_id: null }, "untested");
for (const state of ["mended", "failed", "begun", "untested"] as const) mainBoard(state);
powerBoard("untested");
senseBoard("untested");
