import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";

interface Props {
  name: string;
  data: readonly { name: string; y: number; color: string }[];
}

const config = {
  chart: { type: "pie", height: 150, margin: 0 },
  tooltip: { pointFormat: "<b>{point.y}</b>" },
  plotOptions: { pie: { size: "100%", animation: false, dataLabels: { enabled: false } } },
};

/** The names are wider than the pie, so they stand below it. */
export const SitePieChart = ({ name, data }: Props) => (
  <figure className="site-ds-pie">
    <GraphHighcharts graphData={{ config, series_data: [{ name, data }] }} />
    <figcaption>
      <h3>{name}</h3>
      {data.map((slice) => (
        <p key={slice.name}>
          <i className="site-ds-marker" style={{ background: slice.color }} />
          {slice.name}: <strong>{slice.y}</strong>
        </p>
      ))}
    </figcaption>
  </figure>
);
