import { classes } from "@/kit/controls/classes";
import "./MapLegend.css";

export interface LegendEntry {
  name: string;
  color: string;
}

interface Props {
  legends?: readonly LegendEntry[];
  className?: string;
}

/** What the colours of a map's pins mean. */
export const MapLegend = ({ legends = [], className }: Props) => (
  <ul className={classes("map-legend-div", className)}>
    {legends.map(({ name, color }) => (
      <li key={name} className="legend-items">
        <span className="legend-colour" style={{ background: color }} />
        {name}
      </li>
    ))}
  </ul>
);
