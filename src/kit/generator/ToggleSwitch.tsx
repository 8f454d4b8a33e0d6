import type { ReactNode } from "react";
import { RunStatus } from "@/data/records";
import { AntSwitch } from "@/kit/controls/AntSwitch";
import { classes } from "@/kit/controls/classes";
import type { CommandLook } from "./CommandControl";

export interface ToggleLabels {
  checkedChildren?: ReactNode;
  unCheckedChildren?: ReactNode;
}

interface Props extends CommandLook, ToggleLabels {
  dgStatus?: RunStatus;
  className?: string;
}

/** The plain start/stop switch. While a command runs it stands where the command leads. */
export function ToggleSwitch({
  dgStatus,
  isBusy,
  isUsable,
  onSwitchChange,
  className,
  checkedChildren,
  unCheckedChildren,
}: Props) {
  const isOn = (dgStatus === RunStatus.running) !== isBusy;
  const look = dgStatus === RunStatus.notConnected ? "offline" : isOn ? "on-switch" : "off-switch";
  return (
    <AntSwitch
      className={classes("on-off-switch", look, className)}
      aria-label="Start and stop the DG"
      checked={isOn}
      loading={isBusy}
      disabled={!isUsable}
      checkedChildren={checkedChildren}
      unCheckedChildren={unCheckedChildren}
      onChange={onSwitchChange}
    />
  );
}

/** What this switch is for, as the machine stands. */
export const toggleCommand = (dgStatus?: RunStatus) =>
  dgStatus === RunStatus.running ? "dg_stop" : "dg_start";
