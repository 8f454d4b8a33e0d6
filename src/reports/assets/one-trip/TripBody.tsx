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

function Stops({ stops }: Pick<Props, "stops">) {
  if (!stops) return <SkeletonRows />;
  if (stops.every(({ address }) => !address)) return <ReportNote>No addresses were found</ReportNote>;
  return <AddressTimeline stops={stops} />;
}

export function TripBody({ trip, stops }: Props) {
  const { readings, vehicle } = trip;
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
            <Stops stops={stops} />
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
