import { listOf, readsAsNumber } from "@/data/lenient";
import type { ProductionTypeConfig, SensorSlot } from "@/data/records";
import { isModelBased, itemKinds, type Kind } from "../items/kinds";
import { calibrationColumns, gasSetsOf, type ProductionLookups } from "../items/lookups";
import { recordIn } from "../items/rows";
import { isNumbered, sensorTypesOf } from "../items/sensor-slots";
import type { ItemDraft } from "./draft";
import { isExcluded } from "./parts";
import { lacksSensor, missingFieldsOf } from "./slot-draft";

/** A code that reads as a number, such as "12E45678" or "0X1A2B3C", would become one in a spreadsheet. */
const isQrCode = (code: string) => /^[A-Z\d]{8}$/i.test(code) && Number.isNaN(Number(code));

export const isImei = (imei: string) => /^\d{15}$/.test(imei);

export const needsImei = (config: ProductionTypeConfig) => Boolean(Number(config.imei_required));

const WRONG_QR = "Please enter 8 digit alphanumeric capital QR code";
const NO_SERIAL = "Please enter the serial no.";
const INCOMPLETE = "Please provide all the details";

const lacksCircuit = ({ circuits }: ItemDraft, config: ProductionTypeConfig) =>
  listOf(config.circuit_types).some(({ id, required }) => required && !circuits[id]);

const lacksComposite = ({ composite_items: chosen }: ItemDraft, config: ProductionTypeConfig) =>
  listOf(config.composite_item_types).some(
    ({ id, required }) => required && !chosen[id] && !isExcluded(id, chosen),
  );

/** Of numbered slots, and of kinds without a name of their own, the sensor may be told later. */
const needsSensor = (slot: SensorSlot, { sensor_id_key }: ProductionLookups) =>
  !isNumbered(slot) && sensorTypesOf(slot).some((type_id) => sensor_id_key.has(type_id));

const lacksSlotDetails = ({ slots }: ItemDraft, config: ProductionTypeConfig, lookups: ProductionLookups) =>
  listOf(config.sensors).some((slot) => {
    const draft = slots[slot.key];
    if (!draft) return false;
    return (
      (needsSensor(slot, lookups) && lacksSensor(slot, draft)) || missingFieldsOf(slot, draft).length > 0
    );
  });

function isCalibrated({ type_id, gasSet, sensor_value }: ItemDraft, lookups: ProductionLookups): boolean {
  if (type_id === lookups.o2_id) return readsAsNumber(sensor_value["v_offset"]);
  const sets = gasSetsOf(type_id);
  if (gasSet === undefined) return sets.size === 0;
  return (sets.get(gasSet) ?? []).every((gas) =>
    calibrationColumns.every((column) => readsAsNumber(recordIn(sensor_value[gas])[column])),
  );
}

type Check = [fails: boolean, text: string];
type Checks = (draft: ItemDraft, config: ProductionTypeConfig, lookups: ProductionLookups) => Check[];

const checks: Record<Kind, Checks> = {
  product: (draft, config) => {
    const sims = Number(config.no_of_sims);
    return [
      isModelBased(draft.type_id)
        ? [draft.model_id === undefined, "Please select model"]
        : [!isQrCode(draft.sl_no), WRONG_QR],
      [sims > 0 && Object.keys(draft.sim_cards).length > sims, `Please select at most ${sims} SIM card`],
      [lacksCircuit(draft, config) || lacksComposite(draft, config), INCOMPLETE],
    ];
  },
  composite: (draft, config, lookups) => [
    [!isQrCode(draft.sl_no), WRONG_QR],
    [lacksCircuit(draft, config) || lacksSlotDetails(draft, config, lookups), INCOMPLETE],
  ],
  circuit: ({ row, sl_no, imei }, config) => [
    [!row && !sl_no.trim(), "Please enter the circuit no."],
    [needsImei(config) && !isImei(imei), "Please enter 15 digit numeric IMEI number"],
    [!sl_no.trim(), NO_SERIAL],
  ],
  sensor: (draft, _config, lookups) => [
    [!draft.sl_no.trim(), NO_SERIAL],
    [!isCalibrated(draft, lookups), INCOMPLETE],
  ],
};

/** The first thing that keeps a draft from being sent. Parts may be taken out of what is built already. */
export function obstacleTo(draft: ItemDraft, lookups: ProductionLookups): string | undefined {
  const { kind, row, type_id } = draft;
  if (type_id === undefined) return itemKinds[kind].typeMissing;
  if (row && (kind === "product" || kind === "composite")) return undefined;
  const config = lookups.types[kind].get(type_id)?.config ?? {};
  return checks[kind](draft, config, lookups).find(([fails]) => fails)?.[1];
}
