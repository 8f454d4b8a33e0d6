import { Component, createRef, type ReactNode } from "react";
import { debounce } from "es-toolkit";

interface Props {
  render?: (width: number) => ReactNode;
}

interface State {
  width: number;
}

/** Tells what it draws how wide its place is. */
export class TableListResizeWatcher extends Component<Props, State> {
  override state: State = { width: 0 };
  private readonly place = createRef<HTMLDivElement>();
  private observer?: ResizeObserver;

  override componentDidMount() {
    // Before anything is painted: no layout shows for a moment only.
    this.setState({ width: this.place.current?.offsetWidth || window.innerWidth });
    this.observer = new ResizeObserver(this.measure);
    this.observer.observe(this.place.current!);
  }

  override componentWillUnmount() {
    this.observer?.disconnect();
    this.measure.cancel();
  }

  private readonly measure = debounce(() => {
    // A hidden place has no width; it keeps what it had.
    const width = this.place.current?.offsetWidth;
    if (width) this.setState({ width });
  }, 200);

  override render() {
    const { width } = this.state;
    return <div ref={this.place}>{width > 0 && this.props.render?.(width)}</div>;
  }
}
