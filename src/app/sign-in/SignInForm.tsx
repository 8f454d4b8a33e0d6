import { Component, type SyntheticEvent } from "react";
import { checkUserAccount, loginUser, sendLoginOtp } from "@/data/endpoints/session";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { RequestSlots } from "@/data/requests/slots";
import { SlowNotice } from "@/kit/feedback/SlowNotice";
import { phone } from "@/phone";
import type { Brand } from "./brands";
import { CodeEntry } from "./CodeEntry";
import { CodeResend } from "./CodeResend";
import { countryOf, type Country } from "./countries";
import { contactOf, identifierProblem, isMobileNumber } from "./identifier";
import { IdentifierEntry } from "./IdentifierEntry";
import { codeSent, errorOf, MessageLine, type Message, withoutCodeSent } from "./MessageLine";
import { PasswordEntry } from "./PasswordEntry";
import { answerOf, fetchPushToken, sender } from "./requests";
import { Spinner } from "./Spinner";
import { SubmitRow } from "./SubmitRow";
import { TryAgain } from "./TryAgain";

/** Survives a sign-out: people seldom change their country. */
let chosenCountry = countryOf("in");

interface Props {
  brand: Brand;
  /** Why the form shows although the user is signed in: another attempt may help. */
  problem?: string;
  onTryAgain(): void;
  /** Tells that somebody signs in here. */
  onByHand(): void;
  onSignedIn(result: LoginResult): void;
}

interface State {
  step: "identifier" | "choose" | "password" | "code";
  identifier: string;
  country: Country;
  password: string;
  code: string;
  hasPassword: boolean;
  isSigningIn: boolean;
  message?: Message;
}

/** Who is there, and then the password or a one-time code. */
export class SignInForm extends Component<Props, State> {
  override state: State = {
    step: "identifier",
    identifier: "",
    country: chosenCountry,
    password: "",
    code: "",
    hasPassword: false,
    isSigningIn: false,
  };

  /** Whoever leaves or changes the form while a request is under way has no use for its answer. */
  private readonly requests = new RequestSlots();
  /** What the step at hand begins with. */
  private first: HTMLElement | null = null;

  override componentDidUpdate(_: Props, previous: State) {
    const { isSigningIn, step } = this.state;
    // "Next" stays and keeps the focus: a phone's keyboard would come up and move it from under the finger.
    const isReplaced = step !== "identifier" && previous.isSigningIn !== isSigningIn;
    if (previous.step !== step || isReplaced) this.first?.focus();
  }

  override componentWillUnmount() {
    this.requests.close();
  }

  private readonly keepFirst = (element: HTMLElement | null) => {
    this.first = element;
  };

  private showError(text?: string) {
    this.setState({ isSigningIn: false, message: errorOf(text) });
  }

  private contact() {
    return contactOf(this.state.identifier, this.state.country.dialCode);
  }

  private readonly handleIdentifier = (identifier: string) => {
    this.requests.close();
    this.setState({ identifier, isSigningIn: false, message: undefined });
  };

  private readonly handleCountry = (country: Country) => {
    chosenCountry = country;
    this.requests.close();
    this.setState({ country, isSigningIn: false });
  };

  private moveTo(step: State["step"]) {
    this.requests.close();
    this.setState({ isSigningIn: false, step, password: "", code: "", message: undefined });
  }

  private readonly handleBack = () => this.moveTo("identifier");
  private readonly handleUsePassword = () => this.moveTo("password");
  private readonly handleUseCode = () => this.moveTo("choose");

  private readonly handlePassword = (password: string) => this.setState({ password, message: undefined });
  private readonly handleCode = (code: string) => this.setState({ code, message: undefined });

  private readonly handleSubmit = (event: SyntheticEvent) => {
    event.preventDefault();
    const { isSigningIn, step } = this.state;
    if (isSigningIn) return;
    if (step === "password" || step === "code") return void this.signIn();
    // Another press would send one more code, and make this one void. The message stays until the answer: without it
    // "Next" moves up, and the next press meets "Forgot Password ?".
    this.setState({ isSigningIn: true });
    void (step === "identifier" ? this.checkAccount() : this.sendCode());
  };

