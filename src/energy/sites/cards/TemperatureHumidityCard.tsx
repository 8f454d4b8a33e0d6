import { figureText, parameterOf } from "@/data/generator-figures";
import type { Thing } from "@/data/records";
import { failureIn, replyIn, type Outcome } from "@/data/requests/outcome";
import type { SeriesPoint } from "@/data/series";
import { TEMPERATURE } from "../today";
import { CardTrend } from "./CardTrend";
import { ThingStatusHeader, type SiteCardProps } from "./ThingStatusHeader";

interface Props extends SiteCardProps {
  thing: Thing;
  temp_data?: Outcome<readonly SeriesPoint[]>;
}

export function TemperatureHumidityCard(props: Props) {
  const { thing, values, temp_data, onRetry } = props;
  const unit = parameterOf(thing, TEMPERATURE)?.unit;
  return (
    <section className="klvr-card site-card" aria-label={thing.name}>
      <ThingStatusHeader {...props} />
      <p className="site-card-temperature">
        Temperature <strong>{figureText(values[TEMPERATURE], unit)}</strong>
      </p>
      <CardTrend
        name="Temperature"
        unit={unit}
        points={replyIn(temp_data)}
        failure={failureIn(temp_data)}
        height={120}
        title="Today"
        onRetry={onRetry}
      />
    </section>
  );
}
