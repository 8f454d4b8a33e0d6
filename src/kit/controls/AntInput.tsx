import type { Ref } from "react";
import { Input, type InputProps, type InputRef } from "antd";
import { classes } from "./classes";

export interface AntInputProps extends InputProps {
  ref?: Ref<InputRef>;
}

export const AntInput = ({ className, ...input }: AntInputProps) => (
  <Input {...input} className={classes("custom-input", className)} />
);
