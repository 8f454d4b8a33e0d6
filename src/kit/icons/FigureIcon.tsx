import { mdiGauge } from "@mdi/js";
import { signOfFigure } from "./figure-signs";
import { Sign } from "./Sign";

/** What stands for a figure, by the key of its parameter. */
export const FigureIcon = ({ name }: { name: string }) => (
  <Sign path={signOfFigure(name) ?? mdiGauge} className="figure-icon" />
);
