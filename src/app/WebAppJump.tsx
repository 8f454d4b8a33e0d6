import { Component } from "react";
import { settings } from "@/data/settings";
import "./message-box.css";

/** The platform owner's staff see the partners' application as the web host shows it. */
export class WebAppJump extends Component {
  override componentDidMount() {
    globalThis.location.replace(settings.PLATFORM_WEB_APP_URL || "/");
  }

  override render() {
    return <main className="message-box">Please Wait...</main>;
  }
}
