import { partition } from "es-toolkit";
import { TrendPart } from "../../pieces/trend-part/TrendPart";
import { latestOf } from "../panels/figures";
import { PanelFigures } from "../panels/PanelFigures";
import { vehicleChartsOf } from "./charts";
import { hasFuel, isElectric, lifetimeDistanceOf, liveFiguresOf, tankOf } from "./figures";
import { amongOtherThings, type VehiclePanelProps } from "./options";
import { BatteryLevelIcon } from "./pictures";
import { LastFill, TankLevel } from "./TankLevel";
import { VehicleTop } from "./VehicleTop";

/** A vehicle with an engine, or an electric one. */
export function FleetPanel({ options = amongOtherThings, ...panel }: VehiclePanelProps) {
  const { thing, row, digest, isNarrow } = panel;
  const tank = !isElectric(thing) && hasFuel(thing) && tankOf(thing, row, "fuel");
  const lifetime = { key: "distance_travelled", name: "Total Distance", ...lifetimeDistanceOf(thing) };
  // Beside the battery stand its own values alone.
  const [speed, figures] = partition(
    liveFiguresOf(thing, row, digest.param_data),
    ({ key }) => isElectric(thing) && key === "speed",
  );
  return (
    <>
      <VehicleTop {...panel} options={options} />
      <section className="vehicle-section">
        <h3>Lifetime</h3>
        <PanelFigures figures={[lifetime]} isList hasIcons />
      </section>
      <section className="vehicle-section">
        <h3>Parameters</h3>
        <div className="map-panel-beside">
          {isElectric(thing) && <BatteryLevelIcon tankLevel={latestOf(thing, row, "vbat_percentage")} />}
          {tank && <TankLevel tank={tank} />}
          <PanelFigures figures={figures} isList />
        </div>
        {speed.length > 0 && <PanelFigures figures={speed} isList hasIcons />}
        {tank && <LastFill tank={tank} />}
      </section>
      <TrendPart
        {...panel}
        title={options.trendsTitle[isElectric(thing) ? "electric" : "other"]}
        charts={vehicleChartsOf(thing, options)}
        ranges={options.ranges}
        isAlwaysDaily={options.isAlwaysDaily}
        isExpandable={options.isExpandable && !isNarrow}
      />
    </>
  );
}
