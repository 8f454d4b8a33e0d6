import { Component } from "react";
import { CustomerSpecificIds } from "@/data/access";
import "./welcome-page.css";

interface Props {
  vendor_id?: number;
  disableWelcomePage(): void;
}

const shownFor = 5000;

/** Pictures of the partners whose customers are greeted. */
const looks: Record<number, { className?: string; background: string; logo: string; top?: string }> = {
  [CustomerSpecificIds.corvaneVendor]: {
    className: "corvane",
    background: "./images/welcome/corvane.svg",
    logo: "./images/welcome/corvane-logo.svg",
  },
  [CustomerSpecificIds.variantVendor]: {
    background: "./images/welcome/variant.svg",
    logo: "./images/welcome/variant-logo.svg",
  },
  [CustomerSpecificIds.greetingVendor]: {
    background: "./images/welcome/default.svg",
    logo: "./images/welcome/greeting-logo.svg",
    top: "./images/welcome/top.svg",
  },
};

/** A partner's greeting between signing in and the first page. */
export class WelcomePage extends Component<Props> {
  private timer?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.timer = setTimeout(this.props.disableWelcomePage, shownFor);
  }

  override componentWillUnmount() {
    clearTimeout(this.timer);
  }

  override render() {
    const look = looks[Number(this.props.vendor_id)] ?? looks[CustomerSpecificIds.greetingVendor]!;
    return (
      <main
        className={`welcome-page ${look.className ?? ""}`}
        style={{ backgroundImage: `url("${look.background}")` }}
      >
        {look.top && <img className="welcome-page-top" src={look.top} alt="" />}
        <img className="welcome-page-logo" src={look.logo} alt="Welcome" />
        <button
          type="button"
          className="klvr-button klvr-button-primary"
          onClick={this.props.disableWelcomePage}
        >
          Continue
        </button>
        <p>Or wait for 5 Seconds</p>
      </main>
    );
  }
}
