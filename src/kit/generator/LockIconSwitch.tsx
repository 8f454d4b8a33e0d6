import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import LockFilled from "@ant-design/icons/LockFilled";
import UnlockOutlined from "@ant-design/icons/UnlockOutlined";
import { RoundSwitch, type RoundSwitchProps } from "./RoundSwitch";

/** Locks and unlocks. */
export const LockIconSwitch = (props: RoundSwitchProps) => (
  <RoundSwitch {...props} className="lock-switch">
    {props.isBusy ? <LoadingOutlined /> : props.isOn ? <LockFilled /> : <UnlockOutlined />}
  </RoundSwitch>
);
