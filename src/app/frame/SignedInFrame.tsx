import { Component } from "react";
import type { UserPreferences } from "@/data/access";
import { forgetAhead } from "@/data/requests/ahead";
import { getStorageItem } from "@/data/storage";
import { ThemeProvider } from "@/kit/theme/ThemeProvider";
import type { LayoutProps } from "../layout-props";
import {
  loadNotificationDrawer,
  UserNotificationDrawerLoader,
} from "../notifications/UserNotificationDrawerLoader";
import { beginPage } from "../LoadedPage";
import { matchRoute } from "../routes";
import { AppMenuFrame } from "./AppMenuFrame";
import { CurrentPage } from "./CurrentPage";
import { whenLoaded } from "./when-loaded";

interface Props extends LayoutProps {
  setLogoutState(): void;
}

interface State {
  user_notification_drawer_status: boolean;
  /** Counts up when the page has to begin anew. */
  pageRun: number;
}

export default class SignedInFrame extends Component<Props, State> {
  override state: State = { user_notification_drawer_status: false, pageRun: 0 };
  /** Read once: another window of the browser may sign somebody else in. */
  private readonly client_id = getStorageItem("Client-Id") ?? this.props.access.client_id;

  constructor(props: Props) {
    super(props);
    // The page takes longest, so it begins before header and menus are drawn.
    const first = matchRoute(props.routes, props.location.pathname);
    if (first) beginPage(first.route.key, props.pageProps);
  }

  override componentWillUnmount() {
    // Whoever signs in next may see other things.
    forgetAhead();
  }

  private readonly handleUserNotificationClick = () =>
    whenLoaded(loadNotificationDrawer, () => this.setState({ user_notification_drawer_status: true }));

  private readonly handleUserNotificationDrawerClose = () =>
    this.setState({ user_notification_drawer_status: false });

  /** Pages read the preferences when they begin. */
  private readonly handlePreferences = (changes: UserPreferences) => {
    this.props.changePreferences(changes);
    this.setState(({ pageRun }) => ({ pageRun: pageRun + 1 }));
  };

  override render() {
    const { access, routes } = this.props;
    const { client_id } = this;
    return (
      <ThemeProvider>
        <AppMenuFrame
          {...this.props}
          client_id={client_id}
          onPreferences={this.handlePreferences}
          handleUserNotificationClick={this.handleUserNotificationClick}
          handleUserNotificationDrawerClose={this.handleUserNotificationDrawerClose}
        >
          <CurrentPage key={this.state.pageRun} {...this.props} />
        </AppMenuFrame>
        {this.state.user_notification_drawer_status && (
          <UserNotificationDrawerLoader
            client_id={client_id}
            access={access}
            routes={routes}
            handleUserNotificationAppDrawerClose={this.handleUserNotificationDrawerClose}
          />
        )}
      </ThemeProvider>
    );
  }
}
