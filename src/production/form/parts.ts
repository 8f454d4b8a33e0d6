import { compact, omit, uniq } from "es-toolkit";
import { QcTestStatus } from "@/data/records";
import { ProductTypeId } from "../items/kinds";
import type { InventoryRow, Stock } from "../items/rows";
import type { ChosenParts, ItemDraft } from "./draft";

/** The parts of these types that are free and good, and those that the edited item holds already. */
export function offeredParts(rows: InventoryRow[], types: number[], edited?: InventoryRow): InventoryRow[] {
  return rows.filter(({ type, holder, all_data: { type_id, entity_type, qc_test_status } }) => {
    if (!types.includes(type_id)) return false;
    if (entity_type) return edited !== undefined && holder?.type === edited.type && holder.id === edited.id;
    return type === "sensor" || qc_test_status === QcTestStatus.passed;
  });
}

/** The free numbers and the item's own, but none that another position has. */
export function offeredSims({ row, sim_cards }: ItemDraft, position: number, free: string[]): string[] {
  const taken = Object.values(omit(sim_cards, [position]));
  return uniq([...compact(row?.all_data.sim_cards ?? []), ...free]).filter((sim) => !taken.includes(sim));
}

const FIRST_BOX = 1;
const SECOND_BOX = 6;

/** A product takes a composite item of only one of these two types. */
export const isExcluded = (type_id: number, chosen: ChosenParts) =>
  chosen[FIRST_BOX]
    ? Number(type_id) === SECOND_BOX
    : Number(type_id) === FIRST_BOX && Boolean(chosen[SECOND_BOX]);

/** The codes that can be printed for an item that was just added: of one circuit and one composite item. */
export function labelsOf({ type_id, circuits, composite_items }: ItemDraft, stock: Stock): InventoryRow[] {
  // Whole numbers as keys come in rising order.
  const last = (chosen: ChosenParts) => compact(Object.values(chosen)).pop();
  const composite = type_id === ProductTypeId.infra ? composite_items[SECOND_BOX] : last(composite_items);
  const circuit = last(circuits);
  return compact([
    stock.circuit.find(({ id }) => id === circuit),
    stock.composite.find(({ id }) => id === composite),
  ]);
}
