import { Component, lazy, Suspense } from "react";
import { STORE_PACKAGE } from "@/data/access";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { onPackageName, phone } from "@/phone";
import { brandOf } from "./brands";
import { finishSignIn, type SignInProps } from "./finish";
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

  private visit = 0;
  private stopListening?: () => void;
  private silentLimit?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.stopListening = onPackageName(this.handlePackageName);
    void this.signInSilently();
  }

  override componentWillUnmount() {
    this.visit += 1;
    this.stopListening?.();
    clearTimeout(this.silentLimit);
  }

  private readonly handlePackageName = (packageName: string) => {
    setStorageItem("package_name", packageName);
    this.setState({ packageName });
  };

  private async signInSilently() {
    const { visit } = this;
    await phone.ready;
    // Strict mode mounts twice, and a token may serve only once.
    if (visit !== this.visit) return;
    if (!getStorageItem("Refresh-Token")) return this.showLoginForm();

    this.silentLimit = setTimeout(() => this.showLoginForm(UNABLE_TO_LOAD), LONGEST_SILENT_SIGN_IN);
    const result = await renewSignIn();
    clearTimeout(this.silentLimit);
    if (visit !== this.visit) return;
    if (result.Status === "Success") return this.handleSignedIn(result);
    // A sign-in that has run out needs no explanation, a platform out of reach does.
    this.showLoginForm(result.message === UNABLE_TO_LOAD ? UNABLE_TO_LOAD : undefined);
  }

  private showLoginForm(problem?: string) {
    this.setState({ login: true, problem });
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
