import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./Facts.css";

/** One that is "wide" has its line to itself on a phone, below its label. */
export type Fact = readonly [label: string, value: ReactNode, width?: "wide" | false];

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
          <div key={place} className={fact[2] || undefined}>
            <dt>{fact[0]}</dt>
            <dd>{fact[1]}</dd>
          </div>
        ),
    )}
  </dl>
);
