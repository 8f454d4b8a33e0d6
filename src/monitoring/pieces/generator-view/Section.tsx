import type { ReactNode } from "react";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { classes } from "@/kit/controls/classes";

interface Props {
  title: string;
  /** Stands beside the title, such as the choice of what the section shows. */
  aside?: ReactNode;
  className?: string;
  children: ReactNode;
}

/** A part of a generator's view: a card, or on phones what a touch unfolds. */
export const Section = ({ title, aside, className, children }: Props) => (
  <section className={classes("klvr-card generator-section", className)} aria-label={title}>
    <header>
      <h2>{title}</h2>
      {aside}
    </header>
    <PartGuard name={title}>{children}</PartGuard>
  </section>
);
