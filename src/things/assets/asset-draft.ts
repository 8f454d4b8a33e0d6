import { difference, isEqual, pick, uniqBy } from "es-toolkit";
import { backToStored } from "@/data/back-to-stored";
import { listOf } from "@/data/lenient";
import type { ThingCategory, ThingInfo, ThingRecord } from "@/data/records";
import type { Problems } from "@/kit/forms/problems";
import { catalogueOf, NOTHING_TICKED } from "../shared/catalogue";
import { deviceIdsOf } from "../shared/configurations";
import { type EditedSystems, hasFuelSensors } from "../systems/ConfigTemplateForm";
import { withEntries } from "../systems/system-entries";
import { choiceOf, configurationsFor, type DeviceChoice, tickedOn } from "./ticks";

export type StoredAsset = Partial<ThingInfo>;

export interface AssetDraft extends DeviceChoice {
  thingName: string;
  thingType?: number;
  latitude: number | string;
  longitude: number | string;
  address: string;
}

const catalogueFor = (categories: ThingCategory[], type: unknown) =>
  catalogueOf(
    categories.find(({ id }) => Number(id) === Number(type)),
    true,
  );

/** Without a record, the draft of a new asset. */
export const draftOf = (stored: StoredAsset = {}, categories: ThingCategory[] = []): AssetDraft => ({
  thingName: stored.name ?? "",
  thingType: Number(stored.category) || undefined,
  latitude: stored.latitude ?? "",
  longitude: stored.longitude ?? "",
  address: stored.address ?? "",
  ...choiceOf(stored, catalogueFor(categories, stored.category)),
});

/** The devices stay; the ticks were those of the former type. The stored type brings its own: no device falls silent. */
export function withThingType(
  draft: AssetDraft,
  thingType: number,
  categories: ThingCategory[],
  first = draftOf(),
): AssetDraft {
  const chosen = { ...draft, thingType, catalogue: catalogueFor(categories, thingType), ticks: {} };
  const ofPicked = { ...first, ticks: pick(first.ticks, draft.devices) };
  return backToStored(chosen, ofPicked, ["thingType"], ["ticks"]);
}

/** A changed place alone doesn't hold the user on the tab. */
export function isChanged(before: AssetDraft, after: AssetDraft) {
  const watched = (draft: AssetDraft) => pick(draft, ["thingName", "thingType", "devices", "ticks"]);
  return !isEqual(watched(before), watched(after));
}

/** A picked device that would record nothing, though it did before or is new here. */
function isSilenced(draft: AssetDraft, before: AssetDraft) {
  const { devices, catalogue } = draft;
  const isIdle = (choice: AssetDraft, device: number) => tickedOn(choice, device).length === 0;
  const wasIdle = (device: number) => before.devices.includes(device) && isIdle(before, device);
  const isTickable = catalogue.general.length + catalogue.fault.length > 0;
  return isTickable && devices.some((device) => isIdle(draft, device) && !wasIdle(device));
}

export const problemsOf = (draft: AssetDraft, before = draftOf()): Problems => ({
  thingName: !draft.thingName.trim() && "Thing Name is Required",
  thingType: !draft.thingType && "Thing Type is Required",
  devices: isSilenced(draft, before) && NOTHING_TICKED,
});

/** Another type has its own parameters, and other systems read them. What no type knows stays. */
function configurationsOfNoType({ configurations, category }: StoredAsset, categories: ThingCategory[]) {
  const { byKey } = catalogueFor(categories, category);
  const emptied = listOf(configurations).map((one) => ({
    ...one,
    parameters: listOf(one.parameters).filter(({ destination_key }) => !byKey.has(destination_key)),
    system_details: {},
  }));
  const firsts = uniqBy(emptied, ({ source_id }) => Number(source_id));
  return emptied.filter((one) => one.parameters.length > 0 || firsts.includes(one));
}

function configurationsOf(draft: AssetDraft, stored: StoredAsset, categories: ThingCategory[]) {
  const before = draftOf(stored, categories);
  if (!before.thingType || before.thingType === draft.thingType)
    return configurationsFor(stored, before, draft);
  const configurations = configurationsOfNoType(stored, categories);
  return configurationsFor({ configurations }, { ...before, ticks: {} }, draft);
}

export const recordOf = (
  draft: AssetDraft,
  stored: StoredAsset = {},
  categories: ThingCategory[] = [],
): ThingRecord => ({
  name: draft.thingName.trim(),
  latitude: draft.latitude,
  longitude: draft.longitude,
  category: draft.thingType,
  offline_timeout: stored.offline_timeout ?? "",
  address: draft.address,
  parameter_details: stored.parameter_details ?? {},
  configurations: configurationsOf(draft, stored, categories),
  thing_details: stored.thing_details ?? {},
  rental_enabled: true,
  // A stored one may have been added without a device, as one that nobody watches.
  ...(stored.category !== undefined &&
    difference(draft.devices, deviceIdsOf(stored)).length > 0 && { is_iot_enabled: 1 }),
});

export const withSystemEntries = (
  record: ThingRecord,
  edited: EditedSystems,
  application_id: number | string,
): ThingRecord => ({
  ...record,
  configurations: Object.entries(edited).reduce(
    (all, [device, setup]) =>
      withEntries(all, Number(device), setup, {
        withFuelSensor: hasFuelSensors(application_id),
        systemId: (position) => position,
      }),
    listOf(record.configurations),
  ),
});
