import { useState } from "react";
import type { RunStatus, ThingCommand } from "@/data/records";
import type { triggerThingCommand } from "@/data/socket";
import { ControlButton, type ControlButtonProps } from "@/kit/generator/ControlButton";
import { DgControlSwitch } from "@/kit/generator/DgControlSwitch";
import type { CommandStatuses } from "@/kit/generator/remote-control";
import { Piece, Pieces } from "../Piece";

const allowed: CommandStatuses = {
  dg_start: { status: "allowed" },
  dg_stop: { status: "allowed" },
  dg_lock: { status: "allowed" },
  dg_unlock: { status: "allowed" },
};
const disallowed: CommandStatuses = { dg_start: { status: "disallowed" }, dg_stop: { status: "disallowed" } };
const target = { thing_id: 1, client_id: 1, application_id: 16 };
const machine = {
  ...target,
  onCommand: "dg_start",
  offCommand: "dg_stop",
  thingCommandStatus: allowed,
  isControlEnabled: true,
  getViewAccess: true,
  enableTooltip: true,
  enableSideText: true,
  assetType: "DG",
} satisfies ControlButtonProps;
const lock = {
  ...machine,
  onCommand: "dg_lock",
  offCommand: "dg_unlock",
  featureLockUnlock: true,
  isRentalDG: true,
  operation_mode: "manual",
} satisfies ControlButtonProps;

/** A machine that takes a second to answer and three to obey. The password is "demo". */
function useMachine() {
  const [dgStatus, setStatus] = useState<RunStatus>("0");
  const [dgLockStatus, setLock] = useState("0");
  const [running, setRunning] = useState<ThingCommand>();
  const triggerCommand: typeof triggerThingCommand = (_socket, command, password, _1, _2, _3, answered) => {
    setTimeout(() => {
      if (password !== "demo") return answered({ status: "failure", message: "The password is not right." });
      answered({ status: "success", message: `${command} sent` });
      setRunning(command);
      setTimeout(() => {
        setRunning(undefined);
        if (command === "dg_start" || command === "dg_stop") setStatus(command === "dg_start" ? "1" : "0");
        else setLock(command === "dg_lock" ? "1" : "0");
      }, 3000);
    }, 1000);
  };
  const thingCommandStatus = running ? { [running]: { status: "in_process" } } : allowed;
  return { dgStatus, dgLockStatus, thingCommandStatus, triggerCommand } as const;
}

function Obeying() {
  const state = useMachine();
  return (
    <div style={{ display: "flex", gap: 16 }}>
      <ControlButton
        {...machine}
        {...state}
        modalTitle={state.dgStatus === "1" ? "DG Switch Off" : "DG Switch On"}
      />
      <ControlButton {...lock} {...state} isOnlyLock />
    </div>
  );
}

const row = { display: "flex", flexWrap: "wrap", gap: 16, marginBottom: 12 } as const;

export default function Generator() {
  return (
    <Pieces>
      <Piece name="ControlButton: a machine that obeys (password demo)">
        <Obeying />
      </Piece>
      <Piece name="ControlButton: running, stopped, not connected, busy">
        <div style={row}>
          <ControlButton {...machine} dgStatus="1" />
          <ControlButton {...machine} dgStatus="0" />
          <ControlButton {...machine} dgStatus="2" />
          <ControlButton
            {...machine}
            dgStatus="0"
            thingCommandStatus={{ dg_start: { status: "in_process" } }}
          />
        </div>
        <div style={row}>
          <ControlButton {...machine} dgStatus="1" getViewAccess={false} />
          <ControlButton {...machine} dgStatus="0" thingCommandStatus={disallowed} />
          <ControlButton {...target} />
        </div>
      </Piece>
      <Piece name="ControlButton: lock">
        <div style={row}>
          <ControlButton {...lock} isOnlyLock dgLockStatus="1" dgStatus="0" />
          <ControlButton {...lock} isOnlyLock dgLockStatus="0" dgStatus="0" />
          <ControlButton {...lock} isOnlyLock operation_mode="auto" />
          <ControlButton {...lock} isOnlyLock dgStatus="2" />
          <ControlButton {...lock} isOnlyLock thingCommandStatus={{ dg_lock: { status: "in_process" } }} />
        </div>
        <div style={row}>
          <ControlButton {...lock} dgLockStatus="1" enableBottomText />
          <ControlButton {...lock} rent_status="completed" />
        </div>
      </Piece>
      <Piece name="DgControlSwitch">
        <div style={row}>
          {(["1", "0", "2"] as const).map((dgStatus) => (
            <DgControlSwitch
              key={dgStatus}
              {...target}
              dgStatus={dgStatus}
              thingCommandStatus={allowed}
              isControlEnabled
              checkedChildren="ON"
              unCheckedChildren="OFF"
            />
          ))}
          <DgControlSwitch {...target} thingCommandStatus={{ dg_start: { status: "in_process" } }} />
        </div>
      </Piece>
    </Pieces>
  );
}
