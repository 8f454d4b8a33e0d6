/*
 * Draws a trip from top to bottom: its figures, its way on a map beside the addresses, then a card
 * for each chart. A trip without a path gets a note in place of the map, while figures and charts
 * are still drawn.
 */
import { useMemo } from "react";
import { SkeletonRows } from "@/kit/feedback/SkeletonRows";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import type { AddressedPoint } from "@/kit/maps/trip-path";
import { TripMap } from "@/kit/maps/TripMap";
import { ReportCard, ReportNote, SummaryTiles } from "../../framework/SectionBody";
import { SectionChart } from "../../framework/SectionChart";
import { tripCharts } from "./trip-charts";
import { type Trip, tripFiguresOf } from "./trip-details";

interface Props {
  trip: Trip;
  /** Missing while their addresses are looked up. */
  stops?: AddressedPoint[];
}

export function TripBody({ trip, stops }: Props) {
  const { readings, vehicle } = trip;
  // Kept as long as `readings` and `vehicle` are the same objects, so a render caused by `stops`
  // arriving doesn't build the charts again.
  const charts = useMemo(() => tripCharts(readings, vehicle), [readings, vehicle]);
  return (
    <>
      <ReportCard>
        <SummaryTiles items={tripFiguresOf(trip)} />
      </ReportCard>
      <ReportCard>
        {readings.path.length > 0 ? (
          <div className="trip-details-route">
            <TripMap path={readings.path} className="trip-details-map" />
            {stops ? <AddressTimeline stops={stops} /> : <SkeletonRows />}
          </div>
        ) : (
          <ReportNote>No trip data available</ReportNote>
        )}
      </ReportCard>
      {charts.map(({ title, chart }) => (
        <ReportCard key={title} title={title}>
          <SectionChart chart={chart} />
        </ReportCard>
      ))}
    </>
  );
}
