import { Figures } from "@/kit/text/Figures";

interface Props {
  title: string;
  data: readonly { range: string; count: number }[];
}

/** A scale, with the number of sites above each of its steps. */
export const SiteRangeLine = ({ title, data }: Props) => (
  <div className="site-ds-range-line">
    <h3>
      {title} <small>Number of sites up to each value</small>
    </h3>
    <Figures
      valueFirst
      figures={data.map(({ range, count }) => ({
        name: range,
        value: count,
        className: count > 0 && "has-sites",
      }))}
    />
  </div>
);
