import { upperFirst } from "es-toolkit";

/** In the order of the menus. */
export const FunctionalStatus: Record<string, string> = {
  functional: "Functional",
  maintenance: "Maintenance",
  breakdown: "Breakdown",
  disposed: "Disposed",
};

export const functionalLabel = (status = "") => FunctionalStatus[status] ?? "";

/** "on_rent" reads "On rent". */
export const rentalLabel = (status: string | undefined) =>
  status ? upperFirst(status.replace("_", " ")) : "-";
