import { memo } from "react";
import FrownOutlined from "@ant-design/icons/FrownOutlined";
import MehOutlined from "@ant-design/icons/MehOutlined";
import SmileOutlined from "@ant-design/icons/SmileOutlined";
import { NO_VALUE } from "@/data/generator-figures";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { FormattedText } from "@/kit/text/FormattedText";
import type { AqiHour } from "../../pieces/assets/hourly-aqi";
import { aqiGraph, type aqiFiguresOf } from "./air-quality";
import { PanelFigures } from "./PanelFigures";
import "./aqi-summary.css";

type AqiFigures = ReturnType<typeof aqiFiguresOf>;

const faces: Record<string, typeof MehOutlined | undefined> = {
  Good: SmileOutlined,
  Satisfactory: SmileOutlined,
  Moderate: MehOutlined,
};

/** The index of the newest hour, what it means, and what caused it. */
export function AqiSummary({ aqi, band, majorPollutant }: AqiFigures) {
  const Face = band && (faces[band.status] ?? FrownOutlined);
  return (
    <div className="aqi-summary" style={band && { background: `${band.color}20` }}>
      <svg viewBox="0 0 40 52" aria-hidden style={band && { fill: band.color }}>
        <path d="M20 1C12 13 2 22 2 33a18 18 0 0 0 36 0C38 22 28 13 20 1z" />
      </svg>
      <div>
        <p>
          <strong>{aqi ?? NO_VALUE}</strong> AQI{band && ` | ${band.status}`}
        </p>
        <p title="Major pollutant">
          <FormattedText text={majorPollutant} />
        </p>
      </div>
      {Face && <Face aria-hidden />}
    </div>
  );
}

interface TrendProps extends Pick<AqiFigures, "min" | "max"> {
  hours: readonly AqiHour[];
  timezone?: string;
}

export const AqiTrend = memo(({ hours, timezone, min, max }: TrendProps) => (
  <div className="aqi-trend">
    <GraphHighcharts graphData={aqiGraph(hours, timezone)} />
    <PanelFigures
      figures={[
        { key: "min", name: "Min", value: min },
        { key: "max", name: "Max", value: max },
      ]}
    />
  </div>
));
