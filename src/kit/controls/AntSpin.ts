import { Spin, type SpinProps } from "antd";
import { kitControl } from "./kit-control";

export const AntSpin = kitControl(Spin, ({ tip, ...rest }: SpinProps) => ({ description: tip, ...rest }));
