import { Popconfirm, type PopconfirmProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { optimizable } from "./optimizable";

/** Asks once more beside the control that was pressed. */
export const AntPopconfirm = optimizable(({ className, ...rest }: PopconfirmProps) => (
  <Popconfirm {...rest} className={classes("custom-pop", className)} />
));
