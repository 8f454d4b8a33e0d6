import { Component, lazy, Suspense, type SyntheticEvent } from "react";
import { STORE_PACKAGE } from "@/data/access";
import { checkUserAccount, loginUser, loginWithRefreshToken, sendLoginOtp } from "@/data/endpoints/session";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests";
import { settings } from "@/data/settings";
import { getStorageItem, setStorageItem } from "@/data/storage";
import { onPackageName, phone } from "@/phone";
import { brandOf } from "./brands";
import { CodeEntry } from "./CodeEntry";
import { CodeResend } from "./CodeResend";
import { countryOf, type Country } from "./countries";
import { finishSignIn, type SignInProps } from "./finish";
import { contactOf, identifierProblem, isMobileNumber } from "./identifier";
import { IdentifierEntry } from "./IdentifierEntry";
import { codeSent, errorOf, MessageLine, type Message } from "./MessageLine";
import { PasswordEntry } from "./PasswordEntry";
import { answerOf, fetchPushToken, sender } from "./requests";
import { noResend, ResendClock, type Resend } from "./resend-clock";
import { SignInFrame } from "./SignInFrame";
import { Spinner } from "./Spinner";
import { SubmitRow } from "./SubmitRow";
import "./sign-in.css";

const StoreLoginForm = lazy(() => import("./StoreLoginForm"));

/** Somebody on a bad connection gets the form to try again with, and no endless spinner. */
const LONGEST_SILENT_SIGN_IN = 20_000;

/** Survives a sign-out: people seldom change their country. */
let chosenCountry = countryOf("IN");

interface State {
  /** "waiting" while the sign-in of an earlier start is tried. */
  phase: "waiting" | "form" | "signing-in";
  step: "identifier" | "choose" | "password" | "code";
  identifier: string;
  country: Country;
  password: string;
  code: string;
  hasPassword: boolean;
  message?: Message;
  resend: Resend;
  isSendingCode: boolean;
  packageName?: string;
  version: string;
}

export default class LoginPage extends Component<SignInProps, State> {
  override state: State = {
    phase: "waiting",
    step: "identifier",
    identifier: "",
    country: chosenCountry,
    password: "",
    code: "",
    hasPassword: false,
    resend: noResend,
    isSendingCode: false,
    packageName: getStorageItem("package_name"),
    version: getStorageItem("App-Version") ?? settings.VERSION_SLUG,
  };

  private request = 0;
  private stopListening?: () => void;
  private silentLimit?: ReturnType<typeof setTimeout>;
  /** What the step at hand begins with. */
  private first: HTMLElement | null = null;
  private readonly resendClock = new ResendClock((resend, isOver) =>
    this.setState(isOver ? { resend, message: undefined } : { resend }),
  );

  override componentDidMount() {
    this.stopListening = onPackageName(this.handlePackageName);
    void this.signInSilently();
  }

  override componentDidUpdate(_: SignInProps, previous: State) {
    const { phase, step } = this.state;
    // A keyboard that opens by itself would hide the page when it is first seen.
    if (previous.phase === "waiting") return;
    if (previous.step !== step || previous.phase !== phase) this.first?.focus();
  }

  override componentWillUnmount() {
    this.request += 1;
    this.stopListening?.();
    this.resendClock.stop();
    clearTimeout(this.silentLimit);
  }

  private readonly keepFirst = (element: HTMLElement | null) => {
    this.first = element;
  };

  private readonly handlePackageName = (packageName: string) => {
    setStorageItem("package_name", packageName);
    this.setState({ packageName });
  };

  /** Whoever leaves or changes the form while a request is under way has no use for its answer. */
  private startRequest() {
    this.request += 1;
    const { request } = this;
    return () => request === this.request;
  }

  private async signInSilently() {
    const isWanted = this.startRequest();
    await phone.ready;
    // Strict mode mounts twice, and a token may serve only once.
    if (!isWanted()) return;
    const token = getStorageItem("Refresh-Token");
    if (!token) return this.showForm();

    this.silentLimit = setTimeout(() => this.showForm(UNABLE_TO_LOAD), LONGEST_SILENT_SIGN_IN);
    const head = { "Api-Key": settings.SIGN_IN_API_KEY, "Refresh-Token": token };
    const result = await answerOf(loginWithRefreshToken(head));
    clearTimeout(this.silentLimit);
    if (!isWanted()) return;
    if (result.Status === "Success") return this.finish(result);
    // A sign-in that has run out needs no explanation, a platform out of reach does.
    this.showForm(result.message === UNABLE_TO_LOAD ? UNABLE_TO_LOAD : undefined);
  }

  private finish(result: LoginResult) {
    return finishSignIn(result, this.state.packageName, this.props);
  }

  private showForm(error?: string) {
    this.setState({ phase: "form", message: errorOf(error) });
  }

  private contact() {
    return contactOf(this.state.identifier, this.state.country.dialCode);
  }

  private readonly handleIdentifier = (identifier: string) => {
    this.request += 1;
    this.setState({ identifier, message: undefined });
  };

  private readonly handleCountry = (country: Country) => {
    chosenCountry = country;
    this.request += 1;
    this.setState({ country });
  };

  private moveTo(step: State["step"]) {
    this.request += 1;
    this.resendClock.stop();
    this.setState({ phase: "form", step, password: "", code: "", message: undefined });
  }

  private readonly handleBack = () => this.moveTo("identifier");
  private readonly handleUsePassword = () => this.moveTo("password");
  private readonly handleUseCode = () => this.moveTo("choose");

