import { FormattedText } from "@/kit/text/FormattedText";
import { pointsOf, type CardProps } from "./card-props";
import picture from "@/kit/figures/flow-meter.svg";
import { maximumText, readingText, type Pair } from "./parts";
import { Reading } from "./Reading";
import { StationGraph } from "./StationGraph";

/** What flows now, what flowed in all, and the last day. */
export function FlowMeterCard({ main, partner, data, series, timezone }: CardProps & Pair) {
  const { key, name, unit } = main;
  const points = pointsOf(series, key);
  return (
    <section className="station-card klvr-card">
      <h2>
        <FormattedText text={name} />
      </h2>
      <Reading label="Max flow rate for the day:" text={maximumText(points)} unit={unit} />
      <div className="station-now">
        <img src={picture} alt="" />
        <div>
          <Reading label="Flow Rate :" text={readingText(data[key])} unit={unit} />
          <Reading label="Totalized Flow :" text={readingText(data[partner.key])} unit={partner.unit} />
        </div>
      </div>
      <StationGraph
        name="Flow Rate"
        unit={unit}
        axis={unit}
        height={150}
        points={points}
        timezone={timezone}
      />
    </section>
  );
}
