import { Drawer, type DrawerProps } from "antd";
import { kitControl } from "./kit-control";
import { WhileOpen } from "./WhileOpen";

export interface AntDrawerProps extends DrawerProps {
  visible?: boolean;
  /** "full" or "rounded". */
  styleType?: string;
  isCollapsed?: boolean;
  afterVisibleChange?: (visible: boolean) => void;
}

const ClosedByBack = (props: DrawerProps) => (
  <>
    {props.open && <WhileOpen onClose={props.onClose} />}
    <Drawer {...props} />
  </>
);

export const AntDrawer = kitControl(
  ClosedByBack,
  ({
    visible,
    styleType,
    isCollapsed,
    afterVisibleChange,
    style,
    maskStyle,
    drawerStyle,
    maskClosable,
    destroyOnClose,
    width,
    height,
    closable = true,
    ...rest
  }: AntDrawerProps) => ({
    open: visible,
    afterOpenChange: afterVisibleChange,
    className: `${styleType === "full" ? "full-width " : ""}${isCollapsed ? "collapsed-side" : ""}${
      styleType === "rounded" ? " rounded" : ""
    }`,
    // A cross stands at the end, as in dialogs; an arrow back stays before the title.
    closable: closable === true && !rest.closeIcon ? { placement: "end" as const } : closable,
    destroyOnHidden: destroyOnClose,
    mask: { closable: maskClosable },
    // Pages place the whole drawer with `style`: over the page, or inside one of its parts.
    rootStyle: style,
    styles: { mask: maskStyle, section: drawerStyle },
    size: rest.placement === "top" || rest.placement === "bottom" ? height : width,
    ...rest,
  }),
);
