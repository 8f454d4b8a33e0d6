import type { ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./StateTag.css";

export type Tone = "good" | "bad" | "warning" | "information" | "neutral";

interface Props {
  tone?: Tone;
  className?: string;
  children: ReactNode;
}

/** The state of a record in a word, coloured by what it means. */
export const StateTag = ({ tone = "neutral", className, children }: Props) => (
  <span className={classes("state-tag", `is-${tone}`, className)}>{children}</span>
);
