import { figureText, parameterOf } from "@/data/generator-figures";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import { plainUnit } from "@/kit/text/plain-unit";
import type { MapPanelProps } from "../panel-props";
import { latestOf } from "./figures";
import "./panels.css";

interface Props extends Pick<MapPanelProps, "thing" | "row"> {
  name: string;
  parameter_key: string;
}

/** What a meter has counted since it was built. */
export function MeterCounter({ thing, row, name, parameter_key }: Props) {
  const unit = plainUnit(parameterOf(thing, parameter_key)?.unit);
  return (
    <div className="map-panel-counter">
      <FlipMeter value={figureText(latestOf(thing, row, parameter_key))} />
      {unit ? `${name} (${unit})` : name}
    </div>
  );
}
