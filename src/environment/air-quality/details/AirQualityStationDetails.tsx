import { memo, type ReactNode } from "react";
import { getAqiParameters } from "@/data/air-quality";
import { parameterOf } from "@/data/generator-figures";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { FormattedText } from "@/kit/text/FormattedText";
import { PanelFigures, type LiveList } from "@/monitoring";
import type { AqiSubindexTile } from "../station-index";
import type { StationProps } from "../station-props";
import { Compass } from "./Compass";
import { subindexGraph, windSpeedGauge } from "./graphs";
import { parameterRowsOf, type PanelParameterRow } from "./readings";
import { StationTrend } from "./StationTrend";
import "./details.css";

const Tile = memo(({ name, tile, timezone }: { name: string; tile: AqiSubindexTile; timezone?: string }) => (
  <li>
    <figure>
      <GraphHighcharts graphData={subindexGraph(name, tile, timezone)} />
      <figcaption>
        <FormattedText text={name} /> <strong>{tile.indexValue}</strong> index
      </figcaption>
    </figure>
    <PanelFigures
      figures={[
        { key: "min", name: "Min", value: tile.min },
        { key: "max", name: "Max", value: tile.max },
      ]}
    />
  </li>
));

function SubIndices({ page, thing, index: { data, failure, retry } }: StationProps) {
  // Beside known hours the panel says that they could not be renewed.
  if (!data && failure)
    return <FailedNotice message="The AQI trends could not be loaded." failure={failure} onRetry={retry} />;
  if (!data) return <SkeletonRows />;
  return (
    <ul className="air-tiles">
      {data.tiles.map((tile) => (
        <Tile
          key={tile.paramKey}
          name={parameterOf(thing, tile.paramKey)?.name ?? tile.paramKey}
          tile={tile}
          timezone={page.user_preferences.timezone}
        />
      ))}
    </ul>
  );
}

const SpeedGauge = memo(({ name, unit, reading }: Omit<PanelParameterRow, "key" | "value">) => (
  <GraphHighcharts graphData={windSpeedGauge(name, unit, reading)} />
));

const WindDial = ({ row, children }: { row: PanelParameterRow; children: ReactNode }) => (
  <figure>
    {children}
    <figcaption>
      <strong>{row.value}</strong> <FormattedText text={row.name} />
    </figcaption>
  </figure>
);

/** What the index is made of, the wind, and the course of any one parameter. */
export function AirQualityStationDetails({ live, ...station }: StationProps & { live: LiveList }) {
  const { page, thing, row } = station;
  const rows = parameterRowsOf(thing, row);
  const speed = rows.find(({ key }) => key === "wspeed");
  const direction = rows.find(({ key }) => key === "wdir");
  return (
    <div className="air-details">
      {getAqiParameters(thing).length > 0 && (
        <section className="klvr-card">
          <h2>Last 24 Hr AQI Parameter Trend</h2>
          <SubIndices {...station} />
        </section>
      )}
      {(speed ?? direction) && (
        <section className="klvr-card">
          <h2>Wind Parameters</h2>
          <div className="air-wind">
            {speed && (
              <WindDial row={speed}>
                <SpeedGauge name={speed.name} unit={speed.unit} reading={speed.reading} />
              </WindDial>
            )}
            {direction && (
              <WindDial row={direction}>
                <Compass degrees={direction.reading} label={direction.value} />
              </WindDial>
            )}
          </div>
        </section>
      )}
      <StationTrend page={page} live={live} thing_id={thing.id} time={row.time} rows={rows} />
    </div>
  );
}
