import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import NodeIndexOutlined from "@ant-design/icons/NodeIndexOutlined";
import { AddressTimeline } from "@/kit/maps/AddressTimeline";
import type { AddressedPoint } from "@/kit/maps/trip-path";

export interface MovingProps {
  calculateSpeed(): string;
  calculateDistance(): string;
  calculateDuration(): string;
  latLngDataWithAddress: readonly AddressedPoint[];
}

/** A machine on a lorry: how fast, how far, how long, and where it came by. */
export function MovingDetails(props: Partial<MovingProps>) {
  const figures = [
    { name: "Speed", Icon: DashboardOutlined, text: props.calculateSpeed?.() },
    { name: "Distance", Icon: NodeIndexOutlined, text: props.calculateDistance?.() },
    { name: "Duration", Icon: ClockCircleOutlined, text: props.calculateDuration?.() },
  ];
  return (
    <div className="panel-card-moving">
      <ul className="panel-card-figures">
        {figures.map(({ name, Icon, text }) => (
          <li key={name}>
            <Icon className="figure-icon" aria-hidden />
            <span className="panel-card-figure-name">{name}</span>
            <strong>{text}</strong>
          </li>
        ))}
      </ul>
      <AddressTimeline stops={props.latLngDataWithAddress ?? []} />
    </div>
  );
}
