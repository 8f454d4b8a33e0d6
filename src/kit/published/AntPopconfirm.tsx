import { Popconfirm, type PopconfirmProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { optimizable } from "./optimizable";

/** Asks once more beside the control that was pressed. */
export const AntPopconfirm = optimizable(({ className, rootClassName, ...rest }: PopconfirmProps) => (
  <Popconfirm {...rest} rootClassName={classes("custom-pop", className, rootClassName)} />
));
