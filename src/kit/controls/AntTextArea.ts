import { Input } from "antd";
import type { TextAreaProps } from "antd/es/input";
import { classes } from "./classes";
import { kitControl } from "./kit-control";

export const AntTextArea = kitControl(Input.TextArea, ({ className, ...rest }: TextAreaProps) => ({
  ...rest,
  className: classes("custom-textarea", className),
}));
