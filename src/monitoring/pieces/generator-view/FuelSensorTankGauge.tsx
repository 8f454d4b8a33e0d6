import { clamp } from "es-toolkit";
import { litresOf, NO_VALUE } from "@/data/generator-figures";
import { quantityOf, TankDrawing } from "@/kit/figures/TankDrawing";

interface Props {
  /** Pixels. */
  tankHeight: number;
  /** Litres. */
  tankCapacity?: number | string | null;
  /** Per cent of the capacity; absent where nobody knows it. */
  tankLevel?: number;
}

/** A tank that tells its litres, also when it is empty. */
export function FuelSensorTankGauge({ tankHeight, tankCapacity, tankLevel }: Props) {
  const capacity = quantityOf(tankCapacity);
  const level = clamp(tankLevel ?? 0, 0, 100);
  const litres = level > 0 ? `${litresOf(level, capacity).toFixed(2)}L` : "0 L";
  return (
    <TankDrawing
      height={tankHeight}
      capacity={capacity}
      fill={capacity > 0 ? (level * tankHeight) / 100 : 0}
      label={<div>{capacity > 0 && tankLevel !== undefined ? litres : NO_VALUE}</div>}
    />
  );
}
