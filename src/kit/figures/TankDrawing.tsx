import type { ReactNode } from "react";
import { clamp } from "es-toolkit";
import { numberOf } from "@/data/lenient";
import "./TankDrawing.css";

interface Props {
  /** Pixels, like `fill`. */
  height: number;
  /** Litres; 0 for none. */
  capacity: number;
  fill: number;
  /** What stands beside the level; missing where there is nothing to tell. */
  label?: ReactNode;
}

const LABEL_HEIGHT = 34;

/** A drawn tank: its capacity above, its level as a fill with a mark. */
export const TankDrawing = ({ height, capacity, fill, label }: Props) => (
  <div className="tank-drawing">
    <div className="tank-capacity">{capacity > 0 && `${capacity}L`}</div>
    <div className="tank" style={{ height }}>
      <div className="tank-shell">
        <div className="tank-fill" style={{ height: fill }} />
      </div>
      {label && (
        <>
          <div className="tank-mark" style={{ bottom: Math.min(fill, height) }} />
          <div
            className="tank-level"
            // Beside the mark, and never beyond the tank.
            style={{ bottom: clamp(fill - LABEL_HEIGHT / 2, 0, Math.max(height - LABEL_HEIGHT, 0)) }}
          >
            {label}
          </div>
        </>
      )}
    </div>
  </div>
);

/** A quantity as things have it: a number, its text, or nothing (0). */
export const quantityOf = (value: unknown) => Math.max(numberOf(value) || 0, 0);
