import { formatTime } from "@/data/time";
import type { AddressedPoint } from "./trip-path";
import "./AddressTimeline.css";

/** Where a trip came by, and when. Stops without an address are left out. */
export const AddressTimeline = ({
  stops,
}: {
  stops: readonly (AddressedPoint & { tripNode?: boolean })[];
}) => (
  <ol className="address-timeline" aria-label="Route">
    {stops.map(({ address, time, tripNode }) => {
      const parts = address.split(",").map((part) => part.trim());
      return (
        address && (
          <li key={time} className={tripNode ? "trip-end" : undefined}>
            <strong>{parts.slice(0, 2).join(", ")}</strong>
            <time>{formatTime(time, "HH:mm")}</time>
            <span>{parts.slice(2).join(", ")}</span>
          </li>
        )
      );
    })}
  </ol>
);
