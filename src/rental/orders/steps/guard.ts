import type { RentalOrder } from "@/data/records";
import { accessAvailable, isEditDisabled, type Vendor, waitsForAsset } from "../rules";

const steps = ["edit", "doc-verification", "asset-assign"] as const;
export type StepName = (typeof steps)[number];

export const isStep = (segment: string | undefined): segment is StepName =>
  steps.some((step) => step === segment);

/** Why an address opens nothing. Without the order only the user's right is judged. */
export function stepRefusal(step: StepName, vendor: Vendor, order?: RentalOrder): string | undefined {
  if (!accessAvailable(vendor, "edit")) return "You are not authorised to edit orders.";
  if (step !== "edit" && !vendor.isRentalStore) return "Only orders of the rental store have this step.";
  if (!order || step === "doc-verification" || !isEditDisabled(order, vendor)) return undefined;
  if (step === "asset-assign" && waitsForAsset(order)) return undefined;
  return "This order can no longer be changed.";
}
