import type { ReactNode } from "react";
import ToolOutlined from "@ant-design/icons/ToolOutlined";
import WarningOutlined from "@ant-design/icons/WarningOutlined";
import type { PlanDetails } from "@/data/access";
import { ONGOING, type FuelFlags } from "@/data/generator-figures";
import { ThingCategoryId } from "@/data/records";
import { type Failure, replyIn } from "@/data/requests/outcome";
import type { PlatformSocket } from "@/data/socket";
import { classes } from "@/kit/controls/classes";
import { FormattedText } from "@/kit/text/FormattedText";
import { hasPlainSwitch, RunSwitch } from "../switches/machine-switches";
import type { PanelCardData } from "./card-data";
import { CardFailure } from "./CardFailure";
import { CardFigures } from "./CardFigures";
import { CardHeader } from "./CardHeader";
import { CardLinks } from "./CardLinks";
import { CardTank } from "./CardTank";
import { LastRun } from "./LastRun";
import { MovingDetails, type MovingProps } from "./MovingDetails";
import "./panel-card.css";

export interface PanelCardProps extends Partial<FuelFlags>, Partial<MovingProps> {
  data: PanelCardData;
  socket?: PlatformSocket;
  client_id: number;
  application_id: number;
  vendor_id?: number;
  plan_description?: PlanDetails;
  /** The user may start and stop machines. */
  getRemoteAccess?: boolean;
  closeEnabled?: boolean;
  onCloseClick?(): void;
  /** Opens the trends of this machine over the page. */
  onExpand?(thing_id: number): void;
  /** Opens another page for this machine; without it the card offers no ways on. */
  goTo?(page: string): void;
  canGoTo?(page: string): boolean;
  className?: string;
  tankHeight?: number;
  /** The page shows no fuel figures at all. */
  is_fuel_remove?: boolean;
  /** Why some of it is missing. */
  failure?: Failure;
  /** Asks once more for what could not be loaded. */
  onRetry?(): void;
  /** What only some things have, below the rest. */
  children?: ReactNode;
}

function Switch({ data, ...props }: PanelCardProps) {
  if (data.fuelTankThing) return null;
  const isWord = data.category === ThingCategoryId.compressor || data.isThingMechanicalDG;
  const hasSwitch = !isWord && (props.getRemoteAccess || !hasPlainSwitch(props.vendor_id));
  return (
    <div className="panel-card-state">
      {hasSwitch && (
        <RunSwitch
          thing_id={data.panelId}
          thing_name={data.thingValue.thing_name}
          client_id={data.client_id ?? props.client_id}
          application_id={props.application_id}
          socket={props.socket}
          vendor_id={props.vendor_id}
          dgStatus={data.dgStatus}
          thingCommandStatus={data.commandStatus}
          isControlEnabled={data.isControlEnabled}
          getRemoteAccess={props.getRemoteAccess}
        />
      )}
      <span>{data.runningStatus}</span>
    </div>
  );
}

function faultText({ last_fault_data: fault }: PanelCardData): string {
  if (!fault) return "…";
  if (fault.kind !== "done") return "could not be loaded";
  const { name, time, duration } = fault.reply;
  if (!name) return "- NA";
  // Most controllers begin every such name with the word that stands before it here.
  return `${name.replace(/^Fault\s+/, "")} at ${time} ${duration}`;
}

function Upkeep({ data, isFuelMechanical }: PanelCardProps) {
  const fault = replyIn(data.last_fault_data);
  return (
    <ul className="panel-card-upkeep">
      {data.maintenance_on && (
        <li>
          <ToolOutlined /> {data.maintenance_on}
        </li>
      )}
      {!data.fuelTankThing && !isFuelMechanical && (
        <li className={classes(fault?.duration === ONGOING && "faulty")}>
          <WarningOutlined /> Last fault <FormattedText text={faultText(data)} />
        </li>
      )}
    </ul>
  );
}

/** Everything about one machine at a glance, with its switch. */
export function GeneratorPanelCard(props: PanelCardProps) {
  const { data, isPanelOnlyFuel, isPanelMechanical, isWithoutFuel } = props;
  const isCompressor = data.category === ThingCategoryId.compressor;
  const hasTank = !isCompressor && (isPanelOnlyFuel || (!isPanelMechanical && !isWithoutFuel));
  const isTravelling = data.is_moving && data.dgStatus !== "2";
  return (
    <section
      className={classes("klvr-card panel-card", data.dgStatus === "1" && "on-dg", props.className)}
      aria-label={data.thingValue.thing_name}
    >
      <CardHeader {...props}>
        <Switch {...props} />
      </CardHeader>
      {isTravelling ? (
        <MovingDetails {...props} />
      ) : (
        <>
          {hasTank && <CardTank data={data} tankHeight={props.tankHeight} />}
          {data.lifetimeRunhour && (
            <p className="panel-card-lifetime">
              Lifetime Runhour <strong>{data.lifetimeRunhour}</strong>
            </p>
          )}
          {!isPanelOnlyFuel && !isPanelMechanical && <CardFigures figures={data.parameterValues} />}
          <Upkeep {...props} />
          {data.lastTripDetails && (
            // What a compressor burns is known without a sensor in its tank.
            <LastRun {...props} isWithoutFuel={isWithoutFuel && !isCompressor} trip={data.lastTripDetails} />
          )}
          {props.children}
        </>
      )}
      <CardFailure failure={props.failure} onRetry={props.onRetry} />
      {props.goTo && !data.fuelTankThing && (
        <CardLinks
          goTo={props.goTo}
          canGoTo={props.canGoTo}
          plan_description={props.plan_description}
          isCompressor={isCompressor}
        />
      )}
    </section>
  );
}
