/** The keys of a value's three phases. */
export const phasesOf = (stem: string) => ["r", "y", "b"].map((phase) => stem + phase);

/** The keys of what is measured between two phases. */
export const pairsOf = (stem: string) => ["ry", "yb", "br"].map((pair) => stem + pair);
