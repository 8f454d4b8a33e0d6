import { isValidElement, type ReactNode } from "react";
// oxlint-disable-next-line eslint/no-restricted-imports -- here Back closes it
import { Dropdown, type DropdownProps, type MenuProps } from "antd";
import { AntMenu } from "./AntMenu";
import { foldedByBack } from "./folded-by-back";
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

/** The menu goes with the choice; what that opens gives the focus back to the menu's button. */
const leavingMenu = (menu: MenuProps): MenuProps => ({
  ...menu,
  onClick: (choice) => {
    const { type, target } = choice.domEvent;
    // The Enter that chose would press the button, too.
    if (type === "keydown") choice.domEvent.preventDefault();
    // In an entry that leads somewhere the link has the focus: its press comes back here as a click.
    if (type === "keydown" && target instanceof HTMLAnchorElement) return target.click();
    document.querySelector<HTMLElement>(".ant-dropdown-open")?.focus({ preventScroll: true });
    menu.onClick?.(choice);
  },
});

export const AntDropdown = kitControl(
  foldedByBack(Dropdown),
  ({ overlay, visible, overlayClassName, overlayStyle, ...rest }: Given) => {
    const { menu, ...content } = { ...(overlay ? contentOf(overlay) : undefined), ...rest };
    return {
      open: visible,
      classNames: { root: overlayClassName },
      styles: { root: overlayStyle },
      ...content,
      menu: menu && leavingMenu(menu),
    };
  },
);
