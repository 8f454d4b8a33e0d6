import type { ReactNode } from "react";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { classes } from "@/kit/controls/classes";

interface Props {
  title: string;
  /** Chooses what the section shows, beside its title. */
  choice?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A part of a generator's view: a card, or on phones what a touch unfolds. */
export const Section = ({ title, choice, className, children }: Props) => (
  <section className={classes("klvr-card generator-section", className)} aria-label={title}>
    <header>
      <h2>{title}</h2>
      {choice}
    </header>
    <PartGuard name={title}>{children}</PartGuard>
  </section>
);
