import { Component } from "react";
import type { UserAccess } from "@/data/access";
import { plainName } from "./access/appearance";
import { showTitle } from "@/kit/text/page-title";
import "./page-not-found.css";

interface Props extends Pick<UserAccess, "is_white_label" | "customizations"> {
  /** The user's own first page. */
  home: string;
}

function notFoundTitle({ is_white_label, customizations }: Omit<Props, "home">): string {
  if (!is_white_label || !customizations) return "Error404  - KELVRA";
  return customizations.portal_name ? `Error404  - ${plainName(customizations.portal_name)}` : "Error404 ";
}

export class PageNotFound extends Component<Props> {
  private giveTitleBack?: () => void;

  override componentDidMount() {
    this.giveTitleBack = showTitle(notFoundTitle(this.props));
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  override render() {
    return (
      <section className="page-not-found">
        <svg width="96" height="96" viewBox="0 0 96 96" aria-hidden="true">
          <g fill="none" stroke="#5D5D5D" strokeWidth="4" strokeLinecap="round">
            <circle cx="48" cy="48" r="42" />
            <path d="M30 68c8-12 28-12 36 0" />
          </g>
          <circle cx="34" cy="38" r="4" fill="#5D5D5D" />
          <circle cx="62" cy="38" r="4" fill="#5D5D5D" />
        </svg>
        <p>Sorry, the page you were looking for wasn&apos;t found.</p>
        <a className="klvr-button klvr-button-primary" href={this.props.home}>
          Go To Home Page
        </a>
      </section>
    );
  }
}
