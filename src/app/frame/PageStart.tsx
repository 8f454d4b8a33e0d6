import { Component } from "react";
import { useNavigationType } from "react-router";
import { showTitle } from "@/kit/text/page-title";

interface Props {
  /** What the menu calls the page: several open tabs are told apart by it. */
  name?: string;
}

/** Shows a new page from its top. Whoever goes back wants to be where he was: the browser sees to that. */
class Start extends Component<Props & { isReturning: boolean }> {
  private giveTitleBack?: () => void;

  override componentDidMount() {
    const { name, isReturning } = this.props;
    // A partner's own platform may have no name: its title is a single character that nobody sees.
    const platform = document.title.trim();
    if (name) this.giveTitleBack = showTitle(platform ? `${name} - ${platform}` : name);
    if (!isReturning) window.scrollTo(0, 0);
  }

  override componentWillUnmount() {
    this.giveTitleBack?.();
  }

  override render() {
    return null;
  }
}

export const PageStart = (props: Props) => <Start {...props} isReturning={useNavigationType() === "POP"} />;
