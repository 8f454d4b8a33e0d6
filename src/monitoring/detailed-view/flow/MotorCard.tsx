import { memo } from "react";
import { numberOf } from "@/data/lenient";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { themeValue } from "@/kit/theme/brand";
import { DetailGraph } from "../../pieces/widgets/DetailGraph";
import { buildGaugeConfig } from "../../pieces/widgets/gauge";
import { pointsOf, type CardProps } from "./card-props";
import { isOn, maximumText, readingText, type Pair } from "./parts";
import { Reading } from "./Reading";
import { StationGraph } from "./StationGraph";

/** In amperes: the end of the scale, and where too much begins. */
const END = 25;
const TOO_MUCH = 20;

const CurrentGauge = memo(({ value }: { value: number }) => (
  <DetailGraph
    graphData={buildGaugeConfig({
      seriesValue: Number.isNaN(value) ? "NA" : value,
      min: 0,
      max: END,
      limit: [{ color: themeValue("--stopped"), ranges: [TOO_MUCH, END] }],
      hasRim: true,
      height: 150,
      paneSize: 180,
      paneStartAngle: -45,
      paneEndAngle: 45,
      paneCenter: ["50%", "88%"],
    })}
  />
));

/** Whether a motor runs, what it draws, and the last day of both. */
export function MotorCard({ main, partner, data, series, timezone }: CardProps & Pair) {
  const { key, name, unit } = main;
  const runs = isOn(data[partner.key]);
  const points = pointsOf(series, key);
  return (
    <section className="station-card klvr-card">
      <h2>
        <FormattedText text={name} />
        <span className={classes("motor-state", runs && "on")}>{runs ? "On" : "Off"}</span>
      </h2>
      <Reading label="Max Current for the day:" text={maximumText(points)} unit={unit} />
      <div className="station-now motor-now">
        <CurrentGauge value={numberOf(data[key])} />
        <Reading label="Current :" text={readingText(data[key])} unit={unit} />
      </div>
      <StationGraph
        name="Current"
        unit="A"
        axis="Ampere(A)"
        height={150}
        points={points}
        timezone={timezone}
      />
      <StationGraph
        name="Status"
        height={150}
        isState
        points={pointsOf(series, partner.key)}
        timezone={timezone}
      />
    </section>
  );
}
