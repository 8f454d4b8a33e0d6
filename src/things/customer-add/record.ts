import { inOwnerApplication, inPartnerApplication, type PageProps } from "@/data/access";
import { listOf } from "@/data/lenient";
import {
  type SystemConfiguration,
  type ThingCategory,
  ThingCategoryId,
  type ThingRecord,
  type ThingTemplate,
  type ThingTemplateData,
} from "@/data/records";
import type { CategoryData } from "../list/load";
import { catalogueOf, derivedFrom, knownKeys, plainEntryOf } from "../shared/catalogue";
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

const FUEL_TANK_PARTNER = 722;

export function thingTypesOf(
  { applications, categories }: CategoryData,
  application_id: number,
  user: Pick<PageProps, "client_id" | "application_id">,
): ThingCategory[] {
  const hasTanks =
    inOwnerApplication(user) || (inPartnerApplication(user) && Number(user.client_id) === FUEL_TANK_PARTNER);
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

/** Why it can't be saved yet. */
export function objectionTo(entries: Entries): string | undefined {
  if (!nameOf(entries)) return "Please enter Thing Name or Genset Serial No. or Engine Serial No.";
  if (!entries.thing_type) return "Please Select Thing Type";
  if (isGenerator(entries) && !entries.thing_template) return "Please Select Thing Template";
  const isPlace = isWithin(entries.latitude, 90) && isWithin(entries.longitude, 180);
  return isPlace ? undefined : "Please enter a valid Latitude and Longitude";
}

function templated({ parameters, system_details }: ThingTemplateData, category?: ThingCategory) {
  const catalogue = catalogueOf(category, true);
  const { general, fault } = knownKeys(catalogue, (group) => parameters?.[group]);
  const ticked = [...general, ...fault].flatMap((key) => catalogue.byKey.get(key) ?? []);
  return { system_details, parameters: [...ticked, ...derivedFrom(catalogue, general)].map(plainEntryOf) };
}

export function recordOf(entries: Entries, category?: ThingCategory, templates?: Templates): ThingRecord {
  const template = templates?.things.find(({ id }) => id === entries.thing_template);
  const data = templateDataOf<ThingTemplateData>(template);
  const machine = templates?.machines.find(({ id }) => Number(id) === Number(data.machine_info_template));
  const configurationOf = (source_id: number): SystemConfiguration => ({
    source_id,
    source_type: "device",
    ...(template ? templated(data, category) : { parameters: [] }),
  });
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
    configurations: entries.device_id ? [configurationOf(entries.device_id)] : [],
    // Typed serial numbers are kept also when the template brings no machine information.
    thing_details: machine || hasSerials ? { ...templateDataOf(machine), ...serials } : {},
  };
}
