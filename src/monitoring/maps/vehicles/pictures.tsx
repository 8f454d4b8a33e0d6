import { clamp } from "es-toolkit";
import { classes } from "@/kit/controls/classes";

const LOW_CHARGE = 20;

/** The charge of an electric vehicle, in per cent. */
export function BatteryLevelIcon({ tankLevel }: { tankLevel?: number }) {
  const level = clamp(tankLevel ?? 0, 0, 100);
  const label = tankLevel === undefined ? "NA" : `${Math.trunc(level)}%`;
  const height = 0.93 * level;
  return (
    <svg className="battery-level" viewBox="0 0 64 114" role="img" aria-label={`Battery ${label}`}>
      <rect className="pole" x="22" y="1" width="20" height="8" rx="2" />
      <rect className="body" x="3" y="9" width="58" height="103" rx="8" />
      <rect
        className={classes("charge", level <= LOW_CHARGE && "low-charge")}
        x="8"
        y={107 - height}
        width="48"
        height={height}
        rx="4"
      />
      <text x="32" y="30">
        +
      </text>
      <text x="32" y="66" className="label">
        {(level > 0 || tankLevel === undefined) && label}
      </text>
      <text x="32" y="102">
        -
      </text>
    </svg>
  );
}

const MOST_CHAMBERS = 5;
const TANK_LENGTH = 150;

/** A tanker truck with so many chambers. */
export function TankerPicture({ chambers }: { chambers: number }) {
  const count = Math.min(chambers || MOST_CHAMBERS, MOST_CHAMBERS);
  const length = TANK_LENGTH / count;
  return (
    <svg className="tanker-picture" viewBox="0 0 210 80" aria-hidden>
      {Array.from({ length: count }, (_, place) => (
        <g key={place} transform={`translate(${54 + place * length})`}>
          <rect x={length / 2 - 7} y="4" width="12" height="8" rx="2" />
          <rect className="chamber" y="10" width={length - 2} height="44" rx="8" />
        </g>
      ))}
      <path d="M4 64V40l12-20h32v36h156v8z" />
      <path className="window" d="M12 40l8-14h20v14z" />
      {[28, 150, 178].map((x) => (
        <circle key={x} cx={x} cy="66" r="10" />
      ))}
    </svg>
  );
}
