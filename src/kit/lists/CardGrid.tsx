import { Component, createRef, type Key, type ReactNode } from "react";
import { classes } from "@/kit/controls/classes";
import "./CardGrid.css";

interface PlaceProps {
  /** Pixels, until the card has been drawn once. */
  height: number;
  watch(place: Element, onSight: (isNear: boolean) => void): () => void;
  draw(): ReactNode;
}

interface PlaceState {
  isNear: boolean;
  height?: number;
}

/** What only flies past while somebody scrolls is not worth drawing. */
const A_GLANCE = 80;

/** The place of one card, which is empty while it is far from the screen. */
class Place extends Component<PlaceProps, PlaceState> {
  override state: PlaceState = { isNear: false };
  private readonly place = createRef<HTMLLIElement>();
  private leave?: () => void;
  private soon?: ReturnType<typeof setTimeout>;

  override componentDidMount() {
    this.leave = this.props.watch(this.place.current!, this.handleSight);
  }

  override shouldComponentUpdate(_: PlaceProps, next: PlaceState) {
    return next.isNear || this.state.isNear;
  }

  override componentWillUnmount() {
    this.leave?.();
    clearTimeout(this.soon);
  }

  private readonly handleSight = (isNear: boolean) => {
    clearTimeout(this.soon);
    if (isNear) this.soon = setTimeout(() => this.setState({ isNear }), A_GLANCE);
    else if (this.state.isNear) this.setState({ isNear, height: this.place.current?.offsetHeight });
  };

  override render() {
    const { isNear, height = this.props.height } = this.state;
    return (
      <li ref={this.place} className={isNear ? undefined : "empty"} style={isNear ? undefined : { height }}>
        {isNear && this.props.draw()}
      </li>
    );
  }
}

interface Props<Item> {
  items: readonly Item[];
  keyOf(item: Item): Key;
  children(item: Item): ReactNode;
  /** About how high a card is, in pixels. */
  cardHeight: number;
  className?: string;
  /** What the cards are, for who doesn't see them. */
  label: string;
}

/** Cards of any height side by side. Only those near the screen are drawn: thousands cost as little as ten. */
export class CardGrid<Item> extends Component<Props<Item>> {
  private readonly callbacks = new Map<Element, (isNear: boolean) => void>();
  private observer?: IntersectionObserver;

  private readonly watch = (place: Element, onSight: (isNear: boolean) => void) => {
    this.observer ??= new IntersectionObserver(this.tell, { rootMargin: "60% 0px" });
    this.callbacks.set(place, onSight);
    this.observer.observe(place);
    return () => {
      this.callbacks.delete(place);
      this.observer?.unobserve(place);
    };
  };

  private readonly tell = (entries: IntersectionObserverEntry[]) => {
    for (const { target, isIntersecting } of entries) this.callbacks.get(target)?.(isIntersecting);
  };

  override render() {
    const { items, keyOf, children, cardHeight, className, label } = this.props;
    return (
      <ul className={classes("card-grid", className)} aria-label={label}>
        {items.map((item) => (
          <Place key={keyOf(item)} height={cardHeight} watch={this.watch} draw={() => children(item)} />
        ))}
      </ul>
    );
  }
}
