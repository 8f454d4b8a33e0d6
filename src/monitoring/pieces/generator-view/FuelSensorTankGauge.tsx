import { clamp } from "es-toolkit";
import { figureText, litresOf } from "@/data/generator-figures";
import { quantityOf, TankDrawing } from "@/kit/figures/TankDrawing";

interface Props {
  /** Pixels. */
  tankHeight: number;
  /** Litres. */
  tankCapacity?: number | string | null;
  /** Per cent of the capacity; absent where nobody knows it. */
  tankLevel?: number;
}

/** A tank that tells its litres, also when it is empty, and per cent where nobody knows its size. */
export function FuelSensorTankGauge({ tankHeight, tankCapacity, tankLevel }: Props) {
  const capacity = quantityOf(tankCapacity);
  const litres = litresOf(tankLevel, capacity);
  const text =
    litres === undefined ? figureText(tankLevel, "%") : litres > 0 ? `${figureText(litres)}L` : "0 L";
  return (
    <TankDrawing
      height={tankHeight}
      capacity={capacity}
      fill={(clamp(tankLevel ?? 0, 0, 100) * tankHeight) / 100}
      label={<div>{text}</div>}
    />
  );
}
