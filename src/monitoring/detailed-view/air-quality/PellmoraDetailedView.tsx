import { useMemo } from "react";
import { getAqiStatus } from "@/data/air-quality";
import { NO_VALUE } from "@/data/generator-figures";
import { formatTime, RENEWAL } from "@/data/time";
import { AntSpin } from "@/kit/controls/AntSpin";
import { type Answer, Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { PartGuard } from "@/kit/feedback/PartGuard";
import { type AqiHour, fetchAqiHours } from "../../pieces/assets/hourly-aqi";
import { liveValue, summaryOf } from "../../pieces/parameters/figures";
import { ParameterList, ParameterName } from "../../pieces/parameters/ParameterList";
import { airQualityKeys } from "../../pieces/parameters/ParameterTrends";
import { TrendRanges } from "../../pieces/parameters/TrendRanges";
import { TrendSummary } from "../../pieces/parameters/TrendSummary";
import type { TrendViewProps } from "../../pieces/sub-view-props";
import { AqiGauge } from "./AqiGauge";
import { PellmoraTrendSection } from "./PellmoraTrendSection";
import "../parameters/parameter-view.css";
import "./air-quality.css";

/** The index is worked out for whole hours: it is no reading. */
const isReading = (key: string) => key !== "aqi";

type NewestHour = Answer<AqiHour | undefined>;

const indexText = ({ hasCome, hasFailed, data }: NewestHour) =>
  hasCome || hasFailed ? String(data?.aqi ?? NO_VALUE) : "…";

function GraphSection({ trend, row, page, isInside, air }: TrendViewProps & { air: NewestHour }) {
  const { selected, isLoading, failure, hours, indices } = trend;
  const ofHours = useMemo(() => summaryOf(hours), [hours]);
  if (!selected) return null;
  const { key, unit } = selected;
  const isAqiParameter = airQualityKeys.includes(key);
  const summary = isReading(key) ? trend : { ...trend, ...ofHours };
  // The gauge has the scale of the index, which a concentration is not measured in.
  const index = Number(summaryOf(indices).average);
  const newest = air.data?.aqi;
  const time = isReading(key) ? row.time : (air.data?.time ?? 0);
  return (
    <>
      <header className="parameter-graph-head">
        {!isInside && (
          <h2>
            <ParameterName parameter={selected} />
            {time > 0 && <small> (On {formatTime(time, "DD MMM, HH:mm")})</small>}
          </h2>
        )}
        {isReading(key) ? (
          <p>
            Realtime Value <strong>{liveValue(row, key)}</strong> {unit}
          </p>
        ) : (
          <p>
            Last Hour <strong>{indexText(air)}</strong> {newest !== undefined && getAqiStatus(newest).status}
          </p>
        )}
      </header>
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

/** The air of a place: how good it is now, what is in it, and how each part of it went. */
export function PellmoraDetailedView(props: TrendViewProps) {
  const { trend, row, thing, page, isOneParameter } = props;
  const load = async () => (await fetchAqiHours(page, [thing.id]))[thing.id]?.at(-1);
  return (
    <Asking waits={trend.parameters.every(({ key }) => isReading(key))} ask={load} every={RENEWAL}>
      {(air) => (
        <>
          {air.failure && (
            <FailedNotice
              isLine
              message="The AQI of the last hour could not be loaded."
              failure={air.failure}
              onRetry={air.retry}
            />
          )}
          <div id="pellmora_dg_detailed_view" className="parameter-view">
            {!isOneParameter && (
              <ParameterList
                trend={trend}
                valueNow={(key) => (isReading(key) ? liveValue(row, key) : indexText(air))}
              />
            )}
            <section className="parameter-graph air-quality klvr-card" aria-label="Graph">
              <PartGuard name="The graph">
                <GraphSection {...props} air={air} />
              </PartGuard>
            </section>
          </div>
        </>
      )}
    </Asking>
  );
}
