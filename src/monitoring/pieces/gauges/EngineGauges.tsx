import { isPhone } from "@/data/screen";
import { CounterBlock } from "./CounterBlock";
import { Dial } from "./Dial";
import { FuelBlock } from "./FuelBlock";
import type { EngineRecord, GaugeValue } from "./records";
import { shownValue } from "./shown";
import { ThermometerBlock } from "./ThermometerBlock";
import "./gauges.css";

interface Props {
  engine_obj: EngineRecord;
  /** The engine has a tank that is measured. */
  hasFuel: boolean;
  /** The temperature has no dial. */
  hasThermometer?: boolean;
}

/** What the engine says of itself, in the order of the record. */
export function EngineGauges({ engine_obj, hasFuel, hasThermometer }: Props) {
  const { fuel, get_cumulative_values: counters = {} } = engine_obj;
  // On a phone these dials stand in pairs.
  const large = hasThermometer && isPhone() ? undefined : "rpm";
  const blockOf = (key: string) => {
    if (key === "fuel") return hasFuel && fuel && <FuelBlock key={key} fuel={fuel} />;
    if (key === "get_cumulative_values") {
      return Object.entries(counters).map(
        ([name, counter]) => counter && <CounterBlock key={name} counter={counter} />,
      );
    }
    const main = engine_obj[key as "rpm"] as GaugeValue | undefined;
    if (main && key === "temp" && hasThermometer) return <ThermometerBlock key={key} main={main} />;
    return main && <Dial key={key} main={main} shown={shownValue(main)} isLarge={key === large} />;
  };
  return <div className="gauge-panel engine-param">{Object.keys(engine_obj).map(blockOf)}</div>;
}
