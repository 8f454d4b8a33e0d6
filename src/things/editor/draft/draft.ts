import {
  type Fields,
  type SystemTemplateDetails,
  type ThingAttributes,
  type ThingCategory,
  ThingCategoryId,
  type ThingInfo,
} from "@/data/records";
import { type Catalogue, catalogueOf } from "../../shared/catalogue";
import { deviceIdsOf, type DeviceSetup, readSetup } from "../../shared/configurations";
import { type Measuring, type Station, stationOf } from "./station";

export type ConfigMode = "quick" | "advanced";

/** A system template with what was fetched of it; "custom" has no details. */
export interface FetchedTemplate {
  id: string;
  details?: SystemTemplateDetails;
}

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
  /** What a new thing was set up for before another type was chosen, by type. */
  formerTypes?: Partial<Record<number, ThingDraft>>;
  /** As it was for other customers, by customer. */
  formerCustomers?: Partial<Record<number, ThingDraft>>;
  /** As it was when its partner was changed, each time. */
  formerPartners?: ThingDraft[];
  /** "custom", the id of a machine-info template, or none. */
  machine_info_template?: string;
  /** What a template has filled of the machine's fields, and what stood there before. */
  filled?: { values: Fields; before: Fields };
  /** The thing's first device; its further ones go back as they are stored. */
  device?: number;
  is_gps_available: boolean;
  station: Station;
  /** What a fuel sensor's template tells the advanced form. */
  sensorFormState?: Fields;
  /** A fuel sensor that the record only names: its template, and the setup as first shown with its system. */
  namedSensor?: { template: FetchedTemplate; shown: DeviceSetup };
}

const templateId = (id: unknown) => (Number(id) > 0 ? String(Number(id)) : undefined);

export const machineTemplateOf = (stored?: ThingInfo) =>
  stored ? templateId(stored.thing_templates?.machine_info_template) : "custom";

/** A generator without IoT has no device, whatever a page that fitted one has said of it. */
const isIotThing = ({ category, is_iot_enabled }: ThingInfo, device?: number) =>
  Number(is_iot_enabled) === 1 || (Number(category) === ThingCategoryId.generator && device !== undefined);

/** What a thing's first device is set up for, and what the station measures, as stored. */
export const measuringOf = (stored: ThingInfo, catalogue: Catalogue): Measuring => ({
  station: stationOf(stored.thing_details ?? {}),
  selection: readSetup(stored, deviceIdsOf(stored)[0], catalogue).selection,
});

/** Without a thing, the draft of a new one. */
export function draftOf(stored?: ThingInfo, category?: ThingCategory): ThingDraft {
  const catalogue = catalogueOf(category);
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
