import { CustomerSpecificIds, type PageProps, viewerOf } from "@/data/access";
import { listOf } from "@/data/lenient";
import {
  type SystemConfiguration,
  type ThingCategory,
  ThingCategoryId,
  type ThingRecord,
  type ThingTemplate,
  type ThingTemplateData,
} from "@/data/records";
import type { Problems } from "@/kit/forms/problems";
import type { CategoryData } from "../list/load";
import { renderThingTemplate } from "../editor/draft/changes";
import { draftOf, type FetchedTemplate } from "../editor/draft/draft";
import { configurationsOf } from "../editor/draft/record";
import { catalogueOf, derivedFrom, knownKeys, plainEntryOf } from "../shared/catalogue";
import { systemRecordsOf } from "../shared/configurations";
import { templateDataOf, thingNameOf } from "../shared/machine-info";

export const blank = {
  thing_name: "",
  latitude: "",
  longitude: "",
  engine_serial_no: "",
  genset_serial_no: "",
};

export type Entries = typeof blank & { thing_type?: number; thing_template?: number; device_id?: number };

/** Generators have templates; all others are only given their device. */
export interface Templates {
  things: ThingTemplate[];
  machines: ThingTemplate[];
}

export function thingTypesOf(
  { applications, categories }: CategoryData,
  application_id: number,
  user: Pick<PageProps, "client_id" | "application_id">,
): ThingCategory[] {
  const { side } = viewerOf(user);
  const isTankPartner = Number(user.client_id) === CustomerSpecificIds.fuelTankPartner;
  const hasTanks = side === "owner" || (side === "partner" && isTankPartner);
  return listOf(applications.find(({ id }) => Number(id) === application_id)?.categories)
    .filter((id) => hasTanks || id !== ThingCategoryId.fuelTank)
    .flatMap((id) => categories.find((category) => category.id === id) ?? []);
}

export const isGenerator = ({ thing_type }: Entries) => thing_type === ThingCategoryId.generator;

const serialsOf = (entries: Entries) => ({
  engine_sl_no: entries.engine_serial_no.trim(),
  genset_sl_no: entries.genset_serial_no.trim(),
});

export const nameOf = (entries: Entries) =>
  thingNameOf(entries.thing_name, isGenerator(entries) ? serialsOf(entries) : {});

const isWithin = (text: string, limit: number) => Math.abs(Number(text)) <= limit;

export function problemsOf(entries: Entries): Problems {
  const isPlace = isWithin(entries.latitude, 90) && isWithin(entries.longitude, 180);
  return {
    thing_name: !nameOf(entries) && "Please enter Thing Name or Genset Serial No. or Engine Serial No.",
    thing_type: !entries.thing_type && "Please Select Thing Type",
    thing_template: isGenerator(entries) && !entries.thing_template && "Please Select Thing Template",
    place: !isPlace && "Please enter a valid Latitude and Longitude",
  };
}

const templateIn = ({ thing_template }: Entries, templates?: Templates) =>
  templateDataOf<ThingTemplateData>(templates?.things.find(({ id }) => id === thing_template));

/** Ids of the system templates that stand for the parameters of a thing template without any of its own. */
export function systemTemplatesOf(entries: Entries, templates?: Templates): string[] {
  const data = templateIn(entries, templates);
  const listsParameters = [data.parameters?.general, data.parameters?.fault].some((keys) => keys?.length);
  if (!entries.device_id || listsParameters) return [];
  return systemRecordsOf(data).flatMap(({ template_id }) => (template_id ? String(template_id) : []));
}

/** What a device reads by these systems, and the machine that they belong to. */
function withSystemsOf(data: ThingTemplateData, found: Found, { device_id: device }: Entries) {
  const { category, templates, systems = [], hasPosition = false } = found;
  const machineTemplates = listOf(templates?.machines);
  const draft = renderThingTemplate(
    { ...draftOf(undefined, category), device, is_gps_available: hasPosition },
    { data, systems, machineTemplates },
  );
  return { machine: draft.machine, configurations: configurationsOf(draft) };
}

function templated({ parameters, system_details }: ThingTemplateData, category?: ThingCategory) {
  const catalogue = catalogueOf(category, true);
  const { general, fault } = knownKeys(catalogue, (group) => parameters?.[group]);
  const ticked = [...general, ...fault].flatMap((key) => catalogue.byKey.get(key) ?? []);
  return { system_details, parameters: [...ticked, ...derivedFrom(catalogue, general)].map(plainEntryOf) };
}

/** What the choices stand for. */
interface Found {
  category?: ThingCategory;
  templates?: Templates;
  /** Those of `systemTemplatesOf`. */
  systems?: readonly FetchedTemplate[];
  /** The device tells where it is. */
  hasPosition?: boolean;
}

function setUpOf(entries: Entries, found: Found) {
  const { category, templates, systems = [] } = found;
  const data = templateIn(entries, templates);
  if (systems.length > 0) return withSystemsOf(data, found, entries);
  const named = templates?.machines.find(({ id }) => Number(id) === Number(data.machine_info_template));
  const configurationOf = (source_id: number): SystemConfiguration => ({
    source_id,
    source_type: "device",
    ...(entries.thing_template ? templated(data, category) : { parameters: [] }),
  });
  return {
    machine: named ? templateDataOf(named) : { ...data.machine_info },
    configurations: entries.device_id ? [configurationOf(entries.device_id)] : [],
  };
}

export function recordOf(entries: Entries, found: Found): ThingRecord {
  const { machine, configurations } = setUpOf(entries, found);
  const serials = serialsOf(entries);
  const hasSerials = isGenerator(entries) && Boolean(serials.engine_sl_no || serials.genset_sl_no);
  return {
    name: nameOf(entries),
    latitude: entries.latitude.trim(),
    longitude: entries.longitude.trim(),
    category: entries.thing_type,
    thing_templates: { thing_template: entries.thing_template, machine_info_template: null },
    offline_timeout: "",
    address: "",
    parameter_details: {},
    configurations,
    // Typed serial numbers are kept also when the template brings no machine information.
    thing_details: Object.keys(machine).length > 0 || hasSerials ? { ...machine, ...serials } : {},
  };
}
