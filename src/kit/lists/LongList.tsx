import { Component, createRef, type Key, type ReactNode } from "react";
import "./LongList.css";

interface Props<Row> {
  rows: readonly Row[];
  /** Pixels; every row has the same height. */
  rowHeight: number;
  keyOf(row: Row): Key;
  children(row: Row): ReactNode;
  /** What the rows are, for who doesn't see them. */
  label: string;
}

interface State {
  top: number;
  height: number;
}

/** Rows kept ready above and below, so that a quick swipe meets no gaps. */
const SPARE = 6;

/** A scrolling list that draws only the rows in sight: thousands cost as little as ten. */
export class LongList<Row> extends Component<Props<Row>, State> {
  override state: State = { top: 0, height: 600 };
  private readonly place = createRef<HTMLDivElement>();
  private observer?: ResizeObserver;

  override componentDidMount() {
    this.observer = new ResizeObserver(this.measure);
    this.observer.observe(this.place.current!);
  }

  override componentWillUnmount() {
    this.observer?.disconnect();
  }

  private readonly measure = () => {
    const { clientHeight = 0, scrollTop = 0 } = this.place.current ?? {};
    // A hidden list has no height; it keeps what it had.
    if (clientHeight > 0) this.setState({ height: clientHeight, top: scrollTop });
  };

  private readonly handleScroll = () => {
    const top = this.place.current?.scrollTop ?? 0;
    const { rowHeight } = this.props;
    // Drawn again when a row comes into sight, not at every pixel.
    if (Math.floor(top / rowHeight) !== Math.floor(this.state.top / rowHeight)) this.setState({ top });
  };

  override render() {
    const { rows, rowHeight, keyOf, children, label } = this.props;
    const { top, height } = this.state;
    const first = Math.max(0, Math.floor(top / rowHeight) - SPARE);
    const last = Math.min(rows.length, Math.ceil((top + height) / rowHeight) + SPARE);
    return (
      <div className="long-list" ref={this.place} onScroll={this.handleScroll}>
        <ul aria-label={label} style={{ height: rows.length * rowHeight }}>
          {rows.slice(first, last).map((row, index) => (
            <li
              key={keyOf(row)}
              aria-setsize={rows.length}
              aria-posinset={first + index + 1}
              style={{ height: rowHeight, transform: `translateY(${(first + index) * rowHeight}px)` }}
            >
              {children(row)}
            </li>
          ))}
        </ul>
      </div>
    );
  }
}
