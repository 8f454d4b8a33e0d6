import { Component, lazy, Suspense } from "react";
import { flushSync } from "react-dom";
import { CustomerSpecificIds } from "@/data/access";
import { keepSignInBy, type Renewal, tellSignedInAgain } from "@/data/requests/expiry";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { getStorageItem } from "@/data/storage";
import { signOut } from "./header/sign-out";
import { MessageBox } from "./MessageBox";
import { PageLoader } from "./PageLoader";
import { isServed } from "./routes";
import { forgetSignIn, tellUserName } from "./sign-in/finish";
import LoginPage from "./sign-in/LoginPage";
import { onOtherWindows } from "./sign-in/other-windows";
import { renewSignIn } from "./sign-in/requests";
import { SignInAgain } from "./sign-in/SignInAgain";
import { WelcomePage } from "./WelcomePage";
import type { LayoutProps } from "./layout-props";

// The control kit comes with the frame, so that the sign-in screen does not wait for it.
const loadFrame = () => import("./frame/SignedInFrame");
const SignedInFrame = lazy(loadFrame);
/** Ahead of its time; if it fails, drawing the frame tells. */
const fetchFrame = () => void loadFrame().catch(() => undefined);

/** Once the page and its pictures are there, and what they started has been drawn. */
function whenStill(next: () => void) {
  const rest = () => setTimeout(next, 300);
  if (document.readyState === "complete") rest();
  else window.addEventListener("load", rest, { once: true });
}

interface State {
  login_finish: boolean;
  /** The pages stay below: their user may be filling in a form. */
  asksAgain: boolean;
  view_welcome: boolean;
}

const isGreeted = (vendor_id?: number) =>
  (CustomerSpecificIds.welcomeVendors as readonly number[]).includes(Number(vendor_id));

/** Decides between the sign-in page, what keeps the user out, the loader, a partner's greeting and the signed-in frame. */
export class AppLayout extends Component<LayoutProps, State> {
  override state: State = { login_finish: false, asksAgain: false, view_welcome: true };
  private stopKeeping?: () => void;
  private stopFollowing?: () => void;
  /** Whose application this window shows, or showed last. */
  private user = getStorageItem("User-Id");
  private client = getStorageItem("Client-Id");
  private isBack = false;
  /** Where somebody else than the last user begins who doesn't have the page at the address. */
  private landingPath?: string;

  override componentDidMount() {
    this.stopKeeping = keepSignInBy(this);
    this.stopFollowing = onOtherWindows(this.followUser);
    // Nobody is asked when an earlier sign-in is renewed. Else the frame comes while somebody types.
    if (getStorageItem("Refresh-Token")) fetchFrame();
    else whenStill(fetchFrame);
  }

  override componentDidUpdate() {
    const { access, routes, location, history } = this.props;
    if (!this.landingPath || !access.head_side_object_data) return;
    if (!isServed(routes, location.pathname)) history.replace(this.landingPath);
    this.landingPath = undefined;
  }

  override componentWillUnmount() {
    this.stopKeeping?.();
    this.stopFollowing?.();
  }

  /** The sign-in page renews a sign-in by itself where it can, and asks where it can't. The address stays. */
  readonly signInAnew = () => {
    if (!this.isSignedIn) return;
    if (this.isSameUser && !this.props.isRentalStore && this.showsPages) {
      return this.setState({ asksAgain: true });
    }
    this.props.clearAccess();
    this.setState({ login_finish: false, asksAgain: false });
  };

  get showsPages() {
    return !this.renderFront();
  }

  private get isSameUser() {
    return this.user !== undefined && this.user === getStorageItem("User-Id");
  }

  /** Who comes back goes on where the pages stand. For anybody else they begin anew. */
  private readonly finishAgain = () => {
    this.isBack = this.isSameUser && this.client === getStorageItem("Client-Id");
    if (!this.isBack) this.props.clearAccess();
    this.setLoginFinish();
    if (this.isBack) tellSignedInAgain();
  };

