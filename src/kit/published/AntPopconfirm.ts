import { Popconfirm, type PopconfirmProps } from "antd";
import { classes } from "@/kit/controls/classes";
import { kitControl } from "@/kit/controls/kit-control";

/** Asks once more beside the control that was pressed. */
export const AntPopconfirm = kitControl(Popconfirm, ({ className, ...rest }: PopconfirmProps) => ({
  ...rest,
  className: classes("custom-pop", className),
}));
