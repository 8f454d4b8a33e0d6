import { useMemo } from "react";
import { formatTime } from "@/data/time";
import { AntSpin } from "@/kit/controls/AntSpin";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { liveValue, summaryOf } from "../../pieces/parameters/figures";
import { ParameterList } from "../../pieces/parameters/ParameterList";
import { airQualityKeys } from "../../pieces/parameters/ParameterTrends";
import { TrendRanges } from "../../pieces/parameters/TrendRanges";
import { TrendSummary } from "../../pieces/parameters/TrendSummary";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { GraphHead } from "../parameters/GraphHead";
import { AqiGauge } from "./AqiGauge";
import { PellmoraTrendSection } from "./PellmoraTrendSection";
import "../parameters/parameter-view.css";
import "./air-quality.css";

/** The index is worked out for whole hours: it is no reading. */
const isReading = (key: string) => key !== "aqi";

function GraphSection({ trend, row, page }: TrendViewProps) {
  const { selected, isLoading, failure, hours, indices } = trend;
  const ofHours = useMemo(() => summaryOf(hours), [hours]);
  if (!selected) return null;
  const { key } = selected;
  const isAqiParameter = airQualityKeys.includes(key);
  const summary = isReading(key) ? trend : { ...trend, ...ofHours };
  // The gauge has the scale of the index, which a concentration is not measured in.
  const index = Number(summaryOf(indices).average);
  return (
    <>
      <GraphHead parameter={selected} value={isReading(key) ? liveValue(row, key) : undefined}>
        {isReading(key) && row.time > 0 && <small> (On {formatTime(row.time, "DD MMM, HH:mm")})</small>}
      </GraphHead>
      <TrendRanges trend={trend} />
      <TrendSummary
        trend={summary}
        gauge={isAqiParameter && !Number.isNaN(index) && <AqiGauge value={index} />}
      />
      {isLoading && <AntSpin className="parameter-graph-loading" />}
      {failure && (
        <FailedNotice message="The graphs could not be loaded." failure={failure} onRetry={trend.retry} />
      )}
      {!isLoading && !failure && (
        <PellmoraTrendSection
          trend={trend}
          parameter={selected}
          isAqiParameter={isAqiParameter}
          timezone={page.user_preferences.timezone}
        />
      )}
    </>
  );
}

/** The air of a place: what is in it, and how each part of it went. */
export function PellmoraDetailedView(props: TrendViewProps) {
  const { trend, row, isOneParameter } = props;
  return (
    <div id="pellmora_dg_detailed_view" className="parameter-view">
      {!isOneParameter && (
        <ParameterList trend={trend} valueNow={(key) => (isReading(key) ? liveValue(row, key) : undefined)} />
      )}
      <section className="parameter-graph air-quality klvr-card" aria-label="Graph">
        <PartGuard name="The graph">
          <GraphSection {...props} />
        </PartGuard>
      </section>
    </div>
  );
}
