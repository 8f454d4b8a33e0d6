import { dropRightWhile, omit, pickBy, range } from "es-toolkit";
import type { ProductionItemRecord } from "@/data/records";
import { isModelBased, type Kind } from "../items/kinds";
import type { ProductionLookups } from "../items/lookups";
import { type InventoryRow, recordIn } from "../items/rows";
import {
  sensorConfigOf,
  sensorsToFit,
  sensorsToKeep,
  type SlotDrafts,
  slotDraftsOf,
  slotsOfType,
} from "./slot-draft";

/** The id of a part's type to the id of the chosen part. */
export type ChosenParts = Record<string, number | undefined>;
/** By their place, which a colleague may fill meanwhile. */
type Cards = Record<number, string | null>;

/** What the form holds; each kind uses some of it. */
export interface ItemDraft {
  kind: Kind;
  /** The item that is edited; none while one is added. */
  row?: InventoryRow;
  type_id?: number;
  sl_no: string;
  model_id?: number;
  imei: string;
  version?: string;
  circuits: ChosenParts;
  composite_items: ChosenParts;
  sim_cards: Cards;
  sd_cards: Cards;
  /** By the component's key. */
  components: Record<string, unknown>;
  slots: SlotDrafts;
  gasSet?: string;
  /** A sensor's calibration: a record for each gas, or its offset. */
  sensor_value: Record<string, unknown>;
}

export const emptyDraft = (kind: Kind, type_id?: number): ItemDraft => ({
  kind,
  type_id,
  sl_no: "",
  imei: "",
  circuits: {},
  composite_items: {},
  sim_cards: {},
  sd_cards: {},
  components: {},
  slots: {},
  sensor_value: {},
});

const chosenOf = (parts: InventoryRow[]): ChosenParts =>
  Object.fromEntries(parts.map(({ id, all_data }) => [all_data.type_id, id]));

export function draftOf(row: InventoryRow, lookups: ProductionLookups): ItemDraft {
  const { type_id, imei_no, version_id, sim_cards, sd_cards, config = {} } = row.all_data;
  const own: Record<Kind, () => Partial<ItemDraft>> = {
    product: () => ({ components: config }),
    composite: () => ({ components: recordIn(config["components"]), slots: slotDraftsOf(row, lookups) }),
    circuit: () => ({ imei: String(imei_no || ""), version: version_id?.toString() }),
    sensor: () => ({
      gasSet: typeof config["type"] === "string" ? config["type"] : undefined,
      sensor_value: omit(config, ["type", "definition_version"]),
    }),
  };
  return {
    ...emptyDraft(row.type, type_id),
    row,
    sl_no: row.sl_no,
    circuits: chosenOf(row.circuits),
    composite_items: chosenOf(row.composite_items),
    sim_cards: { ...sim_cards },
    sd_cards: { ...sd_cards },
    ...own[row.type](),
  };
}

/** A card that was taken out leaves its place undefined where the draft is laid over what is stored by then. */
function listed(cards: Cards) {
  const places = Object.keys(cards).map(Number);
  const used = places.filter((place) => cards[place] !== undefined);
  return range(Math.max(-1, ...used) + 1).map((place) => cards[place] ?? null);
}

/** The list ends with the last position in use. */
export const withCard = (cards: Cards, position: number, card: string | undefined): Cards => ({
  ...dropRightWhile(listed({ ...cards, [position]: card || null }), (one) => one === null),
});

const idsOf = (parts: ChosenParts) => pickBy(parts, Boolean) as Record<string, number>;

/** Pasting brings blanks, which would make another number of it. What wasn't touched goes back as it came. */
const withoutBlanks = (entered: string, stored?: string | null) =>
  entered === stored ? entered : entered.trim();

function compositeRecord(draft: ItemDraft, lookups: ProductionLookups): ProductionItemRecord {
  const { row, type_id, sl_no, components, sim_cards, sd_cards } = draft;
  const slots = slotsOfType(type_id, lookups);
  const sensors = sensorConfigOf(slots, draft.slots, lookups, row);
  return {
    ...(!row && { type_id, sl_no: sl_no.toUpperCase() }),
    circuits: idsOf(draft.circuits),
    config: { ...row?.all_data.config, components, sensors },
    sim_cards: listed(sim_cards),
    sd_cards: listed(sd_cards),
    sensors: row ? sensorsToKeep(slots, draft.slots, lookups, row) : sensorsToFit(sensors),
  };
}

function sensorRecord(draft: ItemDraft, lookups: ProductionLookups): ProductionItemRecord {
  const { row, type_id, gasSet, sensor_value } = draft;
  const sl_no = withoutBlanks(draft.sl_no, row?.sl_no);
  const source = row ? row.all_data.config : lookups.types.sensor.get(Number(type_id))?.config;
  const config = { ...sensor_value, type: gasSet, definition_version: source?.["definition_version"] };
  return { ...(row && { id: row.id }), type_id, sl_no, config };
}

export function recordOf(draft: ItemDraft, lookups: ProductionLookups): ProductionItemRecord {
  const { kind, row, type_id, sl_no, model_id, sim_cards, sd_cards } = draft;
  if (kind === "sensor") return sensorRecord(draft, lookups);
  if (kind === "composite") return compositeRecord(draft, lookups);
  if (kind === "circuit") {
    const version_id = draft.version ?? null;
    return { type_id, sl_no: withoutBlanks(sl_no, row?.sl_no), version_id, imei_no: draft.imei || null };
  }
  return {
    ...(!row && { type_id, ...(isModelBased(type_id) ? { model_id } : { sl_no: sl_no.toUpperCase() }) }),
    circuits: idsOf(draft.circuits),
    composite_items: idsOf(draft.composite_items),
    sim_cards: listed(sim_cards),
    sd_cards: listed(sd_cards).map(
      (card, place) => card && (withoutBlanks(card, row?.all_data.sd_cards?.[place]) || null),
    ),
    config: draft.components,
  };
}
