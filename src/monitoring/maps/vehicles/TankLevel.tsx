import { clamp } from "es-toolkit";
import { FuelTankGauge } from "@/kit/figures/FuelTankGauge";
import { FuelSensorTankGauge } from "../../pieces/generator-view/FuelSensorTankGauge";
import type { Tank } from "./figures";

/** A tank whose size nobody knows tells its level in per cent alone. */
export function TankLevel({ tank }: { tank: Tank }) {
  const level = tank.level && clamp(tank.level, 0, 100);
  const Gauge = level && !tank.capacity ? FuelSensorTankGauge : FuelTankGauge;
  return <Gauge tankHeight={130} tankCapacity={tank.capacity} tankLevel={level} />;
}

export const LastFill = ({ tank }: { tank: Tank }) => (
  <p className="last-fill">
    Last Fuel Filled: <strong>{tank.filled}</strong>
    {tank.filledOn && <small>(Filled on {tank.filledOn})</small>}
  </p>
);
