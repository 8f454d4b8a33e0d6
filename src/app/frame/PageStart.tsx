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
    if (name) this.giveTitleBack = showTitle(`${name} - ${document.title}`);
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
