import { NoDataComponent } from "@/kit/feedback/NoDataComponent";
import { CounterBlock } from "./CounterBlock";
import { Dial, type DialProps } from "./Dial";
import { PhaseTiles } from "./PhaseTiles";
import type { GaugeValue, PhaseGaugeRecord } from "./records";
import { shownValue, type Shown } from "./shown";
import "./gauges.css";

interface Props {
  record: PhaseGaugeRecord;
  /** Keys of what only grows, like energy. */
  counters: readonly string[];
  large: readonly string[];
  /** For values that a dial shows in a way of their own. */
  looks?: Record<string, DialLook | undefined>;
}

export interface DialLook extends Pick<DialProps, "markText" | "ends"> {
  shownOf(main: GaugeValue): Shown;
}

/** Dials of what is delivered, each with its phases, and the lesser values behind them. */
export function PhaseGauges({ record, counters, large, looks }: Props) {
  const isEmpty = Object.keys(record.main).length + record.minorParams.length === 0;
  if (isEmpty) return <NoDataComponent text="No Data Found" />;
  return (
    <div className="gauge-panel generator-mains-param">
      {Object.entries(record.main).map(([key, main]) => {
        const phases = <PhaseTiles readings={record.phase[key]} />;
        if (counters.includes(key)) {
          return (
            <CounterBlock key={key} counter={main}>
              {phases}
            </CounterBlock>
          );
        }
        const { shownOf = shownValue, ...look } = looks?.[key] ?? {};
        return (
          <Dial key={key} main={main} shown={shownOf(main)} isLarge={large.includes(key)} {...look}>
            {phases}
          </Dial>
        );
      })}
      {record.minorParams.length > 0 && (
        <dl className="gauge-minor">
          {record.minorParams.map(({ main, phase_value }) => (
            <div key={main.name}>
              <dt>{main.name}</dt>
              <dd>
                <strong>{main.value}</strong>
                <PhaseTiles readings={phase_value} />
              </dd>
            </div>
          ))}
        </dl>
      )}
    </div>
  );
}
