import { memo } from "react";
import { clamp } from "es-toolkit";
import { figureText, litresOf } from "@/data/generator-figures";
import { numberOf } from "@/data/lenient";
import { fuelTankDefaults } from "@/kit/defaults/records";
import { quantityOf, TankDrawing } from "./TankDrawing";

interface Props {
  /** Pixels. */
  tankHeight?: number;
  /** Litres. */
  tankCapacity?: number | string | null;
  /** Per cent of the capacity. */
  tankLevel?: number | string | null;
  /** The thing's id, which pages hand over; quantities are read as numbers for every thing. */
  panelId?: number | string;
}

function levelLines(percent: number, capacity: number) {
  if (Number.isNaN(percent)) return <div>NA</div>;
  if (percent === 0 || capacity === 0) return undefined;
  return (
    <>
      <div>{figureText(litresOf(percent, capacity))}L</div>
      <div>({figureText(percent, "%")})</div>
    </>
  );
}

/** How much fuel is in a tank. One whose level nobody knows must not pass for empty. */
export const FuelTankGauge = memo(
  ({ tankHeight = fuelTankDefaults.tank_height, tankCapacity, tankLevel }: Props) => {
    const capacity = quantityOf(tankCapacity);
    const percent = clamp(numberOf(tankLevel), 0, 100);
    return (
      <TankDrawing
        height={tankHeight}
        capacity={capacity}
        fill={capacity > 0 ? ((percent || 0) * tankHeight) / 100 : 0}
        label={levelLines(percent, capacity)}
      />
    );
  },
);
