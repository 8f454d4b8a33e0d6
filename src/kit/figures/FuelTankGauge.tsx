import { memo } from "react";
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

/** How much fuel is in a tank. One whose level nobody knows must not pass for empty. */
export const FuelTankGauge = memo(
  ({ tankHeight = fuelTankDefaults.tank_height, tankCapacity, tankLevel }: Props) => {
    const capacity = quantityOf(tankCapacity);
    const level = Math.min(quantityOf(tankLevel), 100);
    return (
      <TankDrawing
        height={tankHeight}
        capacity={capacity}
        fill={(level * tankHeight) / 100}
        label={
          capacity > 0 &&
          (Number.isNaN(numberOf(tankLevel)) ? (
            <div>NA</div>
          ) : (
            <>
              <div>{((level * capacity) / 100).toFixed(2)}L</div>
              <div>({level.toFixed(2)} %)</div>
            </>
          ))
        }
      />
    );
  },
);
