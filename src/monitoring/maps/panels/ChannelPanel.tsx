import { figureText } from "@/data/generator-figures";
import { ThingCategoryId as Category } from "@/data/records";
import { RENEWAL, startOf } from "@/data/time";
import { Asking } from "@/kit/feedback/Asking";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import borewell from "../../pieces/borewell.svg";
import flowMeter from "@/kit/figures/flow-meter.svg";
import { TrendPart } from "../../pieces/trend-part/TrendPart";
import type { MapPanelProps } from "../panel-props";
import {
  channelChartsOf,
  channelFiguresOf,
  countedUntil,
  isMeter,
  loadMeterDay,
  meterKeyOf,
} from "./channels";
import { figureOf } from "./figures";
import { MeterCounter } from "./MeterCounter";
import { PanelFigures } from "./PanelFigures";
import { usualRanges } from "./ranges";

const pictures: Record<number, string | undefined> = {
  [Category.flowMeter]: flowMeter,
  [Category.borewell]: borewell,
};

/** Today's sums are asked for with the day's first reading: before that, the platform has none. */
const MeterValues = ({ page, thing, row, status }: MapPanelProps) => (
  <Asking
    question={startOf("day", row.time)}
    ask={() => loadMeterDay(page, thing.id, countedUntil(thing, row, status))}
    every={RENEWAL}
  >
    {({ data, hasFailed, failure, retry }) => {
      const availability = figureOf("availability", "Availability %", data?.availability, "%");
      const ofToday = hasFailed ? [] : [data ? availability : { ...availability, value: "…" }];
      return (
        <>
          {hasFailed ? (
            <FailedNotice message="Today's energy could not be loaded." failure={failure} onRetry={retry} />
          ) : (
            <p className="map-panel-line">
              Today's Energy <strong>{data ? figureText(data.energy, "kWh") : "…"}</strong>
            </p>
          )}
          <MeterCounter thing={thing} row={row} name="Energy Meter" parameter_key={meterKeyOf(thing)} />
          <PanelFigures figures={[...ofToday, ...channelFiguresOf(thing, row)]} />
        </>
      );
    }}
  </Asking>
);

/** Energy and flow meters, borewells and cold stores: a few values, and their trends where there is room. */
export function ChannelPanel(props: MapPanelProps) {
  const { thing, row, isNarrow } = props;
  const picture = pictures[thing.category];
  const charts = channelChartsOf(thing);
  return (
    <>
      {isMeter(thing) ? (
        <MeterValues {...props} />
      ) : (
        <div className="map-panel-beside">
          {picture && <img src={picture} alt="" />}
          <PanelFigures figures={channelFiguresOf(thing, row)} />
        </div>
      )}
      {!isNarrow && charts.length > 0 && (
        <TrendPart
          {...props}
          title="Parameter Trends"
          charts={charts}
          ranges={usualRanges}
          timeTitle="Date"
          isExpandable
        />
      )}
    </>
  );
}
