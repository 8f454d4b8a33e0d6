/*
 * Runs operations of the factory against the seeded inventory, first those that must be refused
 * and then one full round of building and deleting a product. Each call goes through answerTo as
 * the account with the given login, the owner unless a row names another. The boards and SIM cards
 * are picked from the live inventory by their state, so the seeds must offer one of each kind.
 */
import { expect, test } from "vitest";
import * as paths from "@/data/paths/production";
import type { Endpoint, ReplyState } from "@/data/requests/endpoint";
import "../areas/production";
import { account, answerTo } from "../call-as";
import { freeSims } from "./changes";
import { inventory } from "./store";

const call = (operation: Endpoint, body = {}, item_id = 0, login = "owner") =>
  answerTo(account(login), operation, { item_id }, body) as ReplyState;

const board = (status: number, entity_type = 0) =>
  inventory.circuits.find(
    (item) => item.type_id === 1 && item.qc_test_status === status && item.entity_type === entity_type,
  )!;
const tracker = (circuit: number, sim?: string | null) => ({
  type_id: 60,
  model_id: 3,
  circuits: { 1: circuit },
  sim_cards: [sim],
});

// The rows are built while the module loads, so the inventory has to be filled by the imports
// above before board() looks into it.
test.each<[RegExp, Endpoint, object, number?, string?]>([
  [/not authorised/, paths.productionInventory, {}, 0, "partner"],
  [/not authorised/, paths.sensors.add, { type_id: 3, sl_no: "S" }, 0, "partner"],
  [/in the inventory already/, paths.sensors.add, { type_id: 3, sl_no: "SN-0001" }],
  [/has not passed/, paths.products.add, tracker(board(3).id)],
  [/is fitted/, paths.products.add, tracker(board(1, 2).id)],
  [/SIM card is in use/, paths.products.add, tracker(board(1).id, inventory.products[0]!.sim_cards![0])],
  [/is fitted/, paths.circuits.delete, {}, board(1, 2).id],
])("the factory refuses: %s", (message, endpoint, body, id, login) => {
  expect(call(endpoint, body, id, login).message).toMatch(message);
});

test("a product takes its parts and its SIM card, and gives them back when it is deleted", () => {
  // Both are picked before the call. The part is the inventory's own object, so its entity_id can
  // be read again after each step.
  const [part, sim] = [board(1), freeSims()[0]!];
  expect(call(paths.products.add, tracker(part.id, sim)).status).toBe("success");
  const { id } = inventory.products.at(-1)!;
  expect([part.entity_id, freeSims().includes(sim)]).toEqual([id, false]);
  expect(call(paths.products.delete, {}, id).status).toBe("success");
  expect([part.entity_id, freeSims().includes(sim)]).toEqual([0, true]);
});
