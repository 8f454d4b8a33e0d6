import { TankGauge } from "../TankGauge";
import type { PanelCardData } from "./card-data";

interface Props {
  data: PanelCardData;
  tankHeight?: number;
}

/** The fuel in the tank, how long it lasts, and when it was last filled. */
export const CardTank = ({ data, tankHeight = 137 }: Props) => (
  <div className="panel-card-tank">
    <TankGauge
      tankHeight={tankHeight}
      tankCapacity={data.tankData.tank_capacity}
      tankLevel={data.tankData.tank_level}
      panelId={data.panelId}
    />
    <dl>
      {data.tankFigures.map(({ key, name, value }) => (
        <div key={key}>
          <dt>{name}</dt>
          <dd>{data.lastTripDetails?.tripLoad && key === "estimated" ? "…" : value}</dd>
          {key === "last_fuel_filled" && data.lastFuelFilledTime !== "NA" && (
            <dd className="panel-card-filled">{`(Filled on ${data.lastFuelFilledTime} )`}</dd>
          )}
        </div>
      ))}
    </dl>
  </div>
);
