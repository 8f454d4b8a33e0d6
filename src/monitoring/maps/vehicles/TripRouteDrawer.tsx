import type { ReactNode } from "react";
import type { Mission } from "@/data/records";
import { now } from "@/data/time";
import { CloseButton } from "@/kit/actions/CloseButton";
import { AntSelect } from "@/kit/controls/AntSelect";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import type { MapPanelProps } from "../panel-props";
import { PanelFigures } from "../panels/PanelFigures";
import { NoTrip, TripRoute } from "./TripRoute";
import {
  FETCHING_LAST_TRIP,
  ONGOING,
  ongoingValuesOf,
  recordedValuesOf,
  tripChoicesOf,
  tripFiguresOf,
  tripWindowOf,
  type TripId,
} from "./vehicle-trips";

interface Props extends MapPanelProps {
  trips?: readonly Mission[];
  /** When the ongoing trip began. */
  since?: number;
  /** That trip has ended, and is being summed up. */
  isWaiting: boolean;
  /** Says that the recorded trips could not be had. */
  failure: ReactNode;
  chosen?: TripId;
  onChoose(trip: TripId): void;
  /** Absent where it fills a tab. */
  onLeave?(): void;
}

/** One trip of a vehicle, of the user's choice: its values and where it came by. The map shows its way. */
export function TripRouteDrawer({
  trips,
  since,
  isWaiting,
  failure,
  chosen,
  onChoose,
  onLeave,
  ...panel
}: Props) {
  const { thing, row } = panel;
  const choices = tripChoicesOf(trips ?? [], since);
  const recorded = trips?.find(({ Id }) => Id === chosen);
  const start = chosen === ONGOING ? since : undefined;
  const values = start ? ongoingValuesOf(thing, row, start, trips) : recordedValuesOf(thing, recorded);
  const range = recorded && tripWindowOf(recorded);
  const trip = start ? `${ONGOING} ${start}` : `${recorded?.Id} ${recorded?.EndDate}`;
  return (
    <section className="trip-drawer" aria-label={`Trips of ${thing.name}`}>
      <header>
        {choices.length > 0 && (
          <AntSelect
            aria-label="Trip"
            popupMatchSelectWidth={false}
            options={choices}
            value={chosen}
            onChange={onChoose}
          />
        )}
        {onLeave && <CloseButton label="Close the trip" onClick={onLeave} />}
      </header>
      {failure}
      {start || range ? (
        <>
          {start && isWaiting ? (
            <p className="map-panel-note">{FETCHING_LAST_TRIP}</p>
          ) : (
            <PanelFigures figures={tripFiguresOf(thing, values)} hasIcons />
          )}
          <TripRoute key={trip} {...panel} trip={trip} range={range ?? [start!, now()]} isOngoing={!range} />
        </>
      ) : (
        !failure && (trips ? <NoTrip /> : <SkeletonRows />)
      )}
    </section>
  );
}
