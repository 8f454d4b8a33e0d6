import { type KeyboardEvent, type PointerEvent, type ReactNode, useRef, useState } from "react";
import HolderOutlined from "@ant-design/icons/HolderOutlined";
import { classes } from "@/kit/controls/classes";
import "./ReorderableList.css";

interface Props<Item> {
  items: Item[];
  setItems: (items: Item[]) => void;
  renderTitle: (item: Item) => ReactNode;
}

function moved<Item>(items: Item[], from: number, to: number): Item[] {
  const order = [...items];
  order.splice(to, 0, ...order.splice(from, 1));
  return order;
}

const steps = new Map([
  ["ArrowUp", -1],
  ["ArrowDown", 1],
]);

/** A list whose entries are dragged by their grips, or moved with the arrow keys. */
export function ReorderableList<Item extends { dataIndex: string | number; title?: string }>({
  items,
  setItems,
  renderTitle,
}: Props<Item>) {
  const [drag, setDrag] = useState<{ from: number; to: number }>();
  const list = useRef<HTMLUListElement>(null);
  const shown = drag ? moved(items, drag.from, drag.to) : items;

  const begin = (event: PointerEvent, from: number) => {
    // The list follows the finger: the entry's own element changes its place meanwhile.
    list.current?.setPointerCapture(event.pointerId);
    setDrag({ from, to: from });
  };
  const follow = ({ clientY }: PointerEvent) => {
    if (!drag) return;
    const rows = [...list.current!.children];
    const below = rows.findIndex((row) => clientY < row.getBoundingClientRect().bottom);
    const to = below < 0 ? rows.length - 1 : below;
    if (to !== drag.to) setDrag({ ...drag, to });
    rows[to]?.scrollIntoView({ block: "nearest" });
  };
  const drop = ({ clientX, clientY }: PointerEvent) => {
    const place = list.current!.getBoundingClientRect();
    const isInside =
      clientX >= place.left && clientX <= place.right && clientY >= place.top && clientY <= place.bottom;
    if (drag && isInside && drag.from !== drag.to) setItems(shown);
    setDrag(undefined);
  };
  const step = (event: KeyboardEvent, from: number) => {
    const to = from + (steps.get(event.key) ?? 0);
    if (to === from || to < 0 || to >= items.length) return;
    event.preventDefault();
    setItems(moved(items, from, to));
    requestAnimationFrame(() => list.current?.children[to]?.scrollIntoView({ block: "nearest" }));
  };

  return (
    <ul
      id="reorderable-list"
      className="klvr-reorderable-list"
      ref={list}
      onPointerMove={follow}
      onPointerUp={drop}
      onPointerCancel={() => setDrag(undefined)}
    >
      {shown.map((item, index) => (
        <li
          key={item.dataIndex}
          className={classes("reorderable-list-item", drag?.to === index && "dragging")}
        >
          <button
            type="button"
            aria-label={`Move ${item.title}`}
            onPointerDown={(event) => begin(event, index)}
            onKeyDown={(event) => step(event, index)}
          >
            <HolderOutlined />
          </button>
          {renderTitle(item)}
        </li>
      ))}
    </ul>
  );
}
