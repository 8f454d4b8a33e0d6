import { memo, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import type { GraphData } from "@/kit/charts/graph-data";
import { classes } from "@/kit/controls/classes";
import { themeValue } from "@/kit/theme/brand";
import { buildGaugeConfig, type GaugeOptions } from "../widgets/gauge";
import { DetailGraph } from "../widgets/DetailGraph";
import type { GaugeValue } from "./records";
import type { Shown } from "./shown";

export interface DialProps {
  main: GaugeValue;
  shown: Shown;
  /** The most important values have half a circle, all others a quarter. */
  isLarge: boolean;
  /** What the scale says at one of its marks, where that isn't the mark's own value. */
  markText?(value: number): string;
  /** What the two ends of the scale stand for. */
  ends?: readonly [string, string];
}

type Arc = Pick<GaugeOptions, "paneSize" | "paneStartAngle" | "paneEndAngle" | "paneCenter">;
const half: Arc = { paneSize: 180, paneStartAngle: -80, paneEndAngle: 80, paneCenter: ["50%", "88%"] };
const quarter: Arc = { paneSize: 210, paneStartAngle: -90, paneEndAngle: 10, paneCenter: ["78%", "90%"] };

function graphOf({ main, shown, isLarge, markText }: DialProps): GraphData {
  const { config, series_data } = buildGaugeConfig({
    seriesValue: shown.needle,
    min: main.min,
    max: main.max,
    limit: main.limit,
    paramName: main.name,
    titleText: main.unit,
    needleColour: shown.isPowerless ? themeValue("--textDisabled") : undefined,
    height: 150,
    ...(isLarge ? half : quarter),
  });
  if (!markText) return { config, series_data };
  const labels = {
    step: 1,
    formatter(this: { value: number | string }) {
      return markText(Number(this.value));
    },
  };
  return { config: { ...config, yAxis: { ...config?.yAxis, labels } }, series_data };
}

/** Drawn anew only for other values: pages hand over new records with every message. */
const Drawing = memo((props: DialProps) => <DetailGraph graphData={graphOf(props)} />, isEqual);

/** A value with its scale; what else belongs to it stands below. */
export const Dial = ({ ends = ["", ""], children, ...props }: DialProps & { children?: ReactNode }) => (
  <section
    className={classes("gauge-block", props.isLarge && "larger-graph", props.shown.isIdle && "no-tick")}
    aria-label={props.main.name}
  >
    <Drawing {...props} />
    <p className="gauge-reading">
      <span>{ends[0]}</span>
      <strong className="gauge-value">{props.shown.text}</strong>
      <span>{ends[1]}</span>
    </p>
    <span className="gauge-name">{props.main.name}</span>
    {children}
  </section>
);
