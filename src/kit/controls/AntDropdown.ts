import { isValidElement, type ReactNode } from "react";
import { Dropdown, type DropdownProps, type MenuProps } from "antd";
import { AntMenu } from "./AntMenu";
import { kitControl } from "./kit-control";
import { menuItems } from "./menu-items";

interface Given extends DropdownProps {
  /** What drops down: an `AntMenu`, or any other content. */
  overlay?: ReactNode;
  visible?: boolean;
}

function contentOf(overlay: ReactNode): DropdownProps {
  if (!isValidElement<MenuProps>(overlay) || overlay.type !== AntMenu) return { popupRender: () => overlay };
  const { children, ...menu } = overlay.props;
  return { menu: { items: menuItems(children), ...menu } as DropdownProps["menu"] };
}

export const AntDropdown = kitControl(
  Dropdown,
  ({ overlay, visible, overlayClassName, overlayStyle, ...rest }: Given) => ({
    ...(overlay ? contentOf(overlay) : undefined),
    open: visible,
    classNames: { root: overlayClassName },
    styles: { root: overlayStyle },
    ...rest,
  }),
);
