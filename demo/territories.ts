/*
 * Keeps the partners' territories as trees in one flat array, linked by parent_id. Customers are
 * listed in the territory they lie in, while users name their territories in their own records, so
 * children, users and totals are worked out on reading. Importing the module also registers it for
 * leaving customers, who are then taken out of their territory.
 */
import type { Territory } from "@/data/records";
import type { Account } from "./accounts";
import { onCustomerLeaving } from "./customers";
import { peopleOf, userOf } from "./users";

/** A part of the land that a partner serves. Its users are those who name it. */
export interface DemoTerritory {
  id: number;
  client_id: number;
  name: string;
  /**
   * 0 marks the top territory of a client.
   */
  parent_id: number;
  /**
   * Only those placed directly here; those of the territories below are not repeated.
   */
  customer_ids: number[];
}

/**
 * Parents belong to the same client: Pune (4) lies in West (2), which lies in India (1). A
 * customer may itself be a client with a tree of its own, like 1100 in Asia.
 */
const rows: [id: number, client_id: number, name: string, parent_id: number, customer_ids: number[]][] = [
  [1, 1100, "India", 0, [3006]],
  [2, 1100, "West", 1, []],
  [3, 1100, "South", 1, [3002]],
  [4, 1100, "Pune", 2, [3001]],
  [5, 1100, "Mumbai", 2, [3008, 1129]],
  [6, 1100, "Chennai", 3, [3007, 3013]],
  [7, 1100, "Bengaluru", 3, [1381]],
  [8, 1101, "Gulf", 0, [3012]],
  [9, 1102, "India", 0, [3014, 3015]],
  [10, 1102, "North and East", 9, [3003, 3004]],
  [11, 1, "World", 0, []],
  [12, 1, "Asia", 11, [1100, 1101, 1102]],
  [13, 1, "Europe", 11, [1819]],
];

export const territories: DemoTerritory[] = rows.map(([id, client_id, name, parent_id, customer_ids]) => ({
  id,
  client_id,
  name,
  parent_id,
  customer_ids,
}));

/**
 * Counts on from well above the seeded ids, so the first added territory gets 101.
 */
let lastId = 100;

/** With parent 0 it is the top territory, which every new partner needs. */
export function addTerritory(client_id: number, name: string, parent_id = 0): DemoTerritory {
  const territory = { id: ++lastId, client_id, name, parent_id, customer_ids: [] };
  territories.push(territory);
  return territory;
}

/**
 * The first match is enough because placeCustomer keeps a customer in one territory at most.
 * Undefined means in none.
 */
export const territoryIdOf = (customer_id: number) =>
  territories.find(({ customer_ids }) => customer_ids.includes(customer_id))?.id;

/** A customer lies in one territory; with 0, in none. */
export function placeCustomer(customer_id: number, territory_id: number) {
  // Takes the customer out everywhere before adding, so placing one where it already lies makes no
  // duplicate. An id that no territory has leaves the customer in none, which is how 0 works.
  for (const territory of territories) {
    territory.customer_ids = territory.customer_ids.filter((id) => id !== customer_id);
    if (territory.id === territory_id) territory.customer_ids.push(customer_id);
  }
}

onCustomerLeaving(({ id }) => placeCustomer(id, 0));

const childrenOf = (id: number) => territories.filter(({ parent_id }) => parent_id === id);

/** A territory and all below it. */
export const branchOf = (territory: DemoTerritory): DemoTerritory[] => [
  territory,
  ...childrenOf(territory.id).flatMap(branchOf),
];

/** Who is given some territories sees these, all below them, and the top. */
export function territoriesSeenBy(account: Account, client_id: number): DemoTerritory[] {
  const all = territories.filter((territory) => territory.client_id === client_id);
  // Only an account of this very client is limited by its own list. One of another client, or one
  // without a user record, falls through to seeing the whole tree.
  const given = account.client_id === client_id ? userOf(account.id)?.territory_ids : undefined;
  if (given === undefined || given === "*") return all;
  // For client 1100 and the given list [2], the branch is 2, 4 and 5, and the top 1 is added
  // without its other branches. The set drops what overlapping branches share.
  const seen = new Set(all.filter(({ id }) => given.includes(id)).flatMap(branchOf));
  return all.filter((territory) => territory.parent_id === 0 || seen.has(territory));
}

/**
 * Users with "*" are not listed among user_ids, though they see the territory. The total counts
 * the whole branch: West has no customer of its own, Pune one and Mumbai two, so it shows 3.
 */
export const territoryRecordOf = (territory: DemoTerritory): Territory => ({
  id: territory.id,
  name: territory.name,
  parent_id: territory.parent_id,
  customer_ids: territory.customer_ids,
  user_ids: peopleOf(territory.client_id)
    .filter(({ territory_ids }) => territory_ids !== "*" && territory_ids.includes(territory.id))
    .map(({ account }) => account.id),
  children: childrenOf(territory.id).map(({ id }) => id),
  total_customer_count: branchOf(territory).flatMap(({ customer_ids }) => customer_ids).length,
});
