import { Component, type SyntheticEvent } from "react";
import { STORE_PACKAGE } from "@/data/access";
import { digitsOf } from "@/data/contacts";
import {
  checkUserAccount,
  loginUser,
  sendLoginOtp,
  signUpUser,
  verifySignupOtp,
} from "@/data/endpoints/session";
import type { LoginResult } from "@/data/records";
import { UNABLE_TO_LOAD } from "@/data/requests/services";
import { settings } from "@/data/settings";
import { BackArrow } from "./BackArrow";
import { CodeResend } from "./CodeResend";
import { finishSignIn, type SignInProps } from "./finish";
import { completeNumber, emailProblem } from "./identifier";
import { codeSent, errorOf, MessageLine, type Message, withoutCodeSent } from "./MessageLine";
import { emptyOtp, OtpDigitBoxes } from "@/kit/controls/OtpDigitBoxes";
import { answerOf, sender } from "./requests";
import { Spinner } from "./Spinner";
import { StoreSignUpDetails, type SignUpField } from "./StoreSignUpDetails";
import { TryAgain } from "./TryAgain";
import "./store.css";

const DIAL_CODE = "91";
const TOAST_TIME = 4000;
const noAddress = { area: "", city: "", state: "", pin_code: "" };

/** An Indian number without the ways in which people write its country and trunk codes. */
const withoutPrefix = (digits: string) => digits.replace(/^(?:00)?(?:91)?0?(?=[1-9]\d{9}$)/, "");
const isComplete = (number: string) => /^[1-9]\d{9}$/.test(number);

interface Props extends SignInProps {
  version: string;
  /** True while the sign-in of an earlier start is tried. */
  showStoreLogin: true | "show_form";
  /** Why the form shows although the rider is signed in: another attempt may help. */
  problem?: string;
  onTryAgain(): void;
  /** Tells that somebody signs in or up here. */
  onByHand(): void;
}

interface State {
  step: "number" | "code" | "details";
  number: string;
  otpValue: string[];
  purposeText: "LOGIN" | "SIGNUP";
  message?: Message;
  error_key?: SignUpField;
  toast?: string;
  proceedLoading: boolean;
  loginClicked: boolean;
  sign_up_token: string;
  sign_up_name: string;
  sign_up_email: string;
}

/** Sign-in and sign-up of the rental store's riders: a mobile number and the code sent to it. */
export default class StoreLoginForm extends Component<Props, State> {
  override state: State = {
    step: "number",
    number: "",
    otpValue: emptyOtp,
    purposeText: "LOGIN",
    proceedLoading: false,
    loginClicked: false,
    sign_up_token: "",
    sign_up_name: "",
    sign_up_email: "",
  };

  private request = 0;
  /** How often a step was left or its number changed. */
  private exits = 0;
  private toastTimer?: ReturnType<typeof setTimeout>;

  override componentWillUnmount() {
    this.exits += 1;
    clearTimeout(this.toastTimer);
  }

  /**
   * Whoever leaves or changes the form while a request is under way has no use for its answer. Another request makes
   * only a refusal void: a code serves once, so the first attempt may be the one that was accepted.
   */
  private startRequest() {
    this.request += 1;
    const { request, exits } = this;
    return (isAccepted = false) => exits === this.exits && (isAccepted || request === this.request);
  }

  private mobileNumber() {
    return completeNumber(this.state.number, DIAL_CODE);
  }

  private showError(text?: string, error_key?: SignUpField) {
    this.setState({ message: errorOf(text), error_key });
  }

  private finish(result: LoginResult) {
    return finishSignIn(result, STORE_PACKAGE, this.props);
  }

  private readonly handleNumber = (text: string) => {
    const number = withoutPrefix(digitsOf(text));
    this.exits += 1;
    this.setState({ number, proceedLoading: false });
    this.showError(number ? undefined : "Please fill mobile number!");
  };

