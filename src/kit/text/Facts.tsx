import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./Facts.css";

export type Fact = readonly [label: string, value: ReactNode];

interface Props {
  /** Those that are `false` are left out. */
  facts: readonly (Fact | false)[];
  /** Each label above its value, several side by side; otherwise a line for each. */
  asGrid?: boolean;
}

/** Values under or beside their names. */
export const Facts = ({ facts, asGrid }: Props) => (
  <dl className={classes("facts", asGrid ? "as-grid" : "as-lines")}>
    {facts.map(
      (fact, place) =>
        fact && (
          <div key={place}>
            <dt>{fact[0]}</dt>
            <dd>{fact[1]}</dd>
          </div>
        ),
    )}
  </dl>
);
