import { getPcPointFiveDetails } from "@/data/air-quality";
import { RunStatus } from "@/data/records";
import { minuteText } from "@/data/time";
import { CloseButton } from "@/kit/actions/CloseButton";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { aqiFiguresOf, AqiSummary, AqiTrend, figureOf, PanelFigures, weatherOf } from "@/monitoring";
import type { StationProps } from "./station-props";
import { isNoAqiThing } from "./stations";
import { StatusLine } from "./StatusLine";

function AqiBlock({ page, thing, row, index: { data, failure, retry } }: StationProps) {
  const notice = failure && (
    <FailedNotice
      isLine={data !== undefined}
      message="The AQI could not be loaded."
      failure={failure}
      onRetry={retry}
    />
  );
  if (!data) return notice ?? <SkeletonRows />;
  const figures = aqiFiguresOf(thing, row, data.hours);
  return (
    <>
      {notice}
      <AqiSummary {...figures} majorPollutant={`Major Pollutant: ${figures.majorPollutant}`} />
      <AqiTrend
        hours={data.hours}
        timezone={page.user_preferences.timezone}
        min={figures.min}
        max={figures.max}
      />
    </>
  );
}

export function AirQualityStationPanel({ panelClose, ...station }: StationProps & { panelClose(): void }) {
  const { thing, row } = station;
  const air = getPcPointFiveDetails(thing, row);
  const is_aqi = air.isAqi && !isNoAqiThing(thing.id);
  const particles =
    air.isPcPointFive && !is_aqi
      ? [figureOf("pc0.5", air.pcpointFiveName ?? "", air.pcPointFiveValue, air.pcPointFiveUnit)]
      : [];
  return (
    <section className="air-panel klvr-card" aria-label={thing.name}>
      <header>
        <div>
          <h2>{thing.name}</h2>
          <StatusLine isOnline={row.OnOffStatus === RunStatus.running} time={minuteText(row.time, "")} />
        </div>
        <CloseButton onClick={panelClose} />
      </header>
      {is_aqi && <AqiBlock {...station} />}
      <PanelFigures figures={[...particles, ...weatherOf(thing, row)]} />
    </section>
  );
}
