import { parameterOf } from "@/data/generator-figures";
import { failureIn, replyIn, type Outcome } from "@/data/requests/outcome";
import type { SeriesPoint } from "@/data/series";
import { FailedNotice } from "@/kit/feedback/FailedNotice";
import { FlipMeter } from "@/kit/figures/FlipMeter";
import { kpisOf, readingsOf, type Meter } from "../meters";
import { CardTrend } from "./CardTrend";
import { ThingStatusHeader, type SiteCardProps } from "./ThingStatusHeader";

interface Props extends SiteCardProps {
  meter: Meter;
  today_enrg_consumption?: Outcome<string>;
  trends?: Outcome<Partial<Record<string, SeriesPoint[]>>>;
  /** The tile that is marked, and whose trend is drawn. */
  selected?: string;
  onSelect(thing_id: number, key: string): void;
}

const NO_POINTS = [] as const;

export function SiteEnergyMeterCard(props: Props) {
  const { meter, values, trends, today_enrg_consumption: energy, selected, onSelect, onRetry } = props;
  const energyFailure = failureIn(energy);
  const series = replyIn(trends);
  const kpis = kpisOf(meter.keys);
  const drawn = kpis.find(({ key }) => key === selected) ?? kpis[0]!;
  const unit = parameterOf(meter.thing, drawn.key)?.unit;
  return (
    <section className="klvr-card site-card" aria-label={meter.thing.name}>
      <ThingStatusHeader {...props} thing={meter.thing} />
      {energyFailure ? (
        <FailedNotice
          isLine
          message="Today's energy could not be loaded."
          failure={energyFailure}
          onRetry={onRetry}
          onReturn={onRetry}
        />
      ) : (
        <p className="site-card-energy" aria-busy={!energy}>
          Today's energy consumption
          <span>
            <FlipMeter value={replyIn(energy) ?? "…"} /> kWh
          </span>
        </p>
      )}
      <div className="site-card-kpis">
        {readingsOf(meter, values).map(({ key, name, value }) => (
          <button
            key={key}
            type="button"
            aria-pressed={key === selected}
            onClick={() => onSelect(meter.thing.id, key)}
          >
            <strong>{value}</strong> {name}
          </button>
        ))}
      </div>
      <CardTrend
        key={drawn.key}
        name={drawn.name}
        unit={unit}
        points={series && (series[drawn.key] ?? NO_POINTS)}
        failure={failureIn(trends)}
        height={180}
        beginsAtZero={[meter.keys.power, meter.keys.current].includes(drawn.key)}
        title="Date & Time"
        axisTitle={unit ? `${drawn.name}(${unit})` : drawn.name}
        onRetry={onRetry}
      />
    </section>
  );
}
