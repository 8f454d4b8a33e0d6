import type { ReactNode } from "react";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import HddOutlined from "@ant-design/icons/HddOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import type { PlatformDashboardData } from "@/data/records";
import { Awaited } from "@/kit/feedback/Awaited";

interface TileProps {
  icon: ReactNode;
  title: string;
  count: ReactNode;
  online?: ReactNode;
}

const Tile = ({ icon, title, count, online }: TileProps) => (
  <li className="klvr-card">
    <span className="count-icon" aria-hidden>
      {icon}
    </span>
    <span>{title}</span>
    <strong>{count}</strong>
    {online && <small>{online}</small>}
  </li>
);

type CountKey = Extract<keyof PlatformDashboardData, `${string}_count`>;

interface Props {
  /** Absent while it is on its way. */
  data?: Partial<PlatformDashboardData>;
  isShort: boolean;
}

export function CountTiles({ data, isShort }: Props) {
  const count = (key: CountKey) => (data ? (data[key] ?? 0) : <Awaited />);
  const online = (key: CountKey, text: string) => (
    <>
      {count(key)} {isShort ? "Online" : text}
    </>
  );
  const users = <Tile icon={<TeamOutlined />} title="Users" count={count("active_user_count")} />;
  return (
    <ul className="platform-counts">
      <Tile
        icon={<ThunderboltOutlined />}
        title={isShort ? "Things" : "Things Onboarded"}
        count={count("active_thing_count")}
        online={online("online_thing_count", "- Things Online")}
      />
      <Tile
        icon={<HddOutlined />}
        title={isShort ? "Devices" : "Devices Connected"}
        count={count("active_device_count")}
        online={online("online_device_count", "- Devices Online")}
      />
      {!isShort && users}
      <Tile icon={<ApartmentOutlined />} title="Customers" count={count("client_count")} />
      {isShort && users}
    </ul>
  );
}
