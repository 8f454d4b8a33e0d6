import type { TimeFormat } from "@/data/records";
import { formatClockTimeByPreference, startOf } from "@/data/time";
import type { AddressedPoint } from "./trip-path";
import "./AddressTimeline.css";

interface Props {
  stops: readonly (AddressedPoint & { tripNode?: boolean })[];
  /** Of the user's clock, on pages that follow it. */
  time_format?: TimeFormat;
}

/** Where a trip came by, and when: with the day where another one begins. Stops that have no address are left out. */
export function AddressTimeline({ stops, time_format }: Props) {
  const hasFailed = stops.some(({ address }) => address === undefined);
  if (stops.length > 0 && stops.every(({ address }) => !address)) {
    return (
      <p className="address-none">
        {hasFailed ? "The addresses could not be loaded" : "No addresses were found"}
      </p>
    );
  }
  const shown = stops.filter(({ address }) => address !== "");
  const days = shown.map(({ time }) => startOf("day", time));
  const isOfOneDay = days.every((day) => day === days[0]);
  return (
    <ol className="address-timeline" aria-label="Route">
      {shown.map(({ address, time, tripNode }, place) => {
        const parts = (address ?? "The address could not be loaded").split(",").map((part) => part.trim());
        const pattern = isOfOneDay || days[place] === days[place - 1] ? "HH:mm" : "DD MMM, HH:mm";
        return (
          <li key={time} className={tripNode ? "trip-end" : undefined}>
            <strong>{parts.slice(0, 2).join(", ")}</strong>
            <time>{formatClockTimeByPreference(time_format, time, pattern)}</time>
            <span>{parts.slice(2).join(", ")}</span>
          </li>
        );
      })}
    </ol>
  );
}
