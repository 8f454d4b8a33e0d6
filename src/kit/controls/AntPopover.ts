import { Popover, type PopoverProps } from "antd";
import { foldedByBack } from "./folded-by-back";
import { kitControl } from "./kit-control";

export const AntPopover = kitControl(
  foldedByBack(Popover),
  ({ visible, overlayClassName, overlayStyle, ...rest }: PopoverProps & { visible?: boolean }) => ({
    open: visible,
    classNames: { root: overlayClassName },
    styles: { root: overlayStyle },
    ...rest,
  }),
);
