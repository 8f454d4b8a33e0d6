import LoadingOutlined from "@ant-design/icons/LoadingOutlined";
import PoweroffOutlined from "@ant-design/icons/PoweroffOutlined";
import { RoundSwitch, type RoundSwitchProps } from "./RoundSwitch";

/** Starts and stops: a disc in the colour of the run state, with a ring that turns while it is busy. */
export const IndicatorSwitch = (props: RoundSwitchProps) => (
  <RoundSwitch {...props} className="indicator-switch">
    {props.isBusy ? <LoadingOutlined /> : <PoweroffOutlined className="indicator-ring" />}
  </RoundSwitch>
);
