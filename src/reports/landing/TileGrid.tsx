import {
  mdiAlertOutline,
  mdiBellOutline,
  mdiCalendarMonthOutline,
  mdiChartLine,
  mdiFileChartOutline,
  mdiGasStationOutline,
  mdiHistory,
  mdiInformationOutline,
  mdiTimerOutline,
  mdiTune,
} from "@mdi/js";
import { Link } from "react-router";
import { Sign } from "@/kit/icons/Sign";
import type { Tile, TileIcon } from "./tiles";
import "./landing.css";

const signs: Record<TileIcon, string> = {
  days: mdiCalendarMonthOutline,
  runs: mdiTimerOutline,
  fault: mdiAlertOutline,
  fuel: mdiGasStationOutline,
  trend: mdiChartLine,
  summary: mdiFileChartOutline,
  moment: mdiHistory,
  alerts: mdiBellOutline,
  custom: mdiTune,
  info: mdiInformationOutline,
};

interface Props {
  tiles: Tile[];
  pathOf?(page: string): string;
}

export const TileGrid = ({ tiles, pathOf = (page) => page }: Props) => (
  <div className="report-tiles">
    {tiles.map(({ label, icon, page }) => (
      <Link key={page} className="klvr-card report-tile" to={pathOf(page)}>
        <span>
          <Sign path={signs[icon]} />
        </span>
        {label}
      </Link>
    ))}
  </div>
);
