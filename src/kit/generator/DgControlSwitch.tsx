import type { RunStatus } from "@/data/records";
import { triggerThingCommand } from "@/data/socket";
import { classNameDefaults } from "@/kit/defaults/records";
import { CommandControl } from "./CommandControl";
import type { CommandStatuses } from "./remote-control";
import { type CommandTarget, sendCommand } from "./send-command";
import { toggleCommand, type ToggleLabels, ToggleSwitch } from "./ToggleSwitch";

export interface DgControlSwitchProps extends CommandTarget, ToggleLabels {
  dgStatus?: RunStatus;
  thingCommandStatus?: CommandStatuses;
  isControlEnabled?: unknown;
  className?: string;
}

/** The plain switch that starts and stops a generator. Whether the user may see it is the page's business. */
export const DgControlSwitch = ({
  dgStatus,
  thingCommandStatus,
  isControlEnabled,
  className = classNameDefaults.class_name,
  checkedChildren,
  unCheckedChildren,
  ...target
}: DgControlSwitchProps) => (
  <CommandControl
    key={target.thing_id}
    command={toggleCommand(dgStatus)}
    thingCommandStatus={thingCommandStatus}
    isEnabled={Boolean(isControlEnabled)}
    thing_name={target.thing_name}
    executeCommand={(command, password, answered) =>
      sendCommand(triggerThingCommand, target, command, password, answered)
    }
  >
    {(look) => <ToggleSwitch {...look} {...{ dgStatus, className, checkedChildren, unCheckedChildren }} />}
  </CommandControl>
);
