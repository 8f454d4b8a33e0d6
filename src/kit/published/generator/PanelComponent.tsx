import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import CloseOutlined from "@ant-design/icons/CloseOutlined";
import { listOf } from "@/data/lenient";
import { RunStatus } from "@/data/records";
import { AntCard } from "@/kit/controls/AntCard";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { panelCardDefaults } from "@/kit/defaults/records";
import { FuelLevel } from "@/kit/published/FuelLevel";
import { ParameterWithValue } from "@/kit/figures/ParameterWithValue";
import { ControlPanelIcon, type ControlPanelIconProps } from "./ControlPanelIcon";
import type { PanelData } from "./panel-data";
import { PanelTripDetails } from "./PanelTripDetails";
import "./PanelComponent.css";

interface Props extends Pick<ControlPanelIconProps, "executeCommand"> {
  data?: PanelData;
  /** Pictures shown in a row. */
  icons?: string[];
  tankHeight?: number;
  className?: string;
  /** Ends the card's class, without a blank before it. */
  searchClass?: string;
  closeEnabled?: boolean;
  onCloseClick?: () => void;
}

/** Everything about one generator on a card. */
export const PanelComponent = ({
  data = {},
  icons = panelCardDefaults.icons,
  tankHeight = panelCardDefaults.tank_height,
  className = panelCardDefaults.class_name,
  searchClass = "",
  closeEnabled,
  onCloseClick,
  executeCommand,
}: Props) => (
  <AntCard
    className={`panel-div ${className}${data.dgStatus === RunStatus.running ? " on-dg" : ""}${searchClass}`}
  >
    <div className="panel-head">
      <div>
        <h3>{data.thingValue?.thing_name}</h3>
        <div className="panel-time">
          <ClockCircleOutlined /> {data.thingValue?.date}
        </div>
      </div>
      <div className="panel-control">
        <ControlPanelIcon
          dgStatus={data.dgStatus}
          thingCommandStatus={data.commandStatus}
          executeCommand={executeCommand}
        />
        <span>{data.runningStatus}</span>
      </div>
      {closeEnabled && (
        <button type="button" className="panel-close" aria-label="Close" onClick={() => onCloseClick?.()}>
          <CloseOutlined />
        </button>
      )}
    </div>
    <div className="panel-icons">
      {icons.map((icon, place) => (
        <img key={place} src={icon} alt="" />
      ))}
    </div>
    <div className="panel-fuel">
      <FuelLevel
        tankHeight={tankHeight}
        tankCapacity={data.tankData?.tank_capacity ?? 0}
        tankLevel={data.tankData?.tank_level ?? 0}
      />
      <div>
        <ParameterWithValue
          paramWithValue={{
            parameterData: data.estimatedRunhourLastFuelFilledValue,
            config: data.estimatedRunhourLastFuelFilledConfig,
          }}
        />
        {data.lastFuelFilledTime && data.lastFuelFilledTime !== "NA" && (
          <span className="panel-time">{`(Filled on ${data.lastFuelFilledTime} )`}</span>
        )}
      </div>
    </div>
    <ParameterWithValue
      paramWithValue={{ parameterData: data.lifetimeRunhourDataValue, config: data.lifetimeRunhourConfig }}
    />
    <div className="panel-cells">
      {listOf(data.parameterValues).map(({ icon, value }, place) => (
        <AntTooltip key={place} title={value.name}>
          <span className="panel-cell">
            <img src={icon} alt={value.name} /> {value.data}
          </span>
        </AntTooltip>
      ))}
    </div>
    {data.lastTripDetails && <PanelTripDetails {...data.lastTripDetails} />}
  </AntCard>
);
