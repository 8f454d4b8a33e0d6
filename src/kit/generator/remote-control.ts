import { type CommandStatus, RunStatus, type ThingCommand } from "@/data/records";

/** What a thing says of its commands. */
export type CommandStatuses = Partial<Record<ThingCommand, CommandStatus>>;

/** What decides how `ControlButton` looks, what it sends and whether it can be used. */
export interface ControlState {
  onCommand?: ThingCommand;
  offCommand?: ThingCommand;
  /** Locks and unlocks instead of starting and stopping. */
  featureLockUnlock?: boolean;
  isRentalDG?: boolean;
  dgStatus?: RunStatus;
  /** "1" is locked. */
  dgLockStatus?: string | number;
  operation_mode?: string;
  /** "completed" when the rental order is closed. */
  rent_status?: string;
  /** Remote control of this kind is enabled for the thing. */
  isControlEnabled?: unknown;
  /** The user holds the right to it. */
  getViewAccess?: unknown;
  /** The word before " Status:". */
  assetType?: string;
  runningText?: string;
  stoppedText?: string;
  offlineText?: string;
}

export const isOn = ({ featureLockUnlock, dgLockStatus, dgStatus }: ControlState) =>
  String(featureLockUnlock ? dgLockStatus : dgStatus) === "1";

export const isOffline = ({ dgStatus }: ControlState) => dgStatus === RunStatus.notConnected;

export const getIntendedCommand = (control: ControlState) =>
  isOn(control) ? control.offCommand : control.onCommand;

const hasAccess = ({ isControlEnabled, getViewAccess }: ControlState) =>
  Boolean(isControlEnabled && getViewAccess);

/** Whether thing and user allow remote control. The platform's word on each command comes on top. */
export function isControllable(control: ControlState): boolean {
  if (!hasAccess(control) || isOffline(control)) return false;
  const { isRentalDG, featureLockUnlock, operation_mode, rent_status } = control;
  return !(isRentalDG && featureLockUnlock) || (operation_mode === "manual" && rent_status !== "completed");
}

const statusLine = ({ assetType = "" }: ControlState, status: string) =>
  `${assetType} Status: ${status}`.trim();

export function runText(control: ControlState): string {
  if (isOffline(control)) return control.offlineText || "Not Connected";
  return isOn(control) ? control.runningText || "Running" : control.stoppedText || "Stopped";
}

/** Tells how the machine is, or why it can't be started and stopped from here. */
export function runTooltip(control: ControlState, isBusy: boolean): string {
  if (isBusy) return "Loading...";
  return hasAccess(control) ? statusLine(control, runText(control)) : "Remote ON/OFF access not available";
}

/** The same for locking and unlocking. */
export function lockTooltip(control: ControlState, isBusy: boolean): string {
  if (isBusy) return "Loading...";
  if (!hasAccess(control)) return "Remote Lock/Unlock access not available";
  if (control.operation_mode === "auto")
    return "DG Operation Mode must be configured as manual for the Lock-Unlock feature to be available";
  if (isOffline(control)) return statusLine(control, "Not Connected");
  if (control.rent_status === "completed") return "The order is closed !";
  return statusLine(control, isOn(control) ? "Locked" : "Unlocked");
}

/** A lock that can be used explains itself; one that can't shows its tooltip. */
export const needsLockTooltip = (control: ControlState) =>
  !hasAccess(control) ||
  isOffline(control) ||
  control.rent_status === "completed" ||
  control.operation_mode === "auto";

const verbs: Record<ThingCommand, string> = {
  dg_start: "start",
  dg_stop: "stop",
  dg_lock: "lock",
  dg_unlock: "unlock",
};

export const passwordQuestion = (command?: ThingCommand) =>
  command && `Please enter your password to ${verbs[command]} the DG.`;
