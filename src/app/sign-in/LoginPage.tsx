import { Component, lazy, Suspense } from "react";
import { STORE_PACKAGE } from "@/data/access";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { onPackageName, phone } from "@/phone";
import { brandOf } from "./brands";
import { finishSignIn, type SignInProps } from "./finish";
import { onOtherWindows } from "./other-windows";
import { renewSignIn } from "./requests";
import { SignInForm } from "./SignInForm";
import { SignInFrame } from "./SignInFrame";
import { Spinner } from "./Spinner";
import "./sign-in.css";

const StoreLoginForm = lazy(() => import("./StoreLoginForm"));

/** Somebody on a bad connection gets the form to try again with, and no endless spinner. */
const LONGEST_SILENT_SIGN_IN = 20_000;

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

  override componentDidMount() {
    this.stopListening = onPackageName(this.handlePackageName);
    this.stopFollowing = onOtherWindows(this.followSignIn);
    void this.signInSilently();
  }

  override componentWillUnmount() {
    this.attempt += 1;
    this.stopListening?.();
    this.stopFollowing?.();
    clearTimeout(this.silentLimit);
  }

  private readonly handlePackageName = (packageName: string) => {
    setStorageItem("package_name", packageName);
    this.setState({ packageName });
  };

  /** Somebody has signed in in another window since this one has asked: that holds here, too. */
  private readonly followSignIn = () => {
    const token = getStorageItem("Refresh-Token");
    if (!this.state.login || !token || token === this.triedToken) return;
    this.setState({ login: false, problem: undefined });
    void this.signInSilently();
  };

  private async signInSilently() {
    const attempt = ++this.attempt;
    await phone.ready;
    // Strict mode mounts twice, and a token may serve only once.
    if (attempt !== this.attempt) return;
    this.triedToken = getStorageItem("Refresh-Token");
    if (!this.triedToken) return this.showLoginForm();

    this.silentLimit = setTimeout(() => this.showLoginForm(UNABLE_TO_LOAD), LONGEST_SILENT_SIGN_IN);
    const result = await renewSignIn();
    clearTimeout(this.silentLimit);
    if (attempt !== this.attempt) return;
    if (result.Status === "Success") return this.handleSignedIn(result);
    // A sign-in that has run out needs no explanation, a platform out of reach does.
    this.showLoginForm(result.message === UNABLE_TO_LOAD ? UNABLE_TO_LOAD : undefined);
  }

  private showLoginForm(problem?: string) {
    // Windows that ask at the same time may find the token used up, and the next one stored by then.
    this.setState({ login: true, problem }, this.followSignIn);
  }

  private readonly handleSignedIn = (result: LoginResult) =>
    finishSignIn(result, this.state.packageName, this.props);

  override render() {
    const { login, problem, packageName, version } = this.state;
    if (packageName === STORE_PACKAGE) {
      return (
        <Suspense fallback={<Spinner label="Loading" isLarge />}>
          <StoreLoginForm {...this.props} version={version} showStoreLogin={login ? "show_form" : true} />
        </Suspense>
      );
    }
    const brand = brandOf(packageName);
    return (
      <SignInFrame brand={brand} version={version}>
        {login ? (
          <SignInForm brand={brand} problem={problem} onSignedIn={this.handleSignedIn} />
        ) : (
          <Spinner label="Signing in" isLarge />
        )}
      </SignInFrame>
    );
  }
}
