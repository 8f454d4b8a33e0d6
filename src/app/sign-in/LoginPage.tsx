import { Component, lazy, Suspense } from "react";
import { STORE_PACKAGE } from "@/data/access";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { getStorageItem, hasStorage, setStorageItem } from "@/data/storage";
import { onPackageName, phone } from "@/phone";
import { PageLoader } from "../PageLoader";
import { brandOf } from "./brands";
import { finishSignIn, type SignInProps } from "./finish";
import { onOtherWindows } from "./other-windows";
import { LONGEST_RENEWAL, renewSignIn } from "./requests";
import { SignInForm } from "./SignInForm";
import { SignInFrame } from "./SignInFrame";
import { Spinner } from "./Spinner";
import "./sign-in.css";

/** A phone that has just found its network again fails a few times before it works. */
const RETRY_AFTER = 10_000;

/** Whoever forbids cookies forbids the page's storage with them: the right password would lead back to this form. */
const NO_COOKIES =
  "Your browser blocks cookies, and can't keep you signed in. Please allow them and try again.";

const StoreLoginForm = lazy(() => import("./StoreLoginForm"));

interface State {
  /** False while the sign-in of an earlier start is tried. */
  login: boolean;
  problem?: string;
  packageName?: string;
  version: string;
}

/** Signs in by what an earlier start has left, or shows the form of the phone app's package. */
export default class LoginPage extends Component<SignInProps, State> {
  override state: State = {
    login: false,
    packageName: getStorageItem("package_name"),
    version: getStorageItem("App-Version") ?? settings.VERSION_SLUG,
  };

  private attempt = 0;
  private triedToken?: string;
  private stopListening?: () => void;
  private stopFollowing?: () => void;
  private silentLimit?: ReturnType<typeof setTimeout>;
  /** Set as long as the earlier sign-in is tried again behind the form. */
  private retry?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.stopListening = onPackageName(this.handlePackageName);
    this.stopFollowing = onOtherWindows(this.followSignIn);
    window.addEventListener("online", this.tryBehindForm);
    document.addEventListener("resume", this.tryBehindForm);
    void this.signInSilently();
  }

  override componentWillUnmount() {
    this.attempt += 1;
    this.stopListening?.();
    this.stopFollowing?.();
    window.removeEventListener("online", this.tryBehindForm);
    document.removeEventListener("resume", this.tryBehindForm);
    clearTimeout(this.silentLimit);
    clearTimeout(this.retry);
  }

  private readonly handlePackageName = (packageName: string) => {
    setStorageItem("package_name", packageName);
    this.setState({ packageName });
  };

  /** Somebody has signed in in another window since this one has asked: that holds here, too. */
  private readonly followSignIn = () => {
    const token = getStorageItem("Refresh-Token");
    if (!this.state.login || !token || token === this.triedToken) return;
    this.tryAgain();
  };

  private readonly tryAgain = () => {
    // A browser may go on blocking cookies, after they were allowed, until the page is loaded anew.
    if (!hasStorage()) return globalThis.location.reload();
    this.setState({ login: false, problem: undefined });
    void this.signInSilently();
  };

  /** The phone was out of reach, and may have its network back. Somebody may be typing by now: the form stays. */
  private readonly tryBehindForm = () => {
    if (this.state.login && this.retry) void this.signInSilently();
  };

  /** Whoever signs in by hand may be somebody else than before: the earlier sign-in only goes on if asked to. */
  private readonly handleByHand = () => {
    this.attempt += 1;
    clearTimeout(this.silentLimit);
    clearTimeout(this.retry);
    this.retry = undefined;
  };

  private async signInSilently() {
    const attempt = ++this.attempt;
    await phone.ready;
    // Strict mode mounts twice, and a token may serve only once.
    if (attempt !== this.attempt) return;
    this.triedToken = getStorageItem("Refresh-Token");
    if (!this.triedToken) return this.showLoginForm(hasStorage() ? undefined : NO_COOKIES);

    clearTimeout(this.silentLimit);
    this.silentLimit = setTimeout(() => this.showLoginForm(UNABLE_TO_LOAD), LONGEST_RENEWAL);
    const result = await renewSignIn();
    if (attempt !== this.attempt) return;
    clearTimeout(this.silentLimit);
    if (result.Status === "Success") return this.handleSignedIn(result);
    // A sign-in that has run out needs no explanation, a platform out of reach does.
    this.showLoginForm(result.message === UNABLE_TO_LOAD ? UNABLE_TO_LOAD : undefined);
  }

  private showLoginForm(problem?: string) {
    clearTimeout(this.retry);
    this.retry = problem ? setTimeout(this.tryBehindForm, RETRY_AFTER) : undefined;
    // Windows that ask at the same time may find the token used up, and the next one stored by then.
    this.setState({ login: true, problem }, this.followSignIn);
  }

  private readonly handleSignedIn = (result: LoginResult) =>
    finishSignIn(result, this.state.packageName, this.props);

  override render() {
    const { login, problem, packageName, version } = this.state;
    if (packageName === STORE_PACKAGE) {
      return (
        <Suspense fallback={<PageLoader show_logo={false} />}>
          <StoreLoginForm
            {...this.props}
            version={version}
            showStoreLogin={login ? "show_form" : true}
            problem={problem}
            onTryAgain={this.tryAgain}
            onByHand={this.handleByHand}
          />
        </Suspense>
      );
    }
    const brand = brandOf(packageName);
    return (
      <SignInFrame brand={brand} version={version}>
        {login ? (
          <SignInForm
            brand={brand}
            problem={problem}
            onTryAgain={this.tryAgain}
            onByHand={this.handleByHand}
            onSignedIn={this.handleSignedIn}
          />
        ) : (
          <Spinner label="Signing in" isLarge />
        )}
      </SignInFrame>
    );
  }
}
