import { use } from "react";
import { CustomerSpecificIds } from "@/data/access";
import type { CommandStatus, RunStatus, ThingCommand } from "@/data/records";
import { triggerThingCommand, type PlatformSocket } from "@/data/socket";
import { ControlButton } from "@/kit/generator/ControlButton";
import { CustomerOfThing } from "@/kit/generator/CustomerOfThing";
import { DgControlSwitch } from "@/kit/generator/DgControlSwitch";

/** A machine as its switches need to know it, in a list as on a card. */
export interface SwitchedMachine {
  thing_id: number;
  thing_name: string;
  client_id: number;
  application_id: number;
  socket?: PlatformSocket;
  dgStatus: string;
  thingCommandStatus?: Partial<Record<ThingCommand, CommandStatus>>;
}

/** As the question before a command names it, and the answer. */
export function useFullName({ thing_id, thing_name }: Pick<SwitchedMachine, "thing_id" | "thing_name">) {
  const customer = use(CustomerOfThing)(thing_id);
  return customer ? `${thing_name}, ${customer}` : thing_name;
}

interface RunSwitchProps extends SwitchedMachine {
  isControlEnabled: boolean;
  /** The user may start and stop machines. */
  getRemoteAccess?: boolean;
  vendor_id?: number;
  /** The switch says beside itself how the machine is. */
  enableSideText?: boolean;
}

/** One partner's machines have the plain switch. */
export const hasPlainSwitch = (vendor_id?: number) => Number(vendor_id) === CustomerSpecificIds.variantVendor;

/** Starts and stops a machine. */
export function RunSwitch({ getRemoteAccess, vendor_id, dgStatus, ...props }: RunSwitchProps) {
  const machine = { ...props, thing_name: useFullName(props) };
  const status = dgStatus as RunStatus;
  if (hasPlainSwitch(vendor_id)) return <DgControlSwitch {...machine} dgStatus={status} />;
  const isRunning = dgStatus === "1";
  return (
    <ControlButton
      {...machine}
      dgStatus={status}
      onCommand="dg_start"
      offCommand="dg_stop"
      triggerCommand={triggerThingCommand}
      getViewAccess={getRemoteAccess}
      assetType="DG"
      enableTooltip
      modalTitle={isRunning ? "DG Switch Off" : "DG Switch On"}
      subTitle={`Please enter your password to ${isRunning ? "switch off" : "switch on"} the DG.`}
    />
  );
}

interface LockSwitchProps extends SwitchedMachine {
  dg_lock_status: string;
  operation_mode?: string;
  isLockControlEnabled: boolean;
  /** The user may lock and unlock machines. */
  getRemoteLockAccess?: boolean;
  /** Of the order on whose page it stands: a completed one closes the lock. */
  rent_status?: string;
  /** In place of sending the command at once. */
  triggerCommand?: typeof triggerThingCommand;
}

/** Locks a machine, so that nobody starts it at its own panel either. */
export function LockSwitch({
  dg_lock_status,
  isLockControlEnabled,
  getRemoteLockAccess,
  rent_status = "ongoing",
  triggerCommand = triggerThingCommand,
  dgStatus,
  ...machine
}: LockSwitchProps) {
  return (
    <ControlButton
      {...machine}
      thing_name={useFullName(machine)}
      dgStatus={dgStatus as RunStatus}
      dgLockStatus={dg_lock_status}
      onCommand="dg_lock"
      offCommand="dg_unlock"
      featureLockUnlock
      isOnlyLock
      // Only what holds for rental machines asks for the operation mode.
      isRentalDG
      rent_status={rent_status}
      isControlEnabled={isLockControlEnabled}
      getViewAccess={getRemoteLockAccess}
      triggerCommand={triggerCommand}
      assetType="DG"
      modalTitle="Password Authentication"
      subTitle={`Please enter your password to ${dg_lock_status === "1" ? "unlock" : "lock"} the DG.`}
    />
  );
}
