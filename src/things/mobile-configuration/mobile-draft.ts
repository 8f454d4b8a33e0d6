import { difference, intersection, mapValues, pick } from "es-toolkit";
import { laidOver } from "@/data/laid-over";
import { listOf } from "@/data/lenient";
import type { SystemRecord, ThingCategory, ThingInfo, ThingRecord, ThingTemplateData } from "@/data/records";
import { choiceOf, configurationsFor, type DeviceChoice, tickedOn, withDevice } from "../assets/ticks";
import { asFirst, draftOf, type ThingDraft } from "../editor/draft/draft";
import { nameOf, notFilled, templatesOf } from "../editor/draft/record";
import { type Catalogue, catalogueOf, keysOf, knownKeys, NOTHING_TICKED } from "../shared/catalogue";
import { configurationsOf as storedOf, systemRecordsOf, withStoredNames } from "../shared/configurations";
import { withIsoDates } from "../shared/machine-info";
import type { EditedSystems } from "../systems/ConfigTemplateForm";
import { parameterFieldsOf, setupOfEntries, withEntries } from "../systems/system-entries";

/** The editor's fields and machine information, with ticks and systems by device. */
export interface MobileDraft {
  thing: ThingDraft;
  choice: DeviceChoice;
  systems: EditedSystems;
  /** Of the thing template: what a new device gets. */
  templateSystems: SystemRecord[];
}

/** One tick, under the key of the latitude, stands for the whole position. */
const withLocationEntry = (catalogue: Catalogue): Catalogue => ({
  ...catalogue,
  general: [
    ...catalogue.general,
    ...catalogue.position.slice(0, 1).map((one) => ({ ...one, name: "Location" })),
  ],
});

export function processData(stored?: ThingInfo, category?: ThingCategory): MobileDraft {
  const thing = draftOf(stored, category);
  return {
    thing: stored ? asFirst(thing) : { ...thing, machine: { dg_parameter_type: "normal" } },
    choice: choiceOf(stored ?? {}, withLocationEntry(catalogueOf(category))),
    systems: {},
    templateSystems: [],
  };
}

export function withDevices(draft: MobileDraft, devices: number[]): MobileDraft {
  const { choice, systems, thing } = draft;
  const stored = choiceOf(thing.stored ?? {}, choice.catalogue);
  const kept = {
    ...choice,
    devices: intersection(choice.devices, devices),
    ticks: pick(choice.ticks, devices),
  };
  const next = difference(devices, choice.devices).reduce(
    (now, device) => ({ ...now, ...withDevice(now, device, stored) }),
    kept,
  );
  return { ...draft, choice: next, systems: pick(systems, devices) };
}

/** The first device takes the template's parameters; without data, none. */
export function withTemplateTicks(draft: MobileDraft, data: ThingTemplateData): MobileDraft {
  const {
    devices: [first],
    catalogue,
  } = draft.choice;
  if (first === undefined) return draft;
  const position = keysOf(catalogue.position);
  const own = knownKeys(catalogue, (group) =>
    data.parameters?.[group]?.flatMap((key) => (position.includes(key) ? position : key)),
  );
  return {
    ...draft,
    choice: { ...draft.choice, ticks: { [first]: own } },
    systems: {},
    templateSystems: systemRecordsOf(data).map((record, at) => ({
      system_id: String(at + 1),
      fuel_sensor_name: "0",
      ...pick(withStoredNames(record), ["template_id", "fuel_sensor_name"]),
    })),
  };
}

function withPosition(choice: DeviceChoice): DeviceChoice {
  const position = keysOf(choice.catalogue.position);
  const ticks = mapValues(choice.ticks, (own) => ({
    ...own,
    general: own.general.flatMap((key) => (key === position[0] ? position : key)),
  }));
  return { ...choice, ticks };
}

export function isInvalidLocation({
  latitude,
  longitude,
}: Pick<ThingDraft["fields"], "latitude" | "longitude">) {
  const isWithin = (value: unknown, limit: number) =>
    Math.abs(Number(value)) > 0 && Math.abs(Number(value)) <= limit;
  return !isWithin(latitude, 90) || !isWithin(longitude, 180);
}

export function problemOf({ thing, choice }: MobileDraft): string | undefined {
  const { fields } = thing;
  const isOnlyNamed = choice.devices.length === 0 && fields.thingTemplate === "custom";
  const missing = notFilled(thing, fields.is_iot_enabled && !isOnlyNamed);
  if (missing) return missing;
  if (isInvalidLocation(fields)) return "Please enter valid latitude and longitude";
  const isIdle = (device: number) => tickedOn(choice, device).length === 0;
  return choice.devices.some(isIdle) ? NOTHING_TICKED : undefined;
}

function configurationsOf({
  thing: { stored = {} as ThingInfo },
  choice,
  systems,
  templateSystems,
}: MobileDraft) {
  const ticked = configurationsFor(
    stored,
    withPosition(choiceOf(stored, choice.catalogue)),
    withPosition(choice),
  );
  const style = { withFuelSensor: true, systemId: (position: number) => String(position + 1) };
  return Object.entries(systems)
    .reduce((all, [device, setup]) => withEntries(all, Number(device), setup, style), ticked)
    .map((configuration) => {
      const device = Number(configuration.source_id);
      const loaded = setupOfEntries(storedOf(stored, device), [], choice.catalogue);
      return {
        ...configuration,
        system_details: configuration.system_details ?? templateSystems,
        parameters: listOf(configuration.parameters).map((entry) => {
          const [was, is] = [loaded, systems[device] ?? loaded].map((setup) =>
            parameterFieldsOf(setup, entry.destination_key),
          );
          return laidOver(entry, was, { ...was, ...is });
        }),
      };
    });
}

export function recordOf(draft: MobileDraft): ThingRecord {
  const { thing } = draft;
  const { stored, fields } = thing;
  const loaded = stored && draftOf(stored);
  return {
    name: nameOf(thing),
    ...pick(fields, ["latitude", "longitude", "address"]),
    category: fields.thingType,
    vendor_id: fields.vendorName,
    thing_templates: laidOver(
      stored?.thing_templates ?? {},
      loaded && templatesOf(loaded),
      templatesOf(thing),
    ),
    offline_timeout: stored?.offline_timeout ?? "",
    parameter_details: stored?.parameter_details ?? {},
    configurations: configurationsOf(draft),
    thing_details: laidOver(
      stored?.thing_details ?? {},
      loaded && withIsoDates(loaded.machine),
      withIsoDates(thing.machine),
    ),
    is_rental: stored?.is_rental ?? thing.is_rental,
    is_iot_enabled: Number(fields.is_iot_enabled),
    ...(fields.rented_to ? { rented_to: fields.rented_to } : {}),
  };
}
