import { memo, type ReactNode } from "react";
import { isEqual } from "es-toolkit";
import { classes } from "@/kit/controls/classes";
import { buildGaugeConfig } from "../../widgets/gauge";
import { DetailGraph } from "../../widgets/DetailGraph";
import type { GaugeValue } from "./records";
import type { Shown } from "./shown";

interface Props {
  main: GaugeValue;
  shown: Shown;
  /** The most important values have half a circle, all others a quarter. */
  isLarge: boolean;
  /** What the scale says at one of its marks, where that isn't the mark's own value. */
  markText?(value: number): string;
}

const half = { paneSize: 230, paneStartAngle: -80, paneEndAngle: 80, paneCenter: ["50%", "92%"] } as const;
const quarter = { paneSize: 210, paneStartAngle: -90, paneEndAngle: 10, paneCenter: ["78%", "90%"] } as const;

function graphOf({ main, shown, isLarge, markText }: Props) {
  const { config, series_data } = buildGaugeConfig({
    seriesValue: shown.needle,
    min: main.min,
    max: main.max,
    limit: main.limit,
    paramName: main.name,
    titleText: main.unit,
    titleXPosition: 0,
    height: 150,
    ...(isLarge ? half : quarter),
    paneCenter: [...(isLarge ? half : quarter).paneCenter],
  });
  if (!markText) return { config, series_data };
  const formatter = function (this: { value: number | string }) {
    return markText(Number(this.value));
  };
  return { config: { ...config, yAxis: { ...config?.yAxis, labels: { step: 1, formatter } } }, series_data };
}

/** Drawn anew only for other values: pages hand over new records with every message. */
const Drawing = memo((props: Props) => <DetailGraph graphData={graphOf(props)} />, isEqual);

/** A value with its scale; what else belongs to it stands below. */
export const Dial = ({ children, ...props }: Props & { children?: ReactNode }) => (
  <section
    className={classes("gauge-block", props.isLarge && "larger-graph", props.shown.isIdle && "no-tick")}
    aria-label={props.main.name}
  >
    <Drawing {...props} />
    <strong className="gauge-value">{props.shown.text}</strong>
    <span className="gauge-name">{props.main.name}</span>
    {children}
  </section>
);
