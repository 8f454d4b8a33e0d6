import { Component, type ReactNode } from "react";
import { Layout, Menu, type MenuProps, type SiderProps } from "antd";
import { Link } from "react-router";
import { isTabletOrDesk } from "@/data/screen";
import { KitIcon } from "@/kit/icons/KitIcon";
import { checkComponentUpdate } from "./check-component-update";
import type { KitProps } from "./optimizable";

export interface SiderEntry {
  key: string;
  page_name: string;
  icon_type?: string;
  url?: string;
  menu_value?: string | number;
  submenu_items?: { key: string; name: string; url: string }[];
}

interface Props extends KitProps, SiderProps {
  SiderOptions?: { collapsible?: boolean; menu_items?: SiderEntry[] };
  location_path?: string;
  custom_menu?: boolean;
  param_value?: string | number;
  onMenuClick?: (value: string | number) => void;
  collapseState?: (collapsed: boolean) => void;
  is_collapsed?: boolean;
  /** The bare side bar around the page's own children. */
  default_type?: boolean;
}

interface State {
  collapsed: boolean;
}

/** A side bar with a dark, collapsible menu. */
export class AntSider extends Component<Props, State> {
  override state: State = { collapsed: this.props.is_collapsed ?? false };
  private readonly optimized = this.props.optimizeWithShouldComponentUpdate;

  override shouldComponentUpdate(nextProps: Props, nextState: State) {
    return checkComponentUpdate(this.optimized, this.props, this.state, nextProps, nextState);
  }

  onCollapse = (collapsed: boolean) => {
    this.setState({ collapsed }, () => {
      this.props.collapseState?.(collapsed);
      // Charts, maps and tables measure their new width once the side bar has moved.
      setTimeout(() => window.dispatchEvent(new Event("resize")), 500);
    });
  };

  private isChosen({ menu_value }: SiderEntry) {
    const { custom_menu, param_value } = this.props;
    if (!custom_menu || menu_value === undefined || param_value === undefined) return false;
    return Number.parseInt(String(menu_value), 10) === Number.parseInt(String(param_value), 10);
  }

  private label(entry: SiderEntry): ReactNode {
    const { page_name, url, menu_value } = entry;
    const { onMenuClick } = this.props;
    if (url) return <Link to={url}>{page_name}</Link>;
    return onMenuClick && menu_value !== undefined ? page_name : null;
  }

  private menuItems(): MenuProps["items"] {
    const { SiderOptions, location_path = "", onMenuClick } = this.props;
    return SiderOptions?.menu_items?.map((entry) => {
      const { key, page_name, icon_type, url, menu_value, submenu_items } = entry;
      const icon = icon_type && <KitIcon type={icon_type} />;
      if (submenu_items?.length) {
        return {
          key,
          icon,
          label: page_name,
          className: location_path.includes(key) ? "ant-menu-submenu-selected" : undefined,
          children: submenu_items.map((page) => ({
            key: page.key,
            label: <Link to={page.url}>{page.name}</Link>,
            className: location_path.includes(page.key) ? "ant-menu-item-selected" : undefined,
          })),
        };
      }
      return {
        key,
        icon: url ? icon : undefined,
        label: this.label(entry),
        className: this.isChosen(entry) ? "ant-menu-item-selected" : undefined,
        onClick: () => {
          if (!url && menu_value !== undefined) onMenuClick?.(menu_value);
        },
      };
    });
  }

  override render() {
    const {
      SiderOptions,
      location_path,
      custom_menu: _custom,
      param_value: _param,
      onMenuClick: _click,
      collapseState: _state,
      is_collapsed: _initial,
      default_type,
      optimizeWithShouldComponentUpdate: _optimized,
      ...sider
    } = this.props;
    if (default_type) return <Layout.Sider {...sider} />;
    const section = location_path?.split("/")[2];
    return (
      <Layout>
        <Layout.Sider
          className="sider-menu"
          collapsible={SiderOptions?.collapsible}
          collapsed={isTabletOrDesk() && this.state.collapsed}
          onCollapse={this.onCollapse}
        >
          <Menu
            theme="dark"
            mode="inline"
            defaultSelectedKeys={section ? [section] : []}
            defaultOpenKeys={section ? [section] : []}
            items={this.menuItems()}
          />
        </Layout.Sider>
      </Layout>
    );
  }
}