  private readonly checkAccount = async () => {
    const problem = identifierProblem(this.state.identifier);
    if (problem) {
      this.showError(problem);
      return this.first?.focus();
    }
    this.props.onByHand();
    const isWanted = this.requests.claim("answer");
    const reply = await answerOf(checkUserAccount(this.contact()));
    if (!isWanted()) return;
    if (reply.status !== "success") return this.showError(reply.message);
    const hasPassword = reply.is_password === true;
    this.setState({ hasPassword });
    if (!hasPassword) return void this.sendCode();
    this.moveTo(isMobileNumber(this.state.identifier) ? "choose" : "password");
  };

  /** Tells whether one was sent. */
  private readonly sendCode = async () => {
    const isWanted = this.requests.claim("answer");
    const { code } = this.state;
    // On a slow network the new code is there before the answer: what is typed from now on belongs to it.
    this.setState({ code: "" });
    const reply = await answerOf(sendLoginOtp(this.contact(), { purpose: "LOGIN" }));
    if (!isWanted()) return false;
    if (reply.status === "success") {
      this.setState({ step: "code", isSigningIn: false, message: codeSent });
      return true;
    }
    this.setState((now) => ({ code: now.code || code }));
    this.showError(reply.message);
    return false;
  };

  private readonly handleTimeUp = () => this.setState(withoutCodeSent);

  private async signIn() {
    const { step, password, code } = this.state;
    const isByCode = step === "code";
    if (isByCode && !code) return this.showError("Please fill OTP!");
    if (!isByCode && !password) return this.showError("Please fill password!");

    const isWanted = this.requests.claim("answer");
    this.setState({ isSigningIn: true, message: undefined });
    await fetchPushToken();
    const head = { "Api-Key": this.props.brand.apiKey, "app-id": 2 };
    const secret = isByCode ? { otp: Number.parseInt(code, 10) } : { password };
    const result = await answerOf(loginUser(head, { ...this.contact(), ...secret, ...sender() }));
    if (!isWanted()) return;
    if (result.Status === "Success") return this.props.onSignedIn(result);
    this.showError(result.message);
  }

  private readonly handleForgot = (event: SyntheticEvent<HTMLAnchorElement>) => {
    event.preventDefault();
    phone.openOutside(event.currentTarget.href);
  };

  override render() {
    const { isSigningIn, step, identifier, country, password, code, hasPassword, message } = this.state;
    const { brand, problem, onTryAgain } = this.props;
    const buttonClass = `klvr-button klvr-button-primary ${brand.buttonClass}`;
    const isRefused = message?.isError === true && message.text !== UNABLE_TO_LOAD;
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
          <PasswordEntry
            {...field}
            value={password}
            onChange={this.handlePassword}
            onUseCode={this.handleUseCode}
          />
        )}
        {step === "code" && (
          <CodeEntry {...field} value={code} onChange={this.handleCode}>
            <CodeResend isSigningIn={isSigningIn} onResend={this.sendCode} onTimeUp={this.handleTimeUp} />
          </CodeEntry>
        )}
        <MessageLine message={message ?? (step === "identifier" ? errorOf(problem) : undefined)} />
        {step === "identifier" && problem && <TryAgain onClick={onTryAgain} />}
        {step === "identifier" && (
          <button id="next_btn" type="submit" className={buttonClass}>
            Next {isSigningIn && <Spinner label="Signing in" />}
          </button>
        )}
        {step === "choose" && (
          <SubmitRow {...row} id="otp_butn" label="Send OTP" button={this.keepFirst} isBusy={isSigningIn} />
        )}
        {(step === "password" || step === "code") && (
          <SubmitRow {...row} id="login_btn" label="Login" isBusy={isSigningIn} />
        )}
        {(step === "choose" || (step === "code" && hasPassword)) && (
          <>
            <div id="separator">OR</div>
            <button
              id="show_pass"
              type="button"
              className="klvr-button-link white_email_id"
              onClick={this.handleUsePassword}
            >
              Use password
            </button>
          </>
        )}
        {/* Below the buttons, which stay under the finger. All but "Next" have their way back. */}
        {isSigningIn && (
          <SlowNotice>
            {step === "identifier" && (
              <button type="button" className="klvr-button-link" onClick={this.checkAccount}>
                Try again
              </button>
            )}
          </SlowNotice>
        )}
        <a id="forgot_pswd" href={brand.forgotPasswordUrl} onClick={this.handleForgot}>
          Forgot Password ?
        </a>
      </form>
    );
  }
}
