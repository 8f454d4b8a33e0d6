import { Divider, type DividerProps } from "antd";
import { kitControl } from "./kit-control";

export const AntDivider = kitControl(Divider, ({ type, ...rest }: DividerProps) => ({
  vertical: type === "vertical",
  ...rest,
}));
