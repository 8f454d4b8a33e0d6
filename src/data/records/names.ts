export interface Named {
  id: number;
  name: string;
}

export const fullNameOf = ({ first_name, last_name }: { first_name?: string; last_name?: string }) =>
  [first_name, last_name].filter(Boolean).join(" ");
