interface Props {
  title: string;
  data: readonly { range: string; count: number }[];
}

/** A scale, with the number of sites above each of its steps. */
export const SiteRangeLine = ({ title, data }: Props) => (
  <div className="site-ds-range-line">
    <h3>{title}</h3>
    <dl>
      {data.map(({ range, count }) => (
        <div key={range} className={count > 0 ? "has-sites" : undefined}>
          <dt>{range}</dt>
          <dd>{count}</dd>
        </div>
      ))}
    </dl>
  </div>
);
