import { type ReactNode, useState } from "react";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import { classes } from "@/kit/controls/classes";
import type { CommandLook } from "./CommandControl";

export interface RoundSwitchProps extends CommandLook {
  isOn: boolean;
  isOffline: boolean;
  /** How the machine stands, or why the switch can't be used. */
  label: string;
  /** Shows the label as a tooltip, too. */
  hasTooltip?: boolean;
}

interface Props extends RoundSwitchProps {
  className: string;
  children: ReactNode;
}

/** What the round switches have in common. A disabled one can still be reached, to learn why it is. */
export function RoundSwitch({
  isOn,
  isOffline,
  isBusy,
  isUsable,
  onSwitchChange,
  label,
  hasTooltip,
  className,
  children,
}: Props) {
  const [isExplained, setExplained] = useState(false);
  return (
    <AntTooltip
      placement="topLeft"
      title={hasTooltip ? label : ""}
      open={isExplained}
      onOpenChange={setExplained}
    >
      <button
        type="button"
        role="switch"
        aria-checked={isOn}
        aria-disabled={!isUsable}
        aria-busy={isBusy}
        aria-label={label}
        className={classes("round-switch", className, isOn && "on", isOffline && "not-connected")}
        // A touch that becomes a swipe opens it, too: it would lie over the list until the next tap.
        onPointerCancel={() => setExplained(false)}
        onClick={() => {
          // A finger opens the tooltip, too: it would lie over the dialog.
          if (isUsable) setExplained(false);
          onSwitchChange();
        }}
      >
        {children}
      </button>
    </AntTooltip>
  );
}
