import { Component } from "react";
import { useNavigationType } from "react-router";

/** Shows a new page from its top. Whoever goes back wants to be where he was: the browser sees to that. */
class Scroll extends Component<{ isReturning: boolean }> {
  override componentDidMount() {
    if (!this.props.isReturning) window.scrollTo(0, 0);
  }

  override render() {
    return null;
  }
}

export const PageStart = () => <Scroll isReturning={useNavigationType() === "POP"} />;
