import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./StateTag.css";

export type Tone = "good" | "bad" | "warning" | "information" | "neutral";

interface Props {
  tone?: Tone;
  className?: string;
  title?: string;
  /** For a name: what doesn't fit ends in dots. */
  mayBeCut?: boolean;
  children: ReactNode;
}

/** The state of a record in a word, coloured by what it means. */
export const StateTag = ({ tone = "neutral", className, title, mayBeCut, children }: Props) => (
  <span className={classes("state-tag", `is-${tone}`, mayBeCut && "may-be-cut", className)} title={title}>
    {children}
  </span>
);
