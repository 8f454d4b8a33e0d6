import type { ReactNode } from "react";
import type { triggerThingCommand } from "@/data/socket";
import { CommandControl, type CommandLook } from "./CommandControl";
import { IndicatorSwitch } from "./IndicatorSwitch";
import { LockButton } from "./LockButton";
import { LockIconSwitch } from "./LockIconSwitch";
import {
  type CommandStatuses,
  type ControlState,
  getIntendedCommand,
  isControllable,
  isOffline,
  isOn,
  lockTooltip,
  needsLockTooltip,
  runText,
  runTooltip,
} from "./remote-control";
import { type CommandTarget, sendCommand } from "./send-command";

export interface ControlButtonProps extends ControlState, CommandTarget {
  /** Sends a command: `triggerThingCommand`. */
  triggerCommand?: typeof triggerThingCommand;
  thingCommandStatus?: CommandStatuses;
  modalTitle?: ReactNode;
  subTitle?: ReactNode;
  /** Start/stop: the status as a tooltip, and beside the switch. */
  enableTooltip?: boolean;
  enableSideText?: boolean;
  /** Lock/unlock: an icon instead of a labelled button, which may have a caption. */
  isOnlyLock?: boolean;
  enableBottomText?: boolean;
}

function RunControl({ control, look }: { control: ControlButtonProps; look: CommandLook }) {
  const state = isOffline(control) ? "not-connected" : isOn(control) ? "running" : "stopped";
  return (
    <>
      {control.enableSideText && (
        <span className={look.isBusy ? "control-status" : `control-status ${state}`}>
          {look.isBusy ? "Loading..." : runText(control)}
        </span>
      )}
      <IndicatorSwitch
        {...look}
        isOn={isOn(control)}
        isOffline={isOffline(control)}
        label={runTooltip(control, look.isBusy)}
        hasTooltip={control.enableTooltip}
      />
    </>
  );
}

function LockControl({ control, look }: { control: ControlButtonProps; look: CommandLook }) {
  const lock = {
    ...look,
    isOn: isOn(control),
    isOffline: isOffline(control),
    label: lockTooltip(control, look.isBusy),
    hasTooltip: needsLockTooltip(control),
  };
  if (control.isOnlyLock) return <LockIconSwitch {...lock} />;
  return <LockButton {...lock} enableBottomText={control.enableBottomText} />;
}

/** Starts and stops a generator, or locks and unlocks it, as far as thing, order, user and platform allow. */
export const ControlButton = (control: ControlButtonProps) => (
  <CommandControl
    // A dialog that was opened for one machine is never answered for another.
    key={control.thing_id}
    command={getIntendedCommand(control)}
    thingCommandStatus={control.thingCommandStatus}
    isEnabled={isControllable(control)}
    thing_name={control.thing_name}
    modalTitle={control.modalTitle}
    subTitle={control.subTitle}
    executeCommand={(command, password, answered) =>
      sendCommand(control.triggerCommand, control, command, password, answered)
    }
  >
    {(look) =>
      control.featureLockUnlock ? (
        <LockControl control={control} look={look} />
      ) : (
        <RunControl control={control} look={look} />
      )
    }
  </CommandControl>
);
