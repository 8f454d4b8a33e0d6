import type { ProductionInventory, ProductionItem, ProductionOptions } from "@/data/records";

const types = (name: string) => [{ id: 1, name, versions: { 1: "v2.1" }, config: {} }];

export const options: ProductionOptions = {
  product_types: types("Gateway"),
  circuit_types: types("Main Board"),
  composite_item_types: types("IoT Box"),
  sensor_types: types("Dust Sensor"),
  client_list: { 1: "Skyline Towers" },
  sim_card_list: [],
};

/** So many items: most are circuits, and nearly all parts are fitted. */
export function inventoryOf(count: number): ProductionInventory {
  const tenth = count / 10;
  const items = (length: number, letters: string, more: (index: number) => Partial<ProductionItem>) =>
    Array.from({ length }, (_, index): ProductionItem => ({
      id: index + 1,
      type_id: 1,
      sl_no: `${letters}${index % 2}-${index}`,
      production_date: 1_700_000_000 + ((index * 7919) % length) * 3000,
      qc_test_status: 1,
      qc_test_progress: 100,
      test_id: index + 1,
      ...more(index),
    }));
  const fitted = (entity_type: number, index: number) => ({ entity_type, entity_id: (index % tenth) + 1 });
  return {
    products: items(tenth, "KP", () => ({ client_id: 1, status: 1 })),
    composite_items: items(tenth, "BOX", (index) => fitted(2, index)),
    circuits: items(tenth * 7, "MB", (index) => ({ ...fitted(1 + (index % 2), index), version_id: 1 })),
    sensors: items(tenth, "SN", (index) => fitted(1, index)),
  };
}
