import { Component, createRef, type Key, type ReactNode } from "react";
import "./CardGrid.css";

type OnSight = (isNear: boolean, height: number) => void;

interface PlaceProps {
  /** Pixels, until the card has been drawn once. */
  height: number;
  isFirst: boolean;
  watch(place: Element, onSight: OnSight): () => void;
  draw(): ReactNode;
}

interface PlaceState {
  isNear: boolean;
  height?: number;
}

/** The place of one card, which is empty while it is far from the screen. */
class Place extends Component<PlaceProps, PlaceState> {
  override state: PlaceState = { isNear: this.props.isFirst };
  private readonly place = createRef<HTMLLIElement>();
  private leave?: () => void;

  override componentDidMount() {
    this.leave = this.props.watch(this.place.current!, this.handleSight);
  }

  override shouldComponentUpdate(_: PlaceProps, next: PlaceState) {
    return next.isNear || this.state.isNear;
  }

  override componentWillUnmount() {
    this.leave?.();
  }

  private readonly handleSight: OnSight = (isNear, height) =>
    this.setState((state) => (isNear === state.isNear ? null : { isNear, height }));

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
  /** Stands on a line of its own behind so many cards. */
  divider?: { after: number; content: ReactNode };
  /** What the cards are, for who doesn't see them. */
  label: string;
}

/** These are in sight from the beginning, and what stands below them soon knows its place. */
const FIRST_CARDS = 4;

/** What only flies past while somebody scrolls is not worth drawing. */
const A_GLANCE = 80;

/** Cards of any height side by side. Only those near the screen are drawn: thousands cost as little as ten. */
export class CardGrid<Item> extends Component<Props<Item>> {
  private readonly callbacks = new Map<Element, OnSight>();
  private readonly arrived = new Map<Element, number>();
  private observer?: IntersectionObserver;
  private soon?: ReturnType<typeof setTimeout>;

  override componentWillUnmount() {
    clearTimeout(this.soon);
  }

  private readonly watch = (place: Element, onSight: OnSight) => {
    // Who goes on by Tab finds the next card above or below what is in sight.
    this.observer ??= new IntersectionObserver(this.handleSight, {
      root: place.closest(".ant-drawer-body"),
      rootMargin: "60% 0px",
    });
    this.callbacks.set(place, onSight);
    this.observer.observe(place);
    return () => {
      this.callbacks.delete(place);
      this.observer?.unobserve(place);
    };
  };

  private readonly handleSight = (entries: IntersectionObserverEntry[]) => {
    for (const { target, isIntersecting, boundingClientRect } of entries) {
      if (isIntersecting) this.arrived.set(target, boundingClientRect.height);
      else {
        this.arrived.delete(target);
        // Who scrolls on while typing goes on typing.
        if (!target.contains(document.activeElement))
          this.callbacks.get(target)?.(false, boundingClientRect.height);
      }
    }
    clearTimeout(this.soon);
    this.soon = setTimeout(this.showArrived, A_GLANCE);
  };

  private readonly showArrived = () => {
    for (const [place, height] of this.arrived) this.callbacks.get(place)?.(true, height);
    this.arrived.clear();
  };

  override render() {
    const { items, keyOf, children, cardHeight, divider, label } = this.props;
    const places = items.map((item, index) => (
      <Place
        key={keyOf(item)}
        height={cardHeight}
        isFirst={index < FIRST_CARDS}
        watch={this.watch}
        draw={() => children(item)}
      />
    ));
    if (divider) {
      // Among the cards: those that move from one side to the other stay as they are.
      places.splice(
        divider.after,
        0,
        <li key="divider" className="card-grid-divider" role="presentation">
          {divider.content}
        </li>,
      );
    }
    return (
      <ul className="card-grid" aria-label={label}>
        {places}
      </ul>
    );
  }
}
