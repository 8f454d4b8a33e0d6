import { Progress, type ProgressProps } from "antd";
import { kitControl } from "./kitControl";

export const AntProgress = kitControl(Progress, ({ width, ...rest }: ProgressProps) => ({
  size: width,
  ...rest,
}));
