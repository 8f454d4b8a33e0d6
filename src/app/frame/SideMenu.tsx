import type { MenuData, MenuEntry, SubmenuEntry } from "@/data/access";
import { AntMenu } from "@/kit/controls/AntMenu";
import { KitIcon } from "@/kit/icons/KitIcon";
import { trackMenu } from "@/data/analytics";
import type { CurrentEntry } from "./current-entry";
import { EntryLink } from "./EntryLink";
import "./side-menu.css";

interface Props {
  sider: MenuData["header_component"]["sider"];
  current?: CurrentEntry;
  collapsed?: boolean;
  onSelect(): void;
}

const link = (name: string, { url, new_tab }: Pick<MenuEntry, "url" | "new_tab">, isCurrent: boolean) => (
  <EntryLink to={url} target={new_tab ? "_blank" : undefined} isCurrent={isCurrent}>
    {name}
  </EntryLink>
);

const itemOf = (entry: MenuEntry, current?: CurrentEntry) => ({
  key: entry.key,
  icon: <KitIcon type={entry.icon_type} />,
  ...(entry.submenu_items
    ? {
        label: entry.page_name,
        onTitleClick: () => trackMenu(entry.key),
        children: entry.submenu_items.map((line: SubmenuEntry) => ({
          key: line.key,
          label: link(line.name, line, line.key === current?.lineKey),
        })),
      }
    : { label: link(entry.page_name, entry, entry.key === current?.key) }),
});

/** All pages of the user, beside the page or in the phone's drawer. */
export function SideMenu({ sider, current, collapsed = false, onSelect }: Props) {
  const logo = collapsed ? sider.collapse_logo : sider.non_collapse_logo;
  const select = ({ key }: { key: string }) => {
    trackMenu(key);
    onSelect();
  };
  return (
    <nav className="side-menu" aria-label="Pages">
      <div className="side-menu-logo">{logo && <img src={logo} alt="" />}</div>
      <AntMenu
        theme="dark"
        mode="inline"
        inlineCollapsed={collapsed}
        inlineIndent={22}
        selectedKeys={current ? [current.lineKey ?? current.key] : []}
        defaultOpenKeys={current?.lineKey && !collapsed ? [current.key] : []}
        items={sider.menu_items.map((entry) => itemOf(entry, current))}
        onClick={select}
      />
    </nav>
  );
}
