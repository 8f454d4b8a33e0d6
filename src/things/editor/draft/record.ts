import { isEqual, omit, omitBy, pick } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import { isBlank, listOf } from "@/data/lenient";
import { type ThingAttributes, ThingCategoryId, type ThingRecord } from "@/data/records";
import { byGroup, keysOf, listCheckedParams, NOTHING_TICKED } from "../../shared/catalogue";
import { deviceIdsOf, type DeviceSystem, type DeviceSystems, readSetup } from "../../shared/configurations";
import { thingNameOf, withIsoDates } from "../../shared/machine-info";
import { newSystem } from "../../shared/systems";
import { writeConfigurations } from "../../shared/write-configurations";
import { shownSystems } from "../../systems/edits";
import { draftOf, measuringOf, type ThingDraft } from "./draft";
import { losesBoardId, recordedStation, type Station, stationAttributes, withTidySerials } from "./station";

export const isGenerator = ({ fields }: ThingDraft) => fields.thingType === ThingCategoryId.generator;

/** A generator without IoT is only described: it has no device, and needs no ratings. */
export const isGeneratorOnly = (draft: ThingDraft) =>
  isGenerator(draft) && draft.mode !== "quick" && !draft.fields.is_iot_enabled;

export const nameOf = (draft: ThingDraft) =>
  thingNameOf(draft.fields.thingName, isGenerator(draft) ? draft.machine : {});

const ratings: Record<string, string> = {
  kva: "KVA",
  capacity: "Fuel Tank Capacity (L)",
  dg_type: "DG Type",
};

const missingRatings = (draft: ThingDraft) =>
  isGenerator(draft) ? Object.keys(ratings).filter((name) => isBlank(draft.machine[name])) : [];

/** Names of the machine's fields without which the editor doesn't save it. */
export const missingFields = (draft: ThingDraft) => (isGeneratorOnly(draft) ? [] : missingRatings(draft));

export const lacksRatings = (draft: ThingDraft) => missingRatings(draft).length > 0;

/** What a thing can't be saved without, in the user's words. */
export function notFilled(draft: ThingDraft, needsRatings: boolean): string | undefined {
  const { customerName, thingType } = draft.fields;
  const missing = [
    ...(customerName ? [] : ["Customer Name"]),
    ...(thingType ? [] : ["Thing Type"]),
    ...(nameOf(draft) ? [] : ["Thing Name"]),
    ...(needsRatings ? missingRatings(draft).map((name) => ratings[name]) : []),
  ];
  return missing.length > 0 ? `Mandatory Fields are not filled: ${missing.join(", ")}` : undefined;
}

const channel = { field: "address", label: "Channel No." };
const uniqueByProtocol: Partial<Record<number, typeof channel>> = {
  8: channel,
  9: channel,
  10: channel,
  14: { field: "pin", label: "Pin" },
};

function repeatedIn({ protocol_config, param_values, assigned }: DeviceSystem): string | undefined {
  const unique = uniqueByProtocol[Number(protocol_config["protocol"])];
  if (!unique) return undefined;
  const used = listCheckedParams(assigned)
    .map((key) => (param_values.general[key] ?? param_values.fault[key])?.[unique.field])
    .filter((value) => !isBlank(value))
    .map((value) => String(value).trim());
  return new Set(used).size < used.length ? unique.label : undefined;
}

/** A device that records nothing, though it could, and though it did or is new here. */
export function isSilenced({ stored, device, catalogue, selection }: ThingDraft) {
  const isTickable = listCheckedParams(byGroup((group) => keysOf(catalogue[group]))).length > 0;
  if (!device || !isTickable || listCheckedParams(selection).length > 0) return false;
  const before = readSetup(stored ?? {}, device, catalogue);
  return Object.keys(before.systems).length === 0 || listCheckedParams(before.selection).length > 0;
}

/** Why the draft can't be saved, in the user's words. */
export function problemOf(draft: ThingDraft): string | undefined {
  const missing = notFilled(draft, !isGeneratorOnly(draft));
  if (missing || isGeneratorOnly(draft)) return missing;
  if (losesBoardId(withTidySerials(draft.station, draft.stored)))
    return "Please Enter Unique Serial No. for different Analyzer IDs";
  const repeated = draft.device && Object.values(draft.systems).map(repeatedIn).find(Boolean);
  if (repeated) return `Please Enter Unique ${repeated} for different Parameters`;
  if (!isSilenced(draft)) return undefined;
  // The quick view has no list of parameters: they come with a template.
  return draft.mode === "quick" ? `${NOTHING_TICKED}. Choose a system template.` : NOTHING_TICKED;
}

/** A generator with IoT names both of its numbers, also where they are empty. */
const attributesOf = (draft: ThingDraft, station: Station): ThingAttributes => ({
  ...(isGenerator(draft) && !isGeneratorOnly(draft) && { engine_sl_no: "", genset_sl_no: "" }),
  ...withIsoDates(draft.machine),
  ...stationAttributes(station, draft.fields.thingType),
});

export const templatesOf = ({ fields, machine_info_template }: ThingDraft) => ({
  thing_template: Number(fields.thingTemplate) || "custom",
  machine_info_template,
});

/** A system that was only added says nothing yet, at whatever interval. */
function withoutEmptySystems(draft: ThingDraft): ThingDraft {
  const saidBy = ({ param_values: _, system_config, ...system }: DeviceSystem) => ({
    ...system,
    system_config: omit(system_config, ["sampling_interval"]),
  });
  const isEmpty = (system: DeviceSystem) => isEqual(saidBy(system), saidBy(newSystem(undefined)));
  return { ...draft, systems: omitBy(draft.systems, isEmpty) as DeviceSystems };
}

export function configurationsOf(draft: ThingDraft) {
  const { stored, device, catalogue, is_gps_available: withPosition } = draft;
  // Only a configuration ties a device to its thing.
  const systems = shownSystems(draft, draft.fields.thingType);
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
  const { stored, first, namedSensor, machine, catalogue } = draft;
  const setupOf = (one: ThingDraft) => pick(one, ["systems", "selection", "settings"]);
  if (!stored || !first || !namedSensor || !isEqual(setupOf(draft), setupOf(first))) return draft;
  const isTypeImplied =
    stored.thing_details?.["fuel_sensor_type"] === undefined &&
    machine["fuel_sensor_type"] === namedSensor.details?.fuel_sensor_type;
  return {
    ...draft,
    ...readSetup(stored, deviceIdsOf(stored)[0], catalogue),
    machine: isTypeImplied ? omit(machine, ["fuel_sensor_type"]) : machine,
  };
}

/** What is sent: the stored record with the user's changes laid over it. */
export function recordOf(edited: ThingDraft): ThingRecord {
  const draft = withoutUntouchedSensor(withoutEmptySystems(edited));
  const { stored, fields } = draft;
  const loaded = stored && draftOf(stored);
  const attributes = laidOver(
    stored?.thing_details ?? {},
    loaded && attributesOf(loaded, loaded.station),
    attributesOf(
      draft,
      withTidySerials(recordedStation(draft, stored && measuringOf(stored, draft.catalogue)), stored),
    ),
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
    const configurations = deviceIdsOf(stored ?? {}).length > 0 ? [] : listOf(stored?.configurations);
    return { ...described, thing_details, configurations };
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
