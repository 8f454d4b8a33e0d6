import { Component, type ReactNode } from "react";
import { DESK_WIDTH } from "@/data/screen";
import { classes } from "@/kit/controls/classes";
import { AntDrawer } from "@/kit/controls/AntDrawer";
import type { LayoutProps } from "../layout-props";
import { AppHeader, type HeaderHandlers } from "../header/AppHeader";
import { CookieBanner } from "../header/CookieBanner";
import { ConnectionNotice } from "./ConnectionNotice";
import { findCurrentEntry, findPhoneEntry, type CurrentEntry } from "./current-entry";
import { heightVariable } from "./height-variable";
import { MobileMenuBar } from "./MobileMenuBar";
import { SideMenu } from "./SideMenu";
import { WhosePlatform } from "./WhosePlatform";
import "./frame.css";

const height = heightVariable("--frameBottom");

interface Props extends LayoutProps, HeaderHandlers {
  /** Whoever goes on to a page has done with the notifications. */
  handleUserNotificationDrawerClose(): void;
  children: ReactNode;
}

interface State {
  isWide: boolean;
  collapsed: boolean;
  isMenuOpen: boolean;
  current?: CurrentEntry;
}

const menusOf = ({ access }: Props) => access.head_side_object_data!.header_component;

/** Header and menus around every page of a signed-in user. */
export class AppMenuFrame extends Component<Props, State> {
  private readonly wide = window.matchMedia(`(min-width: ${DESK_WIDTH}px)`);
  override state: State = { isWide: this.wide.matches, collapsed: true, isMenuOpen: false };
  private resizeTimer?: ReturnType<typeof setTimeout>;

  /** A page outside of all menus leaves the mark where the user came from. */
  static getDerivedStateFromProps(props: Props, { current }: State): Partial<State> {
    const { menu_items } = menusOf(props).sider;
    const found = findCurrentEntry(menu_items, props.location.pathname, props.routes);
    return { current: found ?? current ?? menu_items[0] };
  }

  override componentDidMount() {
    this.wide.addEventListener("change", this.handleWidth);
    // A tablet may have been turned while its first page was being drawn.
    if (this.wide.matches !== this.state.isWide) this.handleWidth();
  }

  override componentWillUnmount() {
    this.wide.removeEventListener("change", this.handleWidth);
    clearTimeout(this.resizeTimer);
  }

  private readonly handleWidth = () => this.setState({ isWide: this.wide.matches, isMenuOpen: false });

  private readonly handleMenuButton = () => {
    if (!this.state.isWide) return this.setState({ isMenuOpen: true });
    this.setState(({ collapsed }) => ({ collapsed: !collapsed }));
    // Charts and maps measure themselves again once the menu has moved.
    clearTimeout(this.resizeTimer);
    this.resizeTimer = setTimeout(() => window.dispatchEvent(new Event("resize")), 500);
  };

  private readonly closeMenu = () => this.setState({ isMenuOpen: false });

  private readonly handleSelect = () => {
    this.closeMenu();
    this.props.handleUserNotificationDrawerClose();
  };

  override render() {
    const { access, isRentalStore, routes, location, pageProps } = this.props;
    const { isWide, isMenuOpen, current } = this.state;
    const { header, sider, mobile_menu } = menusOf(this.props);
    // The store has no header, and so no button that could open a collapsed menu.
    const collapsed = this.state.collapsed && isWide && !isRentalStore;
    const brandClass = access.isPellmora && "light-menu";
    const onPhoneBar = findPhoneEntry(mobile_menu, sider.menu_items, location.pathname, routes);

    return (
      <div className={classes("menu-component", brandClass)}>
        {isWide ? (
          <aside className={classes("side-panel", collapsed && "collapsed")}>
            <SideMenu sider={sider} current={current} collapsed={collapsed} onSelect={this.handleSelect} />
          </aside>
        ) : (
          <AntDrawer
            visible={isMenuOpen}
            placement="left"
            width={280}
            closable={false}
            className={classes("menu-drawer", brandClass)}
            onClose={this.closeMenu}
          >
            <SideMenu sider={sider} current={current} onSelect={this.handleSelect} />
          </AntDrawer>
        )}
        <div className="frame-column">
          {!isRentalStore && (
            <AppHeader
              {...this.props}
              header={header}
              isMenuOpen={isWide ? !collapsed : isMenuOpen}
              onMenuButton={this.handleMenuButton}
            />
          )}
          <main
            className={classes(
              "page-contains",
              pageProps.bannerToBeShown && "page-contains-with-banner",
              collapsed && "collapsed-side",
              isRentalStore && "page-contains-rental-store",
            )}
          >
            {this.props.children}
          </main>
          <footer ref={height} className="frame-foot">
            <div className="frame-notices">
              <ConnectionNotice />
              <WhosePlatform {...access} />
              {!isRentalStore && <CookieBanner />}
            </div>
            {!isWide && (
              <MobileMenuBar
                entries={mobile_menu}
                currentKey={onPhoneBar?.key}
                onSelect={this.handleSelect}
              />
            )}
          </footer>
        </div>
      </div>
    );
  }
}
