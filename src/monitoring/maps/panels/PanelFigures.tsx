import { classes } from "@/kit/controls/classes";
import { Figures } from "@/kit/text/Figures";
import { FormattedText } from "@/kit/text/FormattedText";
import { FigureIcon } from "@/kit/icons/FigureIcon";
import type { PanelFigure } from "./figures";
import "./panels.css";

interface Props {
  figures: readonly PanelFigure[];
  /** Name beside value, one below the other; else they stand side by side, each value over its name. */
  isList?: boolean;
  hasIcons?: boolean;
}

export const PanelFigures = ({ figures, isList, hasIcons }: Props) => (
  <Figures
    asTiles={!isList}
    valueFirst={!isList}
    className={classes(isList ? "map-panel-list" : "map-panel-figures", figures.length === 4 && "four")}
    figures={figures.map(({ key, name, value, unit }) => ({
      name: (
        <>
          {hasIcons && <FigureIcon name={key} />} <FormattedText text={name} />
        </>
      ),
      value: (
        <>
          {value}
          {unit && (
            <small>
              <FormattedText text={` ${unit}`} />
            </small>
          )}
        </>
      ),
    }))}
  />
);
