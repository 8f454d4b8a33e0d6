import { plainText } from "@/kit/text/markup";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import type { CardFigure } from "./card-data";
import "./panel-card.css";

/** Readings side by side, each with its picture; their names are told on a touch and to screen readers. */
export function CardFigures({ figures }: { figures: readonly CardFigure[] }) {
  if (figures.length === 0) return null;
  return (
    <ul className="panel-card-figures">
      {figures.map(({ key, name, value, note }) => (
        <li key={key} title={plainText(name)}>
          <FigureIcon name={key} />
          <span className="panel-card-figure-name">{plainText(name)}</span>
          <strong>{value}</strong>
          {note && <small>{note}</small>}
        </li>
      ))}
    </ul>
  );
}