  private readonly handlePassword = (password: string) => this.setState({ password, message: undefined });
  private readonly handleCode = (code: string) => this.setState({ code, message: undefined });

  private readonly handleSubmit = (event: SyntheticEvent) => {
    event.preventDefault();
    const { phase, step } = this.state;
    if (phase !== "form") return;
    if (step === "identifier") void this.checkAccount();
    else if (step === "choose") void this.sendFirstCode();
    else void this.signIn();
  };

  private async checkAccount() {
    const problem = identifierProblem(this.state.identifier);
    if (problem) {
      this.showForm(problem);
      return this.first?.focus();
    }
    const isWanted = this.startRequest();
    const reply = await answerOf(checkUserAccount(this.contact()));
    if (!isWanted()) return;
    if (reply.status !== "success") return this.showForm(reply.message);
    const hasPassword = reply.is_password === true;
    this.setState({ hasPassword });
    if (!hasPassword) return this.sendFirstCode();
    this.moveTo(isMobileNumber(this.state.identifier) ? "choose" : "password");
  }

  private sendFirstCode() {
    this.resendClock.startOver();
    return this.sendCode();
  }

  private readonly sendCode = async () => {
    const isWanted = this.startRequest();
    this.setState({ isSendingCode: true });
    const reply = await answerOf(sendLoginOtp({ query_text: "?purpose=LOGIN", ...this.contact() }));
    this.setState({ isSendingCode: false });
    if (!isWanted()) return;
    if (reply.status !== "success") return this.showForm(reply.message);
    this.setState({ step: "code", code: "", message: codeSent });
    this.resendClock.start();
  };

  private async signIn() {
    const { step, password, code, packageName } = this.state;
    const isByCode = step === "code";
    if (isByCode && !code) return this.showForm("Please fill OTP!");
    if (!isByCode && !password) return this.showForm("Please fill password!");

    const isWanted = this.startRequest();
    this.setState({ phase: "signing-in", message: undefined });
    try {
      await fetchPushToken();
    } catch {
      if (isWanted()) this.showForm("Unable to Login...Please Restart App");
      return;
    }
    const head = { "Api-Key": brandOf(packageName).apiKey, "app-id": 2 };
    const secret = isByCode ? { otp: Number.parseInt(code, 10) } : { password };
    const result = await answerOf(loginUser(head, { ...this.contact(), ...secret, ...sender() }));
    if (!isWanted()) return;
    if (result.Status === "Success") return this.finish(result);
    this.showForm(result.message);
  }

  private readonly handleForgot = (event: SyntheticEvent<HTMLAnchorElement>) => {
    event.preventDefault();
    phone.openOutside(event.currentTarget.href);
  };

  private renderForm() {
    const { phase, step, identifier, country, password, code, hasPassword, message } = this.state;
    const brand = brandOf(this.state.packageName);
    const buttonClass = `klvr-button klvr-button-primary ${brand.buttonClass}`;
    const isRefused = message?.isError === true;
    const contact = this.contact();
    const field = { isRefused, field: this.keepFirst };
    const row = { className: buttonClass, onBack: this.handleBack };
    return (
      <form noValidate onSubmit={this.handleSubmit}>
        {/* Stays on the page for the password keeper, which wants to know whose password it is. */}
        <IdentifierEntry
          hidden={step !== "identifier"}
          value={identifier}
          country={country}
          isRefused={isRefused}
          field={step === "identifier" ? this.keepFirst : undefined}
          onChange={this.handleIdentifier}
          onCountryChange={this.handleCountry}
        />
        {step !== "identifier" && (
          <div id="value_form" className="white_email_id">
            {contact.mobile_no ?? contact.email_id}
          </div>
        )}
        {step === "password" && (
          <PasswordEntry {...field} value={password} onChange={this.handlePassword} onUseCode={this.handleUseCode} />
        )}
        {step === "code" && (
          <CodeEntry {...field} value={code} onChange={this.handleCode}>
            <CodeResend resend={this.state.resend} isSending={this.state.isSendingCode} onResend={this.sendCode} />
          </CodeEntry>
        )}
        <MessageLine message={message} />
        {step === "identifier" && (
          <button id="next_btn" type="submit" className={buttonClass}>
            Next
          </button>
        )}
        {step === "choose" && <SubmitRow {...row} id="otp_butn" label="Send OTP" button={this.keepFirst} />}
        {(step === "password" || step === "code") && (
          <SubmitRow {...row} id="login_btn" label="Login" isBusy={phase === "signing-in"} />
        )}
        {(step === "choose" || (step === "code" && hasPassword)) && (
          <>
            <div id="separator">OR</div>
            <button id="show_pass" type="button" className="klvr-button-link white_email_id" onClick={this.handleUsePassword}>
              Use password
            </button>
          </>
        )}
        <a id="forgot_pswd" href={brand.forgotPasswordUrl} onClick={this.handleForgot}>
          Forgot Password ?
        </a>
      </form>
    );
  }

  override render() {
    const { phase, packageName, version } = this.state;
    const isWaiting = phase === "waiting";
    if (packageName === STORE_PACKAGE) {
      return (
        <Suspense fallback={<Spinner label="Loading" isLarge />}>
          <StoreLoginForm {...this.props} version={version} showStoreLogin={isWaiting || "show_form"} />
        </Suspense>
      );
    }
    return (
      <SignInFrame brand={brandOf(packageName)} version={version}>
        {isWaiting ? <Spinner label="Signing in" isLarge /> : this.renderForm()}
      </SignInFrame>
    );
  }
}
