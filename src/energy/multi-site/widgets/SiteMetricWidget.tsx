/*
 * Draws the plain cards of the dashboard: SiteMetricWidget gives a titled frame, and Counts lists
 * titled numbers such as those from summariseSiteThings inside it or elsewhere.
 */
import type { ReactNode } from "react";
import { Figures } from "@/kit/text/Figures";
import type { Count } from "../site-things";

export const Counts = ({ values }: { values: readonly Count[] }) => (
  <Figures
    valueFirst
    className="site-ds-counts"
    figures={values.map(({ title, value }) => ({ name: title, value }))}
  />
);

export const SiteMetricWidget = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="klvr-card site-ds-widget site-ds-metric" aria-label={title}>
    <h2>{title}</h2>
    {children}
  </section>
);