  private readonly handleProceed = async (event: SyntheticEvent) => {
    event.preventDefault();
    if (this.state.proceedLoading || !this.state.number) return;
    if (!isComplete(this.state.number)) return this.showError("Please enter a valid mobile number!");
    this.props.onByHand();
    const isWanted = this.startRequest();
    this.setState({ proceedLoading: true, message: undefined });
    const account = await answerOf(checkUserAccount({ mobile_no: this.mobileNumber() }));
    if (!isWanted()) return;
    const { user_exist, status, message } = account;
    if (user_exist === undefined && status !== "success") {
      // Whoever has an account must not be led into a second one because the check failed.
      this.setState({ proceedLoading: false });
      return this.showError(message);
    }
    this.setState({ purposeText: user_exist ? "LOGIN" : "SIGNUP" }, this.sendCode);
  };

  /** Tells whether one was sent. */
  private readonly sendCode = async () => {
    const isWanted = this.startRequest();
    const { purposeText: purpose, otpValue } = this.state;
    // On a slow network the new code is there before the answer: what is typed from now on belongs to it.
    this.setState({ otpValue: emptyOtp });
    const reply = await answerOf(sendLoginOtp({ mobile_no: this.mobileNumber() }, { purpose }));
    this.setState({ proceedLoading: false });
    if (!isWanted()) return false;
    if (reply.status === "success") {
      this.setState({ step: "code", message: codeSent });
      return true;
    }
    this.setState((now) => (now.otpValue.some(Boolean) ? null : { otpValue }));
    this.showError(reply.message);
    return false;
  };

  private readonly handleTimeUp = () => this.setState(withoutCodeSent);

  private readonly handleOtp = (otpValue: string[]) => {
    this.setState({ otpValue });
    if (!otpValue.every(Boolean)) return;
    const otp = Number.parseInt(otpValue.join(""), 10);
    if (this.state.purposeText === "SIGNUP") void this.verifyNumber(otp);
    else void this.signIn(otp);
  };

  /** Each digit typed over a refused code would send another wrong one. Without an answer it may be right. */
  private refuseCode(message?: string) {
    this.showError(message);
    if (message === UNABLE_TO_LOAD) return;
    this.setState(({ otpValue }) => (otpValue.every(Boolean) ? { otpValue: emptyOtp } : null));
  }

  private async signIn(otp: number) {
    const isWanted = this.startRequest();
    this.setState({ loginClicked: true, message: undefined });
    const head = { "Api-Key": settings.SIGN_IN_API_KEY, "app-id": 2 };
    const result = await answerOf(loginUser(head, { mobile_no: this.mobileNumber(), otp, ...sender() }));
    const isAccepted = result.Status === "Success";
    if (!isWanted(isAccepted)) return;
    if (isAccepted) return this.finish(result);
    this.setState({ loginClicked: false });
    this.refuseCode(result.message);
  }

  private async verifyNumber(otp: number) {
    const isWanted = this.startRequest();
    const check = { purpose: "SIGNUP", mobile_no: this.mobileNumber(), otp };
    const reply = await answerOf(verifySignupOtp(check));
    const isAccepted = reply.status === "success";
    if (!isWanted(isAccepted)) return;
    if (!isAccepted) return this.refuseCode(reply.message);
    this.exits += 1;
    this.setState({ step: "details", sign_up_token: reply.token ?? "", message: undefined });
  }

  private readonly handleBack = () => {
    this.exits += 1;
    this.setState({ step: "number", otpValue: emptyOtp, loginClicked: false, message: undefined });
  };

  private readonly handleDetails = (event: { target: { value: string } }, key: SignUpField) => {
    this.setState({ [key]: event.target.value } as Pick<State, SignUpField>);
    this.showError();
  };

