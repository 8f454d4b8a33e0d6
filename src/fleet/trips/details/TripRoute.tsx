import type { TimeFormat } from "@/data/records";
import { formatClockTimeByPreference } from "@/data/time";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import type { AddressedPoint, TimedPoint } from "@/kit/maps/trip-path";
import { TripMap } from "@/kit/maps/TripMap";
import { ReportNote } from "@/reports";

interface Props {
  path: TimedPoint[];
  /** Missing while their addresses are looked up. */
  stops?: AddressedPoint[];
  /** The trip goes on from where its way ends. */
  isOngoing: boolean;
  isNarrow: boolean;
  time_format?: TimeFormat;
}

interface EndProps extends Pick<Props, "time_format"> {
  label: string;
  stop?: AddressedPoint;
}

const End = ({ label, stop, time_format }: EndProps) =>
  stop?.address && (
    <div>
      <dt>
        {label}
        {formatClockTimeByPreference(time_format, stop.time, "DD MMM YYYY, HH:mm")}
      </dt>
      <dd>{stop.address}</dd>
    </div>
  );

function Addresses({ stops, isOngoing, isNarrow, time_format }: Omit<Props, "path">) {
  if (!stops) return <SkeletonRows rows={2} />;
  // It says why there are none.
  if (stops.every(({ address }) => !address)) return <AddressTimeline stops={stops} />;
  return (
    <div className="trip-stack">
      <dl className="trip-ends">
        <End label="Start: " stop={stops[0]} time_format={time_format} />
        <End label={isOngoing ? "Last Position: " : "End: "} stop={stops.at(-1)} time_format={time_format} />
      </dl>
      {!isNarrow && <AddressTimeline stops={stops} time_format={time_format} />}
    </div>
  );
}

/** Where a vehicle went. */
export function TripRoute({ path, ...addresses }: Props) {
  if (path.length === 0) return <ReportNote>No trip data available</ReportNote>;
  return (
    <div className="trip-route">
      <TripMap path={path} className="trip-route-map" />
      <Addresses {...addresses} />
    </div>
  );
}
