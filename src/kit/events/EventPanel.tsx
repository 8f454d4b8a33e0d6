import { type ReactNode, useState } from "react";
import { AntButton } from "@/kit/controls/AntButton";
import { AntOption } from "@/kit/controls/AntOption";
import { AntSelect } from "@/kit/controls/AntSelect";
import { classes } from "@/kit/controls/classes";
import { ListEnd } from "@/kit/tables/ListEnd";
import "./EventPanel.css";

/** Where "View More" leads. */
export const ALL_NOTIFICATIONS = "/dg-monitoring/notifications";

export interface EventChoice {
  id: number;
  name: string;
  /** Nothing is shown for none. */
  count?: number;
}

export interface EventRow {
  title: ReactNode;
  caption: ReactNode;
}

interface RowsProps<Item> {
  items: readonly Item[];
  rowOf: (item: Item) => EventRow;
}

interface Props<Item> extends RowsProps<Item> {
  choices: readonly EventChoice[];
  chosen?: number;
  onChoose: (id: number) => void;
  /** The types as a row of buttons instead of a select. */
  hasButtons?: boolean;
  /** In place of the list when it has no items. */
  empty?: ReactNode;
  onViewMore?: () => void;
  className?: string;
  /** Stands between the choice and the list. */
  children?: ReactNode;
}

const STEP = 50;

const nameOf = ({ name, count }: EventChoice) => (
  <>
    <span className="event-type">{name}</span>
    {count !== undefined && <span className="event-count">{count}</span>}
  </>
);

/** As many rows as anybody has scrolled to: a busy fleet has thousands of events. */
function Rows<Item>({ items, rowOf }: RowsProps<Item>) {
  const [shown, setShown] = useState(STEP);
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard has to be able to scroll it
    <section className="notification-tab" aria-label="Events" tabIndex={0}>
      <ul>
        {items
          .slice(0, shown)
          .map(rowOf)
          .map(({ title, caption }, index) => (
            // Events have no ids of their own.
            // oxlint-disable-next-line react/no-array-index-key
            <li key={index} className="tab-data-container">
              <div className="event-title">{title}</div>
              <div className="event-caption">{caption}</div>
            </li>
          ))}
      </ul>
      {items.length > shown && <ListEnd onSight={() => setShown((last) => last + STEP)} />}
    </section>
  );
}

/** Events of one type, and the choice of that type. */
export function EventPanel<Item>(props: Props<Item>) {
  const { choices, chosen, onChoose, hasButtons, items, rowOf, empty } = props;
  return (
    <div className={classes("event-panel", props.className)}>
      {hasButtons ? (
        <div className="event-types">
          {choices.map((choice) => (
            <AntButton
              key={choice.id}
              className={classes("event-button", choice.id === chosen && "activated")}
              aria-pressed={choice.id === chosen}
              onClick={() => onChoose(choice.id)}
            >
              {nameOf(choice)}
            </AntButton>
          ))}
        </div>
      ) : (
        <AntSelect
          className="notify-select"
          aria-label="Type of events"
          value={chosen}
          onChange={onChoose}
          getPopupContainer={(select: HTMLElement) => select.parentElement!}
        >
          {choices.map((choice) => (
            <AntOption key={choice.id} value={choice.id}>
              {nameOf(choice)}
            </AntOption>
          ))}
        </AntSelect>
      )}
      {props.children}
      {items.length > 0 ? <Rows key={chosen} items={items} rowOf={rowOf} /> : empty}
      {props.onViewMore && (
        <div className="view-more-button-container">
          <button type="button" className="klvr-button-link view-more-class" onClick={props.onViewMore}>
            View More
          </button>
        </div>
      )}
    </div>
  );
}
