import { Component, createRef, type ReactNode } from "react";

interface Props {
  className?: string;
  children: ReactNode;
}

/**
 * For what costs much to draw and changes by itself, such as the charts of a live page: it is
 * drawn once, and then follows as long as it is in sight.
 */
export class InSight extends Component<Props> {
  private readonly place = createRef<HTMLDivElement>();
  private observer?: IntersectionObserver;
  private isSeen = true;

  override componentDidMount() {
    this.observer = new IntersectionObserver(this.handleSight);
    this.observer.observe(this.place.current!);
  }

  override shouldComponentUpdate() {
    return this.isSeen;
  }

  override componentWillUnmount() {
    this.observer?.disconnect();
  }

  private readonly handleSight = (entries: IntersectionObserverEntry[]) => {
    const wasSeen = this.isSeen;
    this.isSeen = entries[entries.length - 1]!.isIntersecting;
    // What it missed comes now.
    if (this.isSeen && !wasSeen) this.forceUpdate();
  };

  override render() {
    const { className, children } = this.props;
    return (
      <div ref={this.place} className={className}>
        {children}
      </div>
    );
  }
}
