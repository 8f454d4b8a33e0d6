export interface Named {
  id: number;
  name: string;
}

export const fullNameOf = ({ first_name, last_name }: { first_name?: string; last_name?: string }) =>
  [first_name, last_name].filter(Boolean).join(" ");

/** By code points: capitals come first. */
export const byName = (one: { name: string }, other: { name: string }) =>
  one.name < other.name ? -1 : Number(one.name > other.name);
