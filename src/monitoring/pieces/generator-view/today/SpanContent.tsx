import { memo } from "react";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { CardFigures } from "../../panel-card/CardFigures";
import type { SectionProps } from "../section-props";
import { spanFigures } from "./figures";
import { energyGraph, spanGraphs } from "./graphs";
import type { Span } from "./span";

interface Props extends SectionProps {
  span: Span;
  /** Days that the user chose have dates, and nothing before them. */
  isToday: boolean;
}

/*
 * Readings and sums arrive apart, and each draws only the graphs that are made of it.
 */
const momentsOf = ({ readings, rows }: Span) => readings ?? rows;

const RunAndFuel = memo(
  ({ span, thing, units, isToday, page }: Props) => {
    const { running, fuel } = spanGraphs(span, thing, units, isToday, page.user_preferences.timezone);
    return (
      <>
        <GraphHighcharts graphData={running} />
        {fuel && <GraphHighcharts graphData={fuel} />}
      </>
    );
  },
  (old, { span }) => momentsOf(old.span) === momentsOf(span),
);

const Energy = memo(
  ({ span, thing, units, page }: Props) => {
    const graph = energyGraph(span, thing, units, page.user_preferences.timezone);
    return graph && <GraphHighcharts graphData={graph} />;
  },
  (old, { span }) => old.span.rows === span.rows,
);

export const SpanContent = (props: Props) => (
  <>
    <CardFigures figures={spanFigures(props.span, props.thing, props.units)} />
    <RunAndFuel {...props} />
    {props.isToday && <Energy {...props} />}
  </>
);
