import { useState } from "react";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { RangeChooser } from "../../choosers";
import { rangeOf, type RangeKey } from "../../ranges";
import { CardFigures } from "../../panel-card/CardFigures";
import { withLiveDays } from "../days";
import { LoadedPart } from "../../LoadedPart";
import { Missing } from "../Missing";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { criticalFigures, loadCriticalDays, type CriticalDays } from "./days";
import { criticalGraphs, type CriticalSubject } from "./graphs";

function Content({ days, onRetry, ...subject }: CriticalSubject & { days: CriticalDays; onRetry(): void }) {
  const { composite, fuelPerEnergy, energyPerFuel } = criticalGraphs(days, subject);
  return (
    <div className="generator-critical-content">
      <div>
        <CardFigures figures={criticalFigures(days, subject)} />
        {days.missions === "failed" && (
          <Missing message="The runs for Load % could not be loaded." onRetry={onRetry} />
        )}
      </div>
      <div className="generator-critical-graphs">
        <GraphHighcharts graphData={composite} />
        {fuelPerEnergy && (
          <>
            <figure>
              <figcaption>Fuel Consumed Per unit kWh</figcaption>
              <GraphHighcharts graphData={fuelPerEnergy} />
            </figure>
            <figure>
              <figcaption>Energy Generated per unit Litre Fuel Consumed</figcaption>
              <GraphHighcharts graphData={energyPerFuel} />
            </figure>
          </>
        )}
      </div>
    </div>
  );
}

/** What a generator's days came to: run hours, energy, fuel, and how well it used that. */
export function CriticalSection(props: SectionProps & CriticalSubject) {
  const [attempt, setAttempt] = useState(0);
  const [range, setRange] = useState<RangeKey>("last_thirty_days");
  return (
    <Section
      className="generator-critical"
      title="Critical KPI & Trends"
      aside={<RangeChooser value={range} onChange={setRange} />}
    >
      <LoadedPart
        key={`${range} ${attempt}`}
        load={() => loadCriticalDays(props.page, props, rangeOf(range))}
        socket={props.socket}
        thing_id={props.thing.id}
        follow={(days: CriticalDays, { day_data }) => withLiveDays(days, day_data)}
        failure="These days could not be loaded."
      >
        {(days) => <Content {...props} days={days} onRetry={() => setAttempt(attempt + 1)} />}
      </LoadedPart>
    </Section>
  );
}
