import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { CardFigures } from "../../../dashboards/panel-card/CardFigures";
import type { SectionProps } from "../section-props";
import { spanFigures } from "./figures";
import { spanGraphs } from "./graphs";
import type { Span } from "./span";

interface Props extends SectionProps {
  span: Span;
  /** Days that the user chose have dates, and nothing before them. */
  isToday: boolean;
}

export function SpanContent({ span, isToday, page, thing, units }: Props) {
  const { timezone } = page.user_preferences;
  const { running, fuel, energy } = spanGraphs(span, thing, units, isToday, timezone);
  return (
    <>
      <CardFigures figures={spanFigures(span, thing, units)} />
      <GraphHighcharts graphData={running} />
      {fuel && <GraphHighcharts graphData={fuel} />}
      {energy && <GraphHighcharts graphData={energy} />}
    </>
  );
}