  private readonly handleSignUp = async () => {
    const { sign_up_token: token, sign_up_name, sign_up_email: email, loginClicked } = this.state;
    if (loginClicked) return;
    const name = sign_up_name.trim().replace(/\s+/g, " ");
    if (!name) return this.showError("Please fill name field!", "sign_up_name");
    const problem = emailProblem(email);
    if (problem) return this.showError(problem, "sign_up_email");

    const isWanted = this.startRequest();
    this.setState({ loginClicked: true });
    const mobile_no = this.mobileNumber();
    const request = { token, name, email, mobile_no, address: noAddress, ...sender() };
    const result = await answerOf(signUpUser({ "api-key": settings.SIGN_IN_API_KEY }, request));
    if (!isWanted()) return;
    if (result.Status === "Success") return this.finish(result);
    // An answer may have been lost on its way, and a code serves only once.
    const { user_exist } = await answerOf(checkUserAccount({ mobile_no }));
    if (!isWanted()) return;
    if (user_exist) {
      this.handleBack();
      return this.showError("Your account is there already. Please proceed to sign in.");
    }
    this.setState({ loginClicked: false, toast: result.message });
    clearTimeout(this.toastTimer);
    this.toastTimer = setTimeout(() => this.setState({ toast: undefined }), TOAST_TIME);
  };

  private renderNumber() {
    const { number, proceedLoading, message } = this.state;
    const { problem, onTryAgain } = this.props;
    return (
      <form noValidate onSubmit={this.handleProceed}>
        <div id="mob_form" className="store-number">
          <span>+{DIAL_CODE}</span>
          <input
            id="mobile_email"
            className="klvr-input"
            type="tel"
            inputMode="numeric"
            autoComplete="tel-national"
            placeholder="Enter your phone number"
            aria-label="Enter your phone number"
            value={number}
            onChange={(event) => this.handleNumber(event.target.value)}
          />
        </div>
        <MessageLine message={message ?? errorOf(problem)} />
        {problem && <TryAgain onClick={onTryAgain} />}
        <button id="next_btn" type="submit" className="klvr-button store-button" disabled={!number}>
          Proceed {proceedLoading && <Spinner label="Sending the code" />}
        </button>
      </form>
    );
  }

  private renderCode() {
    const { otpValue, loginClicked, message } = this.state;
    return (
      <div className="store-code">
        <div id="value_form">{this.mobileNumber()}</div>
        <OtpDigitBoxes otp={otpValue} setOtp={this.handleOtp} />
        <CodeResend isSigningIn={loginClicked} onResend={this.sendCode} onTimeUp={this.handleTimeUp} />
        <MessageLine message={message} />
        <div id="login_btn" className="sign-in-row">
          <BackArrow onClick={this.handleBack} />
          {loginClicked ? (
            <Spinner label="Signing in" />
          ) : (
            <button type="button" className="klvr-button" onClick={this.handleBack}>
              Back
            </button>
          )}
        </div>
      </div>
    );
  }

  private renderStep() {
    const { step, sign_up_name, sign_up_email, error_key, message, loginClicked } = this.state;
    if (step === "number") return this.renderNumber();
    if (step === "code") return this.renderCode();
    return (
      <StoreSignUpDetails
        sign_up_name={sign_up_name}
        sign_up_email={sign_up_email}
        error_key={error_key}
        errorMessage={<MessageLine message={message} />}
        isBusy={loginClicked}
        onChange={this.handleDetails}
        onSubmit={this.handleSignUp}
        onBackClicked={this.handleBack}
      />
    );
  }

  override render() {
    const { version, showStoreLogin } = this.props;
    const { step, toast } = this.state;
    return (
      <main className="store-sign-in">
        <header>
          <img src="./images/store-logo.svg" alt="Zipparo" />
          <p>Unlimited Kilometers & Zero security deposit</p>
        </header>
        <div className="klvr-card sign-in-panel">
          {step !== "details" && (
            <div>
              <h1>Let's get started</h1>
              <p>Login to your account using OTP</p>
            </div>
          )}
          {showStoreLogin === "show_form" ? this.renderStep() : <Spinner label="Signing in" isLarge />}
        </div>
        <footer>
          <span id="app_version">{`Version ${version}`}</span>
        </footer>
        {toast && (
          <div role="alert" className="store-toast">
            {toast}
          </div>
        )}
      </main>
    );
  }
}
