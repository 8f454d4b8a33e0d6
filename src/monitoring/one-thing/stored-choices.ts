import type { PageProps } from "@/data/access";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { hasPlainSwitch } from "../pieces/switches/machine-switches";

/** Choices are those of one user among one customer's things. */
type Chooser = Pick<PageProps, "user_id" | "application_id" | "client_id">;
type Choice = "active_thing" | "active_fault";

const keyOf = ({ user_id, application_id, client_id }: Chooser, choice: Choice) =>
  `${choice}${user_id}_${application_id}_${client_id}`;

/** The thing that was last looked at. */
export const getThingPreference = (page: Chooser): number | undefined =>
  Number.parseInt(getStorageItem(keyOf(page, "active_thing")) ?? "", 10) || undefined;

export const setThingPreference = (page: Chooser, thing_id: number) =>
  setStorageItem(keyOf(page, "active_thing"), String(thing_id));

/** Whether fault lists show the active faults alone. One partner's users begin that way. */
export function getFaultPreference(page: Chooser & Pick<PageProps, "vendor_id">): boolean {
  const stored = getStorageItem(keyOf(page, "active_fault"));
  return stored ? stored !== "false" : hasPlainSwitch(page.vendor_id);
}

export const setFaultPreference = (page: Chooser, view_active_fault: boolean) =>
  setStorageItem(keyOf(page, "active_fault"), String(view_active_fault));
