import { Alert, type AlertProps } from "antd";
import { kitControl } from "./kit-control";

export const AntAlert = kitControl(Alert, ({ message, ...rest }: AlertProps) => ({
  title: message,
  ...rest,
}));
