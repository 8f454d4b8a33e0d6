import type { ReactNode } from "react";
import { minuteText } from "@/data/time";
import { StatusDot } from "../pieces/StatusDot";
import type { MapThing } from "./map-things";

interface Props {
  shown: MapThing;
  picture?: ReactNode;
  /** Stands quietly behind the name. */
  suffix?: string;
  /** What the mark shows, where that is not the thing's own state; false for neither mark nor time. */
  status?: string | false;
  runningName?: string;
  /** Stands behind the time. */
  badge?: ReactNode;
  onPick(thing_id: number): void;
  /** Stands at the end, and isn't part of what picks the thing. */
  children?: ReactNode;
}

export function MapThingRow({
  shown,
  picture,
  suffix,
  runningName,
  badge,
  onPick,
  children,
  ...props
}: Props) {
  const { thing, row, on_off_moving_status } = shown;
  const { status = on_off_moving_status } = props;
  return (
    <div className="map-thing-row">
      <button type="button" onClick={() => onPick(thing.id)}>
        {picture}
        <span className="map-thing-texts">
          <span className="map-thing-name" title={thing.name}>
            <strong>{thing.name}</strong> {suffix && <small>{suffix}</small>}
          </span>
          {status !== false && (
            <span className="map-thing-time">
              <StatusDot status={status} runningName={runningName} />
              {minuteText(row.time, "No data received")}
              {badge}
            </span>
          )}
        </span>
      </button>
      {children}
    </div>
  );
}
