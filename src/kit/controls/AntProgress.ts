import { Progress, type ProgressProps } from "antd";
import { kitControl } from "./kit-control";

export const AntProgress = kitControl(Progress, ({ width, ...rest }: ProgressProps) => ({
  size: width,
  ...rest,
}));
