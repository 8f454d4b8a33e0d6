import { isEqual, omit, pick } from "es-toolkit";
import { isBlank } from "@/data/lenient";
import { type ThingAttributes, ThingCategoryId, type ThingRecord } from "@/data/records";
import { deviceIdsOf, type DeviceSystem, readSetup } from "../../shared/configurations";
import { laidOver } from "../../shared/laid-over";
import { thingNameOf, withIsoDates } from "../../shared/machine-info";
import { newSystem } from "../../shared/systems";
import { writeConfigurations } from "../../shared/write-configurations";
import { draftOf, type ThingDraft } from "./draft";
import { stationAttributes } from "./station";

export const isGenerator = ({ fields }: ThingDraft) => fields.thingType === ThingCategoryId.generator;

/** A generator without IoT is only described: it has no device, and needs no ratings. */
export const isGeneratorOnly = (draft: ThingDraft) =>
  isGenerator(draft) && draft.mode !== "quick" && !draft.fields.is_iot_enabled;

export const nameOf = (draft: ThingDraft) =>
  thingNameOf(draft.fields.thingName, isGenerator(draft) ? draft.machine : {});

export const lacksRatings = (draft: ThingDraft) =>
  isGenerator(draft) && ["kva", "capacity", "dg_type"].some((name) => isBlank(draft.machine[name]));

const channel = { field: "address", label: "Channel No." };
const uniqueByProtocol: Partial<Record<number, typeof channel>> = {
  8: channel,
  9: channel,
  10: channel,
  14: { field: "pin", label: "Pin" },
};

function repeatedIn({ protocol_config, param_values }: DeviceSystem): string | undefined {
  const unique = uniqueByProtocol[Number(protocol_config["protocol"])];
  if (!unique) return undefined;
  const used = Object.values({ ...param_values.general, ...param_values.fault })
    .map((values) => values[unique.field])
    .filter((value) => !isBlank(value))
    .map(String);
  return new Set(used).size < used.length ? unique.label : undefined;
}

const NOT_FILLED = "Mandatory Fields are not filled";

/** Why the draft can't be saved, in the user's words. */
export function problemOf(draft: ThingDraft): string | undefined {
  if (!draft.fields.customerName || !draft.fields.thingType || !nameOf(draft)) return NOT_FILLED;
  if (isGeneratorOnly(draft)) return undefined;
  if (lacksRatings(draft)) return NOT_FILLED;
  const repeated = draft.device && Object.values(draft.systems).map(repeatedIn).find(Boolean);
  return repeated ? `Please Enter Unique ${repeated} for different Parameters` : undefined;
}

const attributesOf = ({ machine, station, fields }: ThingDraft): ThingAttributes => ({
  ...withIsoDates(machine),
  ...stationAttributes(station, fields.thingType),
});

const templatesOf = ({ fields, machine_info_template }: ThingDraft) => ({
  thing_template: Number(fields.thingTemplate) || "custom",
  machine_info_template,
});

export function configurationsOf(draft: ThingDraft) {
  const { stored, device, catalogue, selection, is_gps_available: withPosition } = draft;
  // Only a configuration ties a device to its thing.
  const systems =
    Object.keys(draft.systems).length > 0
      ? draft.systems
      : { 1: { ...newSystem(draft.fields.thingType), assigned: selection } };
  const [from] = deviceIdsOf(stored ?? {});
  return writeConfigurations({
    stored,
    from,
    to: device,
    setup: { ...draft, systems },
    catalogue,
    withPosition,
  });
}

const coordinate = (typed: number | string | undefined) => (isBlank(typed) ? typed : Number(typed));

/** While the setup is as it was shown, a named fuel sensor stays a name, and brings nothing along. */
function withoutUntouchedSensor(draft: ThingDraft): ThingDraft {
  const { stored, namedSensor, machine, catalogue } = draft;
  if (!stored || !isEqual(namedSensor?.shown, pick(draft, ["systems", "selection", "settings"])))
    return draft;
  const isTypeImplied =
    stored.thing_details?.["fuel_sensor_type"] === undefined &&
    machine["fuel_sensor_type"] === namedSensor?.template.details?.fuel_sensor_type;
  return {
    ...draft,
    ...readSetup(stored, deviceIdsOf(stored)[0], catalogue),
    machine: isTypeImplied ? omit(machine, ["fuel_sensor_type"]) : machine,
  };
}

/** What is sent: the stored record with the user's changes laid over it. */
export function recordOf(edited: ThingDraft): ThingRecord {
  const draft = withoutUntouchedSensor(edited);
  const { stored, fields } = draft;
  const loaded = stored && draftOf(stored);
  const attributes = laidOver(
    stored?.thing_details ?? {},
    loaded && attributesOf(loaded),
    attributesOf(draft),
  );
  const described = {
    name: nameOf(draft),
    category: fields.thingType,
    latitude: coordinate(fields.latitude),
    longitude: coordinate(fields.longitude),
    address: fields.address,
    vendor_id: fields.vendorName,
    offline_timeout: stored?.offline_timeout ?? "",
    parameter_details: stored?.parameter_details ?? {},
    is_rental: stored?.is_rental ?? draft.is_rental,
    is_iot_enabled: draft.mode === "quick" || fields.is_iot_enabled ? 1 : 0,
    ...(draft.is_rental && (fields.rented_to || stored?.rented_to)
      ? { rented_to: fields.rented_to ?? "" }
      : {}),
  };
  if (isGeneratorOnly(draft)) {
    // Opened in the quick view again, it would count as an IoT thing.
    const thing_details = attributes["config_mode"] ? { ...attributes, config_mode: draft.mode } : attributes;
    return { ...described, thing_details, configurations: [] };
  }
  return {
    ...described,
    thing_templates: laidOver(
      stored?.thing_templates ?? {},
      loaded && templatesOf(loaded),
      templatesOf(draft),
    ),
    thing_details: { ...attributes, config_mode: draft.mode },
    configurations: configurationsOf(draft),
  };
}
