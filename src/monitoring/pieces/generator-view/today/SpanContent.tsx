import { memo } from "react";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { CardFigures } from "../../panel-card/CardFigures";
import type { TodayFigure } from "../options";
import { spanFigures } from "./figures";
import { spanGraph, type SpanSubject } from "./graphs";

interface GraphProps extends SpanSubject {
  figure: TodayFigure;
}

/** Readings and sums arrive apart, and each draws only the graphs that are made of it. */
const sourceOf = ({ figure, span }: GraphProps) => (figure !== "enrg" && span.readings) || span.rows;

const Graph = memo(
  (props: GraphProps) => <GraphHighcharts graphData={spanGraph(props.figure, props)} />,
  (old, props) => sourceOf(old) === sourceOf(props),
);

export const SpanContent = (props: SpanSubject) => (
  <>
    <CardFigures figures={spanFigures(props)} />
    {props.options.charts.map((figure) => (
      <Graph key={figure} {...props} figure={figure} />
    ))}
  </>
);
