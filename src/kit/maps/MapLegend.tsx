import { drawPin, type PinState } from "@/data/categories/pins";
import { classes } from "@/kit/controls/classes";
import "./MapLegend.css";

export interface LegendEntry {
  name: string;
  color: string;
  state?: PinState;
}

interface Props {
  legends?: readonly LegendEntry[];
  className?: string;
}

/** What the pins of a map mean. A state is shown by its pin: colours alone don't tell everybody. */
export const MapLegend = ({ legends = [], className }: Props) => (
  <ul className={classes("map-legend-div", className)}>
    {legends.map(({ name, color, state }) => (
      <li key={name} className="legend-items">
        {state ? (
          <img src={drawPin("dot", color, state)} alt="" />
        ) : (
          <span className="legend-colour" style={{ background: color }} />
        )}
        {name}
      </li>
    ))}
  </ul>
);
