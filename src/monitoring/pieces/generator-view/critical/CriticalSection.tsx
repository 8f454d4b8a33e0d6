import { useState } from "react";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { RangeChooser } from "../../choosers";
import { rangeOf, type RangeKey } from "../../ranges";
import { CardFigures } from "../../panel-card/CardFigures";
import { withLiveDays, type Days } from "../days";
import { LoadedPart } from "../../LoadedPart";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { criticalFigures, loadCriticalDays } from "./days";
import { criticalGraphs, type CriticalSubject } from "./graphs";

function Content({ days, ...subject }: CriticalSubject & { days: Days }) {
  const { composite, fuelPerEnergy, energyPerFuel } = criticalGraphs(days, subject);
  return (
    <div className="generator-critical-content">
      <CardFigures figures={criticalFigures(days, subject)} />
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
  const [chosen, choose] = useState<RangeKey>("last_thirty_days");
  const range = rangeOf(chosen);
  return (
    <Section
      className="generator-critical"
      title="Critical KPI & Trends"
      aside={<RangeChooser value={chosen} onChange={choose} />}
    >
      <LoadedPart
        // The range begins another day for a page that stays open.
        key={range.join()}
        load={() => loadCriticalDays(props.page, props.thing.id, range)}
        socket={props.socket}
        thing_id={props.thing.id}
        follow={(days: Days, { day_data }) => withLiveDays(days, day_data)}
        failure="These days could not be loaded."
      >
        {(days) => <Content {...props} days={days} />}
      </LoadedPart>
    </Section>
  );
}
