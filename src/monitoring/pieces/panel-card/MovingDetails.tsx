import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import type { AddressedPoint } from "@/kit/maps/trip-path";
import { CardFigures } from "./CardFigures";

export interface MovingProps {
  calculateSpeed(): string;
  calculateDistance(): string;
  calculateDuration(): string;
  latLngDataWithAddress: readonly AddressedPoint[];
}

/** A machine on a lorry: how fast, how far, how long, and where it came by. */
export function MovingDetails(props: Partial<MovingProps>) {
  const figures = [
    { key: "speed", name: "Speed", value: props.calculateSpeed?.() ?? "" },
    { key: "distance_travelled", name: "Distance", value: props.calculateDistance?.() ?? "" },
    { key: "duration", name: "Duration", value: props.calculateDuration?.() ?? "" },
  ];
  return (
    <div className="panel-card-moving">
      <CardFigures figures={figures} />
      <AddressTimeline stops={props.latLngDataWithAddress ?? []} />
    </div>
  );
}
