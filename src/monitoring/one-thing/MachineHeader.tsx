import { Fragment } from "react";
import ClockCircleOutlined from "@ant-design/icons/ClockCircleOutlined";
import MenuUnfoldOutlined from "@ant-design/icons/MenuUnfoldOutlined";
import { RunStatus } from "@/data/records";
import { hasRemoteControl, hasRemoteLock, type MakeNames } from "@/data/things";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { DgControlSwitch } from "@/kit/generator/DgControlSwitch";
import type { SubViewProps } from "../pieces/sub-view-props";
import { LockSwitch, RunSwitch, useFullName } from "../pieces/switches/machine-switches";
import { headerdataFunction, type MachineHeaderRecord } from "./header-record";
import { runWords, type HeaderOptions, type StatusWords } from "./options";
import "./machine-header.css";

interface Props extends Pick<SubViewProps, "page" | "thing" | "row" | "status" | "socket"> {
  options: HeaderOptions;
  makes: MakeNames;
  showDrawer(): void;
}

function StatusBox({ status, words }: { status: string; words: StatusWords }) {
  if (status === RunStatus.running) return <span className="machine-status online">{words.onText}</span>;
  if (status === RunStatus.notConnected) {
    return <span className="machine-status offline">{words.offlineText}</span>;
  }
  return <span className="machine-status switch-off">{words.offText}</span>;
}

function Controls({ record, ...props }: Props & { record: MachineHeaderRecord }) {
  const { page, thing, row, status, socket, options } = props;
  const isControlEnabled = hasRemoteControl(thing);
  const machine = {
    thing_id: thing.id,
    thing_name: thing.name,
    client_id: page.client_id,
    application_id: page.application_id,
    socket,
    dgStatus: status as RunStatus,
    thingCommandStatus: thing.commands,
  };
  const fullName = useFullName(machine);
  return (
    <div className="machine-header-controls">
      {record.hasLock && (
        <span className="machine-header-lock">
          <LockSwitch
            {...machine}
            getRemoteLockAccess
            dg_lock_status={String(row.data["dg_lock_status"] ?? "0")}
            operation_mode={thing.thing_details?.operation_mode}
            isLockControlEnabled={hasRemoteLock(thing)}
          />
        </span>
      )}
      {options.statusLabel}
      {record.hasStatusBox && <StatusBox status={status} words={options.words ?? runWords} />}
      {record.runSwitch === "round" && (
        <RunSwitch
          {...machine}
          isControlEnabled={isControlEnabled}
          getRemoteAccess={page.getRemoteAccess()}
          enableSideText={!record.hasStatusBox}
        />
      )}
      {record.runSwitch === "plain" && (
        <DgControlSwitch
          {...machine}
          thing_name={fullName}
          isControlEnabled={isControlEnabled}
          checkedChildren="ON"
          unCheckedChildren="OFF"
        />
      )}
    </div>
  );
}

/** Which machine this is, how it is, and its remote control. */
export function MachineHeader(props: Props) {
  const { page, options, thing, row, makes, showDrawer } = props;
  const record = headerdataFunction(page, options, thing, row, makes);
  return (
    <header className="machine-header klvr-card">
      <button
        type="button"
        className="klvr-icon-button"
        title="Other things"
        aria-label="Other things"
        onClick={showDrawer}
      >
        <MenuUnfoldOutlined />
      </button>
      <div className="machine-header-name">
        <h1>{thing.name}</h1>
        <AntTooltip title="Last data received date">
          <span className="machine-header-date">
            <ClockCircleOutlined aria-hidden /> {record.date}
          </span>
        </AntTooltip>
      </div>
      <div className="machine-header-lines">
        {record.lines.map(({ key, label, value }) => (
          <Fragment key={key}>
            {key === "kva" && <br />}
            <span>
              {label}
              <b>{value}</b>
            </span>
          </Fragment>
        ))}
      </div>
      {record.mode && <span className="machine-header-mode">{record.mode}</span>}
      <Controls {...props} record={record} />
    </header>
  );
}
