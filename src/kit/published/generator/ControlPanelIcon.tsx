import type { RunStatus, ThingCommand } from "@/data/records";
import { CommandControl } from "@/kit/generator/CommandControl";
import type { CommandStatuses } from "@/kit/generator/remote-control";
import { toggleCommand, type ToggleLabels, ToggleSwitch } from "@/kit/generator/ToggleSwitch";

export interface ControlPanelIconProps extends ToggleLabels {
  dgStatus?: RunStatus;
  thingCommandStatus?: CommandStatuses;
  /** Gets the confirmed command; sending it is the holder's business. */
  executeCommand?: (command: ThingCommand, password: string) => void;
}

/** The start/stop switch of holders that send commands themselves. */
export const ControlPanelIcon = ({
  dgStatus,
  thingCommandStatus,
  executeCommand,
  ...labels
}: ControlPanelIconProps) => (
  <CommandControl
    command={toggleCommand(dgStatus)}
    thingCommandStatus={thingCommandStatus}
    isEnabled
    executeCommand={(command, password, answered) => {
      executeCommand?.(command, password);
      answered();
    }}
  >
    {(look) => <ToggleSwitch {...look} {...labels} dgStatus={dgStatus} />}
  </CommandControl>
);
