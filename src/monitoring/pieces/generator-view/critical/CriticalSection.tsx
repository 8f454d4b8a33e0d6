import { useState } from "react";
import { fetchMissionList, getThingDailyAggrData } from "@/data/live";
import type { Mission } from "@/data/records";
import { GraphHighcharts } from "@/kit/charts/GraphHighcharts";
import { RangeChooser } from "../../choosers";
import { rangeOf, type RangeKey } from "../../ranges";
import { CardFigures } from "../../panel-card/CardFigures";
import { dailyFiguresOf } from "../../trends/figures";
import { withLiveDays, type Days } from "../days";
import { LoadedPart } from "../../LoadedPart";
import { runFigures } from "../run-figures";
import { Section } from "../Section";
import type { SectionProps } from "../section-props";
import { criticalGraphs } from "./graphs";
import { meanLoadOf } from "./mean-load";

interface CriticalDays extends Days {
  /** For the load alone; the rest does without them. */
  missions?: Mission[];
}

async function loadDays({ page, thing }: SectionProps, key: RangeKey): Promise<CriticalDays | undefined> {
  const range = rangeOf(key);
  const [rows, missions] = await Promise.all([
    getThingDailyAggrData(page, [thing.id], range),
    fetchMissionList(page, thing.id, range).catch(() => undefined),
  ]);
  return rows && { range, rows, missions };
}

function Content({ days, page, thing, units }: SectionProps & { days: CriticalDays }) {
  const { range, rows, missions } = days;
  const { timezone } = page.user_preferences;
  const { composite, fuelPerEnergy, energyPerFuel } = criticalGraphs(rows, range, thing, units, timezone);
  const { runSeconds, ...totals } = dailyFiguresOf(rows, [thing.id], [thing], range).totals;
  const sum = { ...totals, seconds: runSeconds, load: missions && meanLoadOf(missions, thing) };
  return (
    <div className="generator-critical-content">
      <CardFigures figures={runFigures(thing, sum, units)} />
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
export function CriticalSection(props: SectionProps) {
  const [range, setRange] = useState<RangeKey>("last_thirty_days");
  return (
    <Section
      className="generator-critical"
      title="Critical KPI & Trends"
      aside={<RangeChooser value={range} onChange={setRange} />}
    >
      <LoadedPart
        key={range}
        load={() => loadDays(props, range)}
        socket={props.socket}
        thing_id={props.thing.id}
        follow={(days: CriticalDays, { day_data }) => withLiveDays(days, day_data)}
        failure="These days could not be loaded."
      >
        {(days) => <Content {...props} days={days} />}
      </LoadedPart>
    </Section>
  );
}
