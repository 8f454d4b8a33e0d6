import { sortBy } from "es-toolkit";
import { listOf } from "@/data/lenient";
import {
  type Fields,
  type ThingAttributes,
  type ThingCategory,
  ThingCategoryId,
  type ThingInfo,
} from "@/data/records";
import { type Catalogue, catalogueOf } from "../../shared/catalogue";
import { deviceIdsOf, type DeviceSetup, readSetup } from "../../shared/configurations";
import type { FetchedTemplate } from "../../shared/systems";
import { type Measuring, type Station, stationOf } from "./station";

export type { FetchedTemplate };

export type ConfigMode = "quick" | "advanced";

export interface BasicFields {
  customerName?: number;
  thingType?: number;
  thingName: string;
  /** "custom", or the id of a thing template. */
  thingTemplate: string;
  vendorName?: number;
  is_iot_enabled: boolean;
  rented_to?: number | string;
  /** As stored, or as typed. */
  latitude?: number | string;
  longitude?: number | string;
  address: string;
}

/** All that is being edited. Every view draws from it, and what is not on screen is saved all the same. */
export interface ThingDraft extends DeviceSetup {
  /** The record as it was read; none for a new thing. */
  stored?: ThingInfo;
  catalogue: Catalogue;
  mode: ConfigMode;
  is_rental: boolean;
  fields: BasicFields;
  /** One flat record: each form shows its own fields of it. */
  machine: ThingAttributes & Fields;
  /** "custom", the id of a machine-info template, or none. */
  machine_info_template?: string;
  /** What that template has filled in. */
  fromTemplate?: Fields;
  /** The thing's first device; its further ones go back as they are stored. */
  device?: number;
  is_gps_available: boolean;
  station: Station;
  /** What a fuel sensor's template tells the advanced form. */
  sensorFormState?: Fields;
  /** Of a fuel sensor that the record only names, and that is shown as a system. */
  namedSensor?: FetchedTemplate;
  first?: ThingDraft;
}

/** A form of a stored thing begins with this draft. */
export const asFirst = (draft: ThingDraft): ThingDraft => ({ ...draft, first: draft });

const templateId = (id: unknown) => (Number(id) > 0 ? String(Number(id)) : undefined);

const machineTemplateOf = (stored?: ThingInfo) =>
  stored ? templateId(stored.thing_templates?.machine_info_template) : "custom";

/** A generator without IoT has no device, whatever a page that fitted one has said of it. */
const isIotThing = ({ category, is_iot_enabled }: ThingInfo, device?: number) =>
  Number(is_iot_enabled) === 1 || (Number(category) === ThingCategoryId.generator && device !== undefined);

/** What a thing's first device is set up for, and what the station measures, as stored. */
export const measuringOf = (stored: ThingInfo, catalogue: Catalogue): Measuring => ({
  station: stationOf(stored.thing_details ?? {}),
  selection: readSetup(stored, deviceIdsOf(stored)[0], catalogue).selection,
});

/** Here parameters stand by their `order`, as they do in what is saved. */
const catalogueInOrder = (category?: ThingCategory) =>
  catalogueOf({
    parameter_details: sortBy(listOf(category?.parameter_details), [({ order }) => Number(order) || 0]),
  });

/** Without a thing, the draft of a new one. */
export function draftOf(stored?: ThingInfo, category?: ThingCategory): ThingDraft {
  const catalogue = catalogueInOrder(category);
  const machine = stored?.thing_details ?? {};
  const [device] = deviceIdsOf(stored ?? {});
  return {
    stored,
    catalogue,
    mode: !stored || machine["config_mode"] === "quick" ? "quick" : "advanced",
    is_rental: Number(stored?.is_rental) === 1,
    fields: {
      customerName: stored?.customer_id,
      thingType: stored ? Number(stored.category) : category?.id,
      thingName: stored?.name ?? "",
      thingTemplate: templateId(stored?.thing_templates?.thing_template) ?? "custom",
      vendorName: stored?.vendor_id,
      is_iot_enabled: !stored || isIotThing(stored, device),
      rented_to: stored?.rented_to || undefined,
      latitude: stored?.latitude,
      longitude: stored?.longitude,
      address: stored?.address ?? "",
    },
    machine,
    machine_info_template: machineTemplateOf(stored),
    device,
    is_gps_available: false,
    ...readSetup(stored ?? {}, device, catalogue),
    station: stationOf(machine),
  };
}
