import { Input } from "antd";
import type { PasswordProps } from "antd/es/input";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

export const AntInputPassword = kitControl(Input.Password, ({ className, ...rest }: PasswordProps) => ({
  ...rest,
  className: classes("custom-password", className),
}));
