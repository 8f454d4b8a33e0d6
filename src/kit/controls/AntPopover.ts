import { Popover, type PopoverProps } from "antd";
import { kitControl } from "./kit-control";

export const AntPopover = kitControl(
  Popover,
  ({ visible, overlayClassName, overlayStyle, ...rest }: PopoverProps & { visible?: boolean }) => ({
    open: visible,
    classNames: { root: overlayClassName },
    styles: { root: overlayStyle },
    ...rest,
  }),
);
