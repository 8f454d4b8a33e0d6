import { Component } from "react";
import { onLostAnswer } from "@/data/requests/lost-answers";

interface Props {
  load(): unknown;
}

/**
 * Stands beside records that can be changed, and loads them anew when the answer to a change was lost:
 * who sees the old ones would make the change again. A `ListPage` does so by itself.
 */
export class AfterLostAnswer extends Component<Props> {
  private leave?: () => void;

  override componentDidMount() {
    this.leave = onLostAnswer(() => void this.props.load());
  }

  override componentWillUnmount() {
    this.leave?.();
  }

  override render() {
    return null;
  }
}
