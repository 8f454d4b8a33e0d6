import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./Figures.css";

export interface Figure {
  name: ReactNode;
  value: ReactNode;
  className?: string | false;
}

interface Props {
  figures: readonly Figure[];
  /** Each stands on a ground of its own. */
  asTiles?: boolean;
  /** Each value stands above its name; screen readers still hear the name first. */
  valueFirst?: boolean;
  className?: string;
}

/** What counts on a page: few values in large letters, each with its name. */
export const Figures = ({ figures, asTiles, valueFirst, className }: Props) => (
  <dl className={classes("figures", asTiles && "as-tiles", valueFirst && "value-first", className)}>
    {figures.map((figure, place) => (
      <div key={place} className={figure.className || undefined}>
        <dt>{figure.name}</dt>
        <dd>{figure.value}</dd>
      </div>
    ))}
  </dl>
);
