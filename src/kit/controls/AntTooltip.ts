import { Tooltip, type TooltipProps } from "antd";
import { kitControl } from "./kit-control";

export const AntTooltip = kitControl(
  Tooltip,
  ({ visible, overlayClassName, overlayStyle, ...rest }: TooltipProps & { visible?: boolean }) => ({
    open: visible,
    classNames: { root: overlayClassName },
    styles: { root: overlayStyle },
    ...rest,
  }),
);
