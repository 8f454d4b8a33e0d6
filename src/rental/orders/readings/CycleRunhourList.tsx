import { useState } from "react";
import type { RunhourCycle } from "@/data/records";
import { AntButton } from "@/kit/controls/AntButton";
import { orderDayText } from "../details/figures";

const FEW = 6;

/** The run hours of the latest cycles, with the meter at both ends. */
export function CycleRunhourList({ cycles }: { cycles: readonly RunhourCycle[] }) {
  const [showsAll, setShowsAll] = useState(false);
  if (cycles.length === 0) return null;
  return (
    <section className="runhour-cycles">
      <h3>Billing cycle</h3>
      <ul>
        {(showsAll ? cycles : cycles.slice(0, FEW)).map((cycle) => (
          <li key={cycle.cycle_start}>
            <span>
              {orderDayText(cycle.cycle_start)} - {cycle.cycle_end ? orderDayText(cycle.cycle_end) : ""}
            </span>
            <span>
              Total Runhour: <strong>{cycle.total_runhour ?? "-"} Hrs</strong>
              {Boolean(Number(cycle.total_runhour)) &&
                ` [${cycle.start_reading ?? "-"} - ${cycle.end_reading ?? "-"}]`}
            </span>
          </li>
        ))}
      </ul>
      {cycles.length > FEW && (
        <AntButton type="link" onClick={() => setShowsAll(!showsAll)}>
          {showsAll ? "Show less" : "More"}
        </AntButton>
      )}
    </section>
  );
}
