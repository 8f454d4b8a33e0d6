import type { Territory, TerritoryRecord } from "@/data/records";

/** A part of the land that a partner serves. */
export interface DemoTerritory extends Required<TerritoryRecord> {
  id: number;
  client_id: number;
}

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
];

export const territories: DemoTerritory[] = rows.map(([id, client_id, name, parent_id, customer_ids]) => ({
  id,
  client_id,
  name,
  parent_id,
  customer_ids,
  user_ids: [],
}));

export const territoryIdOf = (customer_id: number) =>
  territories.find(({ customer_ids }) => customer_ids.includes(customer_id))?.id;

const childrenOf = (id: number) => territories.filter(({ parent_id }) => parent_id === id);

const customerCountOf = ({ id, customer_ids }: DemoTerritory): number =>
  childrenOf(id).reduce((count, child) => count + customerCountOf(child), customer_ids.length);

export const territoriesOf = (client_id: number): Territory[] =>
  territories
    .filter((territory) => territory.client_id === client_id)
    .map((territory) => ({
      ...territory,
      children: childrenOf(territory.id).map(({ id }) => id),
      total_customer_count: customerCountOf(territory),
    }));
