import type { ComponentProps } from "react";
import { clamp } from "es-toolkit";
import { FuelTankGauge } from "@/kit/figures/FuelTankGauge";
import { quantityOf } from "@/kit/figures/TankDrawing";
import { FuelSensorTankGauge } from "./generator-view/FuelSensorTankGauge";

interface Props extends ComponentProps<typeof FuelTankGauge> {
  tankHeight: number;
  tankLevel?: number;
}

/** A tank whose size nobody knows tells its level in per cent alone: it isn't empty. */
export function TankGauge(tank: Props) {
  const level = clamp(tank.tankLevel ?? 0, 0, 100);
  return level > 0 && quantityOf(tank.tankCapacity) === 0 ? (
    <FuelSensorTankGauge tankHeight={tank.tankHeight} tankLevel={level} />
  ) : (
    <FuelTankGauge {...tank} />
  );
}
