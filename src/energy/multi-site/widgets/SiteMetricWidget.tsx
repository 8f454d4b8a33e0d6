import type { ReactNode } from "react";
import type { Count } from "../site-things";

export const Counts = ({ values }: { values: readonly Count[] }) => (
  <dl className="site-ds-counts">
    {values.map(({ title, value }) => (
      <div key={title}>
        <dt>{title}</dt>
        <dd>{value}</dd>
      </div>
    ))}
  </dl>
);

export const SiteMetricWidget = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="klvr-card site-ds-widget site-ds-metric" aria-label={title}>
    <h2>{title}</h2>
    {children}
  </section>
);
