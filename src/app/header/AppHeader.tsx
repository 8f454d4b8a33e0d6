import { Component, lazy, Suspense } from "react";
import MenuFoldOutlined from "@ant-design/icons/MenuFoldOutlined";
import MenuOutlined from "@ant-design/icons/MenuOutlined";
import { type HeaderOptions, type UserPreferences, viewerOf } from "@/data/access";
import type { Id } from "@/data/requests/endpoint";
import { notifyUser } from "@/kit/feedback/notify-user";
import type { LayoutProps } from "../layout-props";
import { heightVariable } from "../frame/height-variable";
import { whenLoaded } from "../frame/when-loaded";
import { AppSwitcher } from "./AppSwitcher";
import { ComplianceBanner } from "./ComplianceBanner";
import { NotificationBell } from "./NotificationBell";
import { signOut } from "./sign-out";
import { UserMenu, type UserMenuEntry } from "./UserMenu";
import "./header.css";

const dialogs = {
  preferences: () => import("./PreferencesModal"),
  profile: () => import("./UserProfileModal"),
};
const PreferencesModal = lazy(dialogs.preferences);
const UserProfileModal = lazy(dialogs.profile);

export interface HeaderHandlers {
  /** The customer that the user signed in at. */
  client_id: Id;
  setLogoutState(): void;
  onPreferences(preferences: UserPreferences): void;
  handleUserNotificationClick(): void;
}

interface Props extends Pick<LayoutProps, "access" | "pageProps" | "setUserName">, HeaderHandlers {
  header: HeaderOptions;
  isMenuOpen: boolean;
  onMenuButton(): void;
}

interface State {
  dialog?: keyof typeof dialogs;
}

const height = heightVariable("--frameTop");

export class AppHeader extends Component<Props, State> {
  override state: State = {};

  private readonly closeDialog = () => this.setState({ dialog: undefined });

  private readonly handleUserMenu = async (entry: UserMenuEntry) => {
    if (entry !== "logout") return whenLoaded(dialogs[entry], () => this.setState({ dialog: entry }));
    if ((await signOut()).kind === "done") this.props.setLogoutState();
    else notifyUser("error", "You could not be signed out. Please try again.", "corner");
  };

  private renderDialog() {
    const { access, client_id, pageProps, setUserName, onPreferences } = this.props;
    if (this.state.dialog === "preferences") {
      return (
        <PreferencesModal
          t={pageProps.t}
          user_id={access.user_id!}
          client_id={client_id}
          application_id={access.application_id!}
          user_preferences={access.user_preferences ?? {}}
          onSaved={onPreferences}
          closePreferenceModal={this.closeDialog}
        />
      );
    }
    if (this.state.dialog === "profile") {
      return (
        <UserProfileModal
          client_id={client_id}
          onNameSaved={setUserName}
          closeProfileModal={this.closeDialog}
        />
      );
    }
    return null;
  }

  override render() {
    const { access, client_id, pageProps, header, isMenuOpen } = this.props;
    const application_id = Number(access.application_id);
    return (
      <header ref={height} className="app-header">
        <div className="app-header-bar">
          <button
            type="button"
            className="app-header-button"
            aria-label="Menu"
            aria-expanded={isMenuOpen}
            onClick={this.props.onMenuButton}
          >
            {isMenuOpen ? <MenuFoldOutlined /> : <MenuOutlined />}
          </button>
          {header.logo && <img className="app-header-logo" src={header.logo} alt="" />}
          <span className="app-header-company">{header.company_name}</span>
          {header.vendor_logo && <img className="app-header-logo vendor" src={header.vendor_logo} alt="" />}
          <AppSwitcher
            customer={access.customer}
            client_id={client_id}
            application_id={application_id}
            user_id={access.user_id}
          />
          <NotificationBell
            counts={viewerOf({ application_id }).side === "customer"}
            client_id={client_id}
            application_id={application_id}
            onClick={this.props.handleUserNotificationClick}
          />
          {header.change_pass_link && header.logout && (
            <UserMenu
              t={pageProps.t}
              name={access.user_name ?? ""}
              change_pass_link={header.change_pass_link}
              preference={header.preference}
              onSelect={this.handleUserMenu}
            />
          )}
        </div>
        {pageProps.bannerToBeShown && <ComplianceBanner />}
        <Suspense>{this.renderDialog()}</Suspense>
      </header>
    );
  }
}
