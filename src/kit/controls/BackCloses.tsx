import { Component } from "react";
import { coverPage } from "./covers";

interface Props {
  onBack(): void;
}

/** Stands beside what covers the page, as long as that is open: Back closes it, and leaves the page as it is. */
export class BackCloses extends Component<Props> {
  private uncover?: () => void;

  override componentDidMount() {
    this.uncover = coverPage(() => this.props.onBack());
  }

  override componentWillUnmount() {
    this.uncover?.();
  }

  override render() {
    return null;
  }
}
