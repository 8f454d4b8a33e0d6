import type { ReactNode } from "react";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import { ThingCategoryId } from "@/data/records";
import { CloseButton } from "@/kit/actions/CloseButton";
import { ExpandButton } from "@/kit/actions/ExpandButton";
import { MapsOpener } from "@/kit/figures/MapsOpener";
import { StatusDot } from "../StatusDot";
import type { PanelCardData } from "./card-data";

interface Props {
  data: PanelCardData;
  closeEnabled?: boolean;
  onCloseClick?(): void;
  onExpand?(thing_id: number): void;
  /** The run state, or the switch that changes it. */
  children?: ReactNode;
}

/** Which machine the card is about, and how it is. */
export const CardHeader = ({ data, closeEnabled, onCloseClick, onExpand, children }: Props) => (
  <header className="panel-card-header">
    <div className="panel-card-name">
      <h3 title={data.thingValue.thing_name}>
        <StatusDot status={data.fuel_tank_status ?? data.dgStatus} isTank={data.fuelTankThing} />
        {data.thingValue.thing_name} <small>{data.category !== ThingCategoryId.compressor && data.kva}</small>
      </h3>
      <p>
        <ClockCircleOutlined /> {data.thingValue.date} <MapsOpener lat={data.lat} lng={data.lng} />
      </p>
    </div>
    {children}
    {onExpand && <ExpandButton name={data.thingValue.thing_name} onClick={() => onExpand(data.panelId)} />}
    {closeEnabled && <CloseButton className="panel-card-close" onClick={onCloseClick} />}
  </header>
);
