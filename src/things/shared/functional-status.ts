import { upperFirst } from "es-toolkit";

/** In the order of the menus. */
export const FunctionalStatus: Record<string, string> = {
  functional: "Functional",
  maintenance: "Maintenance",
  breakdown: "Breakdown",
  disposed: "Disposed",
};

export const functionalLabel = (status = "") => FunctionalStatus[status] ?? "";

/** What is asked before a change of it, and told after it. */
export const functionalWords = (name: string, from: string | undefined, to: string) => ({
  title: "Change Functional Status",
  question: `Do you want to change the functional status for ${name} from ${functionalLabel(from)} to ${functionalLabel(to)}?`,
  doneText: `Functional status updated: ${name}`,
});

/** "on_rent" reads "On rent". */
export const rentalLabel = (status: string | undefined) =>
  status ? upperFirst(status.replace("_", " ")) : "-";
