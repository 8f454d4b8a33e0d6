import LockFilled from "@ant-design/icons/LockFilled";
import UnlockOutlined from "@ant-design/icons/UnlockOutlined";
import { AntButton } from "@/kit/controls/AntButton";
import { AntTooltip } from "@/kit/controls/AntTooltip";
import type { RoundSwitchProps } from "./RoundSwitch";

interface Props extends RoundSwitchProps {
  enableBottomText?: boolean;
}

/** Locks and unlocks, as a button that says how the machine stands. */
export const LockButton = ({
  isOn,
  isOffline,
  isBusy,
  isUsable,
  onSwitchChange,
  label,
  hasTooltip,
  enableBottomText,
}: Props) => (
  <span className="lock-button">
    <AntTooltip placement="topLeft" title={hasTooltip ? label : ""}>
      {/* A disabled button hears no pointer; the place around it does. */}
      <span>
        <AntButton
          type="primary"
          className={isOffline ? "not-connected" : ""}
          icon={isOn ? <LockFilled /> : <UnlockOutlined />}
          loading={isBusy}
          disabled={!isUsable}
          onClick={onSwitchChange}
        >
          {isOn ? "DG Locked" : "DG Unlocked"}
        </AntButton>
      </span>
    </AntTooltip>
    {enableBottomText && <span className="control-caption">DG Control status</span>}
  </span>
);
