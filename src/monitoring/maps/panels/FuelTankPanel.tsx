import { CardTank } from "../../pieces/panel-card/CardTank";
import { getPanelData, type PanelOptions } from "../../pieces/panel-card/panel-record";
import { TankTrend } from "../../pieces/tank-trend/TankTrend";
import type { MapPanelProps } from "../panel-props";
import { usualRanges } from "./ranges";
import "../../pieces/panel-card/panel-card.css";
import "./panels.css";

const options: PanelOptions = { level: "smoothed", estimate: "never", lastRun: [] };

export const FuelTankPanel = ({ page, thing, row, digest, socket, isNarrow }: MapPanelProps) => (
  <>
    <div className="panel-card map-panel-card">
      <CardTank data={getPanelData({ thing, row, digest, options })} tankHeight={130} />
    </div>
    <TankTrend
      page={page}
      thing={thing}
      socket={socket}
      title="Parameter Trends"
      ranges={usualRanges}
      firstRange="today"
      isExpandable={!isNarrow}
    />
  </>
);