  private get isSignedIn() {
    return this.state.login_finish && !this.props.store_logout;
  }

  /** All windows of a browser share one sign-in: who signs out or in does it in each of them. */
  private readonly followUser = () => {
    const user = getStorageItem("User-Id");
    if (!this.isSignedIn || user === this.user) return;
    tellUserName();
    if (user) this.signInAnew();
    // At once: what is forgotten goes one by one, and each time an event comes.
    else flushSync(this.setLogoutState);
  };

  /** The pages stay while the sign-in is renewed behind them: somebody may be filling in a form. */
  readonly renew = async (): Promise<Renewal> => {
    const result = await renewSignIn();
    this.followUser();
    if (result.Status === "Success") return "done";
    return result.message === UNABLE_TO_LOAD ? "failed" : "refused";
  };

  setLoginFinish = () => {
    const user = getStorageItem("User-Id");
    this.landingPath = this.user && this.user !== user ? "/" : undefined;
    this.user = user;
    this.client = getStorageItem("Client-Id");
    this.props.setStoreLogin();
    this.setState({ login_finish: true, asksAgain: false });
    // It may not have come before: whoever is quick, or had no network while typing, gets it beside the access.
    fetchFrame();
  };

  setLogoutState = () => {
    this.props.clearAccess();
    this.setState({ login_finish: false, asksAgain: false });
    this.props.history.push("/");
  };

  /** Nobody is kept at an account that may not come in, not even when the platform refuses the sign-out. */
  private readonly handleSignOut = async () => {
    if ((await signOut()).kind !== "done") forgetSignIn();
    this.setLogoutState();
  };

  private readonly tryAgain = () => void this.props.getUserAccess();

  disableWelcomePage = () => this.setState({ view_welcome: false });

  /** Somebody who opened an address of a page, or reloaded it, stays there after signing in. */
  private readonly signInHistory = {
    push: (landingPath: string) => {
      if (this.props.location.pathname === "/") this.props.history.replace(landingPath);
      else if (this.landingPath) this.landingPath = landingPath;
    },
  };

  /** What stands in place of the pages, if anything does. */
  private renderFront() {
    const { access, store_logout, getUserAccess, setUnauthorisedAccess } = this.props;
    if (!this.state.login_finish || store_logout) {
      return (
        <LoginPage
          history={this.signInHistory}
          setLoginFinish={this.setLoginFinish}
          execute={getUserAccess}
          setUnauthorisedAccess={setUnauthorisedAccess}
        />
      );
    }
    const refusal = access.unauthorised_access_msg || access.error_API_msg;
    if (refusal) {
      return <MessageBox message={refusal} onRetry={this.tryAgain} onSignOut={this.handleSignOut} />;
    }
    if (!access.enabled_features || !access.head_side_object_data) return this.renderLoader();
    if (this.state.view_welcome && isGreeted(access.vendor_id)) {
      return <WelcomePage vendor_id={access.vendor_id} disableWelcomePage={this.disableWelcomePage} />;
    }
    return undefined;
  }

  private renderLoader() {
    return <PageLoader show_logo={this.props.pageProps.loading_logo} />;
  }

  override render() {
    const front = this.renderFront();
    if (front) return front;
    return (
      <>
        <Suspense fallback={this.renderLoader()}>
          <SignedInFrame {...this.props} setLogoutState={this.setLogoutState} />
        </Suspense>
        {this.state.asksAgain && (
          <SignInAgain>
            <LoginPage
              history={this.signInHistory}
              setLoginFinish={this.finishAgain}
              execute={(...access) => this.isBack || this.props.getUserAccess(...access)}
              setUnauthorisedAccess={(message) => this.isBack || this.props.setUnauthorisedAccess(message)}
            />
          </SignInAgain>
        )}
      </>
    );
  }
}
