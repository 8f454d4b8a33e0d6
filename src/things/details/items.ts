import { uniq } from "es-toolkit";
import { listOf } from "@/data/lenient";
import type { Device, FormDescription, ThingAttributes, ThingCategory, ThingInfo } from "@/data/records";
import { formatTime, pickedDay, readStoredDate } from "@/data/time";
import { plainText } from "@/kit/text/markup";
import { catalogueOf, keysOf, parameterName } from "../shared/catalogue";
import { getLabels } from "../shared/descriptions";
import { machineInfoDateFields } from "../shared/machine-info";

type Configured = Partial<Pick<ThingInfo, "configurations">>;

const serialLabels: Partial<Record<string, string>> = {
  engine_sl_no: "Engine Serial No.",
  genset_sl_no: "Genset Serial No.",
};

function formatMachineInfoValue(value: unknown, field: string) {
  if (typeof value !== "string") return "";
  if (!machineInfoDateFields.includes(field)) return value;
  return formatTime(pickedDay(readStoredDate(value)), "MMM Do YYYY");
}

/** The attributes that are texts and have a label, in the record's order. Nothing is mandatory here: no stars. */
export function machineInfoItems(attributes?: ThingAttributes, form?: FormDescription) {
  const labels = form && getLabels(form);
  return Object.entries(attributes ?? {}).flatMap(([field, stored]) => {
    const described = labels?.get(field);
    const label = serialLabels[field] ?? described?.label.replace(/\s*\*$/, "");
    // A choice is stored by its code.
    const choice = stored ? described?.options[String(stored)] : undefined;
    const value = choice ?? formatMachineInfoValue(stored, field);
    return label && value ? [{ field, label, value }] : [];
  });
}

/** The names of all configured parameters. One that several systems read is named once. */
export function getThingParams(
  { configurations }: Configured,
  category?: Pick<ThingCategory, "parameter_details">,
) {
  const catalogue = catalogueOf(category);
  const names = { general: [] as string[], fault: [] as string[], derived: [] as string[] };
  const groups = (["general", "fault", "derived"] as const).map((group) => ({
    keys: new Set(keysOf(catalogue[group])),
    found: names[group],
  }));
  const seen = new Set<string>();
  const entries = listOf(configurations).flatMap(({ parameters }) => listOf(parameters));
  for (const { destination_key: key, name } of entries) {
    if (seen.has(key)) continue;
    seen.add(key);
    groups
      .find(({ keys }) => keys.has(key))
      ?.found.push(name ? plainText(name) : parameterName(catalogue, key));
  }
  return names;
}

/** Seconds after its last data for which a device counts as online. */
const ONLINE_FOR = 900;

export function deviceTagsOf({ configurations }: Configured, devices: readonly Device[], now: number) {
  return uniq(listOf(configurations).map(({ source_id }) => Number(source_id))).map((id) => {
    const device = devices.find((one) => Number(one.id) === id);
    return {
      id,
      qr_code: String(device?.qr_code || device?.name || id),
      online_status: now - Number(device?.last_data_receive_time) <= ONLINE_FOR ? 1 : 2,
    };
  });
}
