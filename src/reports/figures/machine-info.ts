import { machineInfo, type MachineInfoItem } from "@/data/categories/machine-info";
import { hoursText, lifetimeSecondsOf, NO_VALUE } from "@/data/generator-figures";
import type { Thing } from "@/data/records";

function valueOf(thing: Thing, key: string, hoursUnit: string): string {
  if (key === "lifetime_runhour") return hoursText(lifetimeSecondsOf(thing) || undefined, hoursUnit);
  const value = (key === "address" ? thing.address : thing.thing_details?.[key]) as
    | string
    | number
    | undefined;
  if (!value) return NO_VALUE;
  return key === "kva" ? `${value} KVA` : String(value);
}

/** "Make - …", "Model - …" and so on. */
export const machineInfoOf = (thing: Thing, items: readonly MachineInfoItem[], hoursUnit = "Hrs"): string[] =>
  items.map(({ key, label }) => `${label} - ${valueOf(thing, key, hoursUnit)}`);

/** The items that a thing's category names. */
export const categoryInfoItemsOf = (thing: Thing): MachineInfoItem[] => machineInfo[thing.category] ?? [];

export const INFO_SEPARATOR = "  |  ";

/** For a file: the last item is an address, which needs a line of its own. */
export const infoLinesOf = (info: readonly string[]): string[] =>
  [info.slice(0, -1).join(INFO_SEPARATOR), ...info.slice(-1)].filter(Boolean);
