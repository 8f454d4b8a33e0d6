import { memo } from "react";
import ArrowRightOutlined from "@ant-design/icons/ArrowRightOutlined";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import DashboardOutlined from "@ant-design/icons/DashboardOutlined";
import EnvironmentOutlined from "@ant-design/icons/EnvironmentOutlined";
import type { PageProps } from "@/data/access";
import type { PlatformSocket } from "@/data/socket";
import { formatTimeByPreference } from "@/data/time";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import { runningText } from "../panel-card/panel-record";
import { LockSwitch, RunSwitch } from "../switches/machine-switches";
import { StatusDot } from "../StatusDot";
import type { GeneratorListRow } from "./list-rows";

interface Props extends Pick<PageProps, "client_id" | "application_id" | "vendor_id" | "user_preferences"> {
  socket?: PlatformSocket;
  /** The user may start and stop, lock and unlock. */
  getRemoteAccess: boolean;
  getRemoteLockAccess?: boolean;
  goToRealTime?(thing_id: number): void;
  row: GeneratorListRow;
  /** It doesn't run, and takes no commands. */
  isTank: boolean;
  isChosen: boolean;
  onChoose(row: GeneratorListRow): void;
}

function Controls({ row, ...props }: Props) {
  const machine = {
    thing_id: row.key,
    thing_name: row.name,
    client_id: row.client_id ?? props.client_id,
    application_id: props.application_id,
    socket: props.socket,
    dgStatus: row.dgStatus,
    thingCommandStatus: row.commandStatus,
  };
  const { getRemoteAccess, getRemoteLockAccess, vendor_id } = props;
  if (row.takesNoCommands) return <RowStatus status={row.dgStatus} />;
  return (
    <>
      {getRemoteLockAccess && (
        <LockSwitch
          {...machine}
          getRemoteLockAccess
          dg_lock_status={row.dg_lock_status}
          operation_mode={row.operation_mode}
          isLockControlEnabled={row.isLockControlEnabled}
        />
      )}
      {getRemoteAccess ? (
        <RunSwitch
          {...machine}
          getRemoteAccess
          vendor_id={vendor_id}
          isControlEnabled={row.isControlEnabled}
        />
      ) : (
        <RowStatus status={row.dgStatus} />
      )}
    </>
  );
}

const RowStatus = ({ status }: { status: string }) => (
  <span className="generator-row-status">{runningText(status)}</span>
);

/** Drawn again only when its own machine changes. */
export const GeneratorRow = memo(function GeneratorRow(props: Props) {
  const { row, isTank, isChosen, onChoose, goToRealTime, user_preferences } = props;
  const time = row.time
    ? formatTimeByPreference(user_preferences.time_format, row.time, "DD MMM YYYY, HH:mm")
    : "Data Never Received";
  return (
    <div className={classes("generator-row", isChosen && "chosen")}>
      <button
        type="button"
        className="generator-row-main"
        aria-current={isChosen}
        onClick={() => onChoose(row)}
      >
        <span className="generator-row-name" title={row.name}>
          <StatusDot status={row.dgStatus} isTank={isTank} />
          {row.is_moving && !row.isDgOffline && (
            <ArrowRightOutlined className="generator-row-moving" aria-label="Moving" title="Moving" />
          )}
          <strong>{row.name}</strong> <small>{row.kva}</small>
        </span>
        <span className="generator-row-lines">
          <span className="generator-row-line" title="Latest Time">
            <ClockCircleOutlined /> {time}
          </span>
          {row.address && (
            <span className="generator-row-line" title={row.address}>
              <EnvironmentOutlined /> {row.address}
            </span>
          )}
        </span>
      </button>
      {!isTank && (
        <span className="generator-row-controls">
          {goToRealTime && (
            <AntTooltip title="Go to real time">
              <button
                type="button"
                className="klvr-icon-button"
                aria-label="Go to real time"
                onClick={() => goToRealTime(row.key)}
              >
                <DashboardOutlined />
              </button>
            </AntTooltip>
          )}
          <Controls {...props} />
        </span>
      )}
    </div>
  );
});
