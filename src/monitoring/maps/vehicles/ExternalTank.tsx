import { createContext, use } from "react";
import { sumOfKnown } from "@/data/days";
import { figureText, parameterOf } from "@/data/generator-figures";
import type { TrendChart, TrendRange } from "../../pieces/trend-part/description";
import { TrendPart } from "../../pieces/trend-part/TrendPart";
import type { MapPanelProps } from "../panel-props";
import { chamberChartsOf } from "./charts";
import { chambersOf, type Tank } from "./figures";
import { TankerPicture } from "./pictures";
import { LastFill, TankLevel } from "./TankLevel";

/** The gauges stand among the charts and go on live, also where those show averages and stand still. */
const Chambers = createContext<readonly Tank[]>([]);

function Chamber({ chart }: { chart: TrendChart }) {
  const tank = use(Chambers).find(({ key }) => key === chart.series[0]?.key);
  return (
    tank && (
      <>
        <div className="map-panel-beside">
          <TankLevel tank={tank} />
          <LastFill tank={tank} />
        </div>
        <p className="map-panel-note">Fuel</p>
      </>
    )
  );
}

/** What a tanker carries, chamber by chamber. */
export function ExternalTank({ ranges, ...panel }: MapPanelProps & { ranges: readonly TrendRange[] }) {
  const { thing, row } = panel;
  const chambers = chambersOf(thing, row);
  const capacity = chambers.length > 0 ? sumOfKnown(chambers.map((chamber) => chamber.capacity)) : 0;
  const volume = figureText(
    row.data["ext_fuel_tank_volume"],
    parameterOf(thing, "ext_fuel_tank_volume")?.unit,
  );
  return (
    <section className="vehicle-section">
      <h3>External Fuel Tank</h3>
      <p className="map-panel-note">
        Total Capacity: {figureText(capacity, "L")} - {chambers.length} Chamber(s)
      </p>
      <TankerPicture chambers={chambers.length} />
      <p className="map-panel-line">
        Current Volume: <strong>{volume}</strong>
      </p>
      {chambers.length > 0 && (
        <Chambers value={chambers}>
          <TrendPart
            key={chambers.length}
            {...panel}
            title="Fuel Trend"
            charts={chamberChartsOf(chambers)}
            ranges={ranges}
            isAlwaysDaily
            Above={Chamber}
          />
        </Chambers>
      )}
    </section>
  );
}
