const accents = /[\u0300-\u036F]/g;

/** A text as searches compare it: who types "alibag" looks for Alībāg, too. */
export const forSearch = (text: string) => text.normalize("NFD").replace(accents, "").toLowerCase();
