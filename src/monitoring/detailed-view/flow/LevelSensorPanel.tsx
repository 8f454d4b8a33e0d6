import { FormattedText } from "@/kit/text/FormattedText";
import { pointsOf, type CardProps } from "./card-props";
import { LEVEL_SENSOR, readingText, type Part } from "./parts";
import { Reading } from "./Reading";
import { StationGraph } from "./StationGraph";

interface Props extends CardProps {
  level: Part;
}

/** How high the water stands, and how it went. */
export const LevelSensorPanel = ({ level: { key, name, unit }, data, series, timezone }: Props) => (
  <section className="station-level klvr-card">
    <div>
      <h2>
        <FormattedText text={name} />
      </h2>
      <Reading label="Water Level :" text={readingText(data[key])} unit={unit} />
    </div>
    <StationGraph
      name="Water Level"
      unit={unit}
      axis={unit ? `Water Level (${unit})` : "Water Level"}
      height={250}
      points={pointsOf(series, LEVEL_SENSOR)}
      timezone={timezone}
    />
  </section>
);
