import type { ReactNode } from "react";
import ApartmentOutlined from "@ant-design/icons/ApartmentOutlined";
import HddOutlined from "@ant-design/icons/HddOutlined";
import TeamOutlined from "@ant-design/icons/TeamOutlined";
import ThunderboltOutlined from "@ant-design/icons/ThunderboltOutlined";
import type { PlatformDashboardData } from "@/data/records";

interface TileProps {
  icon: ReactNode;
  title: string;
  count?: number;
  online?: string;
}

const Tile = ({ icon, title, count, online }: TileProps) => (
  <li className="klvr-card">
    <span className="count-icon" aria-hidden>
      {icon}
    </span>
    <span>{title}</span>
    <strong>{count ?? 0}</strong>
    {online && <small>{online}</small>}
  </li>
);

export function CountTiles({ data, isShort }: { data: Partial<PlatformDashboardData>; isShort: boolean }) {
  const online = (count: number | undefined, text: string) => `${count ?? 0} ${isShort ? "Online" : text}`;
  const users = <Tile icon={<TeamOutlined />} title="Users" count={data.active_user_count} />;
  return (
    <ul className="platform-counts">
      <Tile
        icon={<ThunderboltOutlined />}
        title={isShort ? "Things" : "Things Onboarded"}
        count={data.active_thing_count}
        online={online(data.online_thing_count, "- Things Online")}
      />
      <Tile
        icon={<HddOutlined />}
        title={isShort ? "Devices" : "Devices Connected"}
        count={data.active_device_count}
        online={online(data.online_device_count, "- Devices Online")}
      />
      {!isShort && users}
      <Tile icon={<ApartmentOutlined />} title="Customers" count={data.client_count} />
      {isShort && users}
    </ul>
  );
}
