import { Component, lazy, Suspense } from "react";
import { CustomerSpecificIds } from "@/data/access";
import { onSignInRefused } from "@/data/socket/refusals";
import { signOut } from "./header/sign-out";
import { Loader } from "./Loader";
import { MessageBox } from "./MessageBox";
import { forgetSignIn } from "./sign-in/finish";
import { WelcomePage } from "./WelcomePage";
import type { LayoutProps } from "./layout-props";

const LoginPage = lazy(() => import("./sign-in/LoginPage"));
// The control kit comes with the frame, so that the sign-in screen does not wait for it.
const loadFrame = () => import("./frame/SignedInFrame");
const SignedInFrame = lazy(loadFrame);

interface State {
  login_finish: boolean;
  view_welcome: boolean;
}

const isGreeted = (vendor_id?: number) =>
  (CustomerSpecificIds.welcomeVendors as readonly number[]).includes(Number(vendor_id));

/** Decides between the sign-in page, what keeps the user out, the loader, a partner's greeting and the signed-in frame. */
export class AppLayout extends Component<LayoutProps, State> {
  override state: State = { login_finish: false, view_welcome: true };
  private stopListening?: () => void;

  override componentDidMount() {
    this.stopListening = onSignInRefused(this.signInAnew);
  }

  override componentWillUnmount() {
    this.stopListening?.();
  }

  /** The sign-in page renews a sign-in by itself where it can, and asks where it can't. The address stays. */
  private readonly signInAnew = () => {
    this.props.clearAccess();
    this.setState({ login_finish: false });
  };

  setLoginFinish = () => {
    this.props.setStoreLogin();
    this.setState({ login_finish: true });
    // Fetched while the platform says what the user may see; if it fails, drawing the frame tells.
    loadFrame().catch(() => undefined);
  };

  setLogoutState = () => {
    this.props.clearAccess();
    this.setState({ login_finish: false });
    this.props.history.push("/");
  };

  /** Nobody is kept at an account that may not come in, not even when the platform refuses the sign-out. */
  private readonly handleSignOut = async () => {
    if ((await signOut()).kind !== "done") forgetSignIn();
    this.setLogoutState();
  };

  disableWelcomePage = () => this.setState({ view_welcome: false });

  /** Somebody who opened an address of a page, or reloaded it, stays there after signing in. */
  private readonly signInHistory = {
    push: (landingPath: string) => {
      if (this.props.location.pathname === "/") this.props.history.replace(landingPath);
    },
  };

  override render() {
    const { access, store_logout, getUserAccess } = this.props;
    if (!this.state.login_finish || store_logout) {
      return (
        <Suspense fallback={<Loader />}>
          <LoginPage
            history={this.signInHistory}
            setLoginFinish={this.setLoginFinish}
            execute={getUserAccess}
            setUnauthorisedAccess={this.props.setUnauthorisedAccess}
          />
        </Suspense>
      );
    }
    const refusal = access.unauthorised_access_msg || access.error_API_msg;
    if (refusal) {
      const onSignOut = access.unauthorised_access ? this.handleSignOut : undefined;
      return <MessageBox message={refusal} onRetry={getUserAccess} onSignOut={onSignOut} />;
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
