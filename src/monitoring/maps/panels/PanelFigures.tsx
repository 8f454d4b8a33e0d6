import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { FigureIcon } from "../../pieces/FigureIcon";
import type { PanelFigure } from "./figures";
import "./panels.css";

interface Props {
  figures: readonly PanelFigure[];
  /** Name beside value, one below the other; else they stand side by side, each value over its name. */
  isList?: boolean;
  hasIcons?: boolean;
}

export const PanelFigures = ({ figures, isList, hasIcons }: Props) => (
  <dl className={classes(isList ? "map-panel-list" : "map-panel-figures", figures.length === 4 && "four")}>
    {figures.map((figure) => (
      <div key={figure.key}>
        <dt>
          {hasIcons && <FigureIcon name={figure.key} />} <FormattedText text={figure.name} />
        </dt>
        <dd>
          {figure.value}
          {figure.unit && (
            <small>
              <FormattedText text={` ${figure.unit}`} />
            </small>
          )}
        </dd>
      </div>
    ))}
  </dl>
);
