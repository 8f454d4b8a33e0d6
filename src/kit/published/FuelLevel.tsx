import { figureText, litresOf } from "@/data/generator-figures";
import { quantityOf, TankDrawing } from "@/kit/figures/TankDrawing";
import { optimizable } from "./optimizable";

interface Props {
  tankHeight?: number;
  tankCapacity?: number | string | null;
  tankLevel?: number | string | null;
}

function Tank({ tankHeight = 100, tankCapacity = 70, tankLevel = 50 }: Props) {
  const capacity = quantityOf(tankCapacity);
  const level = quantityOf(tankLevel);
  return (
    <TankDrawing
      height={tankHeight}
      capacity={capacity}
      fill={capacity > 0 ? (level * tankHeight) / 100 : 0}
      label={capacity > 0 && level > 0 && <div>{figureText(litresOf(level, capacity))}L</div>}
    />
  );
}

/** The tank of `PanelComponent`, which tells litres only. */
export const FuelLevel = optimizable(Tank);
