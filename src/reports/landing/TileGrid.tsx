import { createElement, type ComponentType } from "react";
import BellOutlined from "@ant-design/icons/BellOutlined";
import CalendarOutlined from "@ant-design/icons/CalendarOutlined";
import ControlOutlined from "@ant-design/icons/ControlOutlined";
import ExperimentOutlined from "@ant-design/icons/ExperimentOutlined";
import FieldTimeOutlined from "@ant-design/icons/FieldTimeOutlined";
import HistoryOutlined from "@ant-design/icons/HistoryOutlined";
import InfoCircleOutlined from "@ant-design/icons/InfoCircleOutlined";
import LineChartOutlined from "@ant-design/icons/LineChartOutlined";
import ProfileOutlined from "@ant-design/icons/ProfileOutlined";
import WarningOutlined from "@ant-design/icons/WarningOutlined";
import { Link } from "react-router";
import type { Tile, TileIcon } from "./tiles";
import "./landing.css";

const icons: Record<TileIcon, ComponentType> = {
  days: CalendarOutlined,
  runs: FieldTimeOutlined,
  fault: WarningOutlined,
  fuel: ExperimentOutlined,
  trend: LineChartOutlined,
  summary: ProfileOutlined,
  moment: HistoryOutlined,
  alerts: BellOutlined,
  custom: ControlOutlined,
  info: InfoCircleOutlined,
};

interface Props {
  tiles: Tile[];
  pathOf?(page: string): string;
}

export const TileGrid = ({ tiles, pathOf = (page) => page }: Props) => (
  <div className="report-tiles">
    {tiles.map(({ label, icon, page }) => (
      <Link key={page} className="klvr-card report-tile" to={pathOf(page)}>
        <span aria-hidden>{createElement(icons[icon])}</span>
        {label}
      </Link>
    ))}
  </div>
);
