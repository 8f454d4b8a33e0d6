/** In the order of the menus. */
export const FunctionalStatus: Record<string, string> = {
  functional: "Functional",
  maintenance: "Maintenance",
  breakdown: "Breakdown",
  disposed: "Disposed",
};

export const functionalLabel = (status = "") => FunctionalStatus[status] ?? "";
