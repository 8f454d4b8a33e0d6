import { Component, lazy, Suspense } from "react";
import { CustomerSpecificIds, type PageProps, type UserPreferences } from "@/data/access";
import type { AccessState } from "./access/state";
import { Loader } from "./Loader";
import type { PageRoute } from "./routes";
import { WelcomePage } from "./WelcomePage";
import type { RouterProps } from "./withRouter";

const LoginPage = lazy(() => import("./sign-in/LoginPage"));
// The control kit comes with the frame, so that the sign-in screen does not wait for it.
const SignedInFrame = lazy(() => import("./frame/SignedInFrame"));

export interface LayoutProps extends RouterProps {
  access: AccessState;
  routes: PageRoute[];
  pageProps: Omit<PageProps, "location" | "history" | "match">;
  isRentalStore: boolean;
  store_logout: boolean;
  setStoreLogin(): void;
  setUnauthorisedAccess(message: string): void;
  getUserAccess(): unknown;
  clearAccess(): void;
  setUserName(name: string): void;
  changePreferences(changes: UserPreferences): void;
}

interface State {
  login_finish: boolean;
  view_welcome: boolean;
}

const isGreeted = (vendor_id?: number) =>
  (CustomerSpecificIds.welcomeVendors as readonly number[]).includes(Number(vendor_id));

/** Decides between the sign-in page, the loader, a partner's greeting and the signed-in frame. */
export class AppLayout extends Component<LayoutProps, State> {
  override state: State = { login_finish: false, view_welcome: true };

  setLoginFinish = () => {
    this.props.setStoreLogin();
    this.setState({ login_finish: true });
  };

  setLogoutState = () => {
    this.props.clearAccess();
    this.setState({ login_finish: false });
    this.props.history.push("/");
  };

  disableWelcomePage = () => this.setState({ view_welcome: false });

  /** Somebody who opened an address of a page, or reloaded it, stays there after signing in. */
  private readonly signInHistory = {
    push: (landingPath: string) => {
      if (this.props.location.pathname === "/") this.props.history.replace(landingPath);
    },
  };

  override render() {
    const { access, store_logout } = this.props;
    if (!this.state.login_finish || store_logout) {
      return (
        <Suspense fallback={<Loader />}>
          <LoginPage
            history={this.signInHistory}
            setLoginFinish={this.setLoginFinish}
            execute={this.props.getUserAccess}
            setUnauthorisedAccess={this.props.setUnauthorisedAccess}
          />
        </Suspense>
      );
    }
    if (!access.enabled_features || !access.head_side_object_data) return <Loader />;
    if (this.state.view_welcome && isGreeted(access.vendor_id)) {
      return <WelcomePage vendor_id={access.vendor_id} disableWelcomePage={this.disableWelcomePage} />;
    }
    return (
      <Suspense fallback={<Loader />}>
        <SignedInFrame {...this.props} setLogoutState={this.setLogoutState} />
      </Suspense>
    );
  }
}
