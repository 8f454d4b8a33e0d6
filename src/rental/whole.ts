/** The platform counts whole things, which is said before it cuts one off. One that is stored otherwise may stay. */
export const wholeProblem = (value = 0, stored?: number) =>
  Number.isInteger(value) || value === stored ? undefined : "Whole numbers only";

/** What is kept of an amount or a reading: its fraction is dropped, unless it is stored with one. */
export const keptOf = (value: number, stored?: number) => (value === stored ? value : Math.trunc(value));

/** Stands beside a field whose fraction is dropped. */
export function keptText(value?: number | null, stored?: number) {
  const kept = keptOf(value ?? 0, stored);
  return kept && kept !== value ? `Saved as ${kept}` : undefined;
}
