import { type ReactNode, useEffect, useLayoutEffect, useRef, useState } from "react";
import { PIN_SIZE } from "@/data/categories/pins";
import type { DrawnMap } from "./DrawnMap";
import type { Position } from "./geometry";

interface Props {
  map: DrawnMap;
  at: Position;
  children: ReactNode;
}

/** Between a card and its pin, and between a card and the map's edge. */
const GAP = 8;

/** Information beside a pin: above it, or below where there is no room. It goes along with the map. */
export function MapCard({ map, at, children }: Props) {
  const card = useRef<HTMLDivElement>(null);
  const [, redraw] = useState(0);
  useEffect(() => map.onMove(() => redraw((turn) => turn + 1)), [map]);
  useLayoutEffect(() => {
    const { offsetWidth: width, offsetHeight: height, offsetParent, style } = card.current!;
    const [left, top] = map.pixelsOf(at);
    const above = top - PIN_SIZE[1] - GAP - height;
    const rightmost = (offsetParent?.clientWidth ?? 0) - width - GAP;
    style.left = `${Math.max(Math.min(left - width / 2, rightmost), GAP)}px`;
    style.top = `${above < GAP ? top + GAP : above}px`;
  });
  return (
    <div className="klvr-map-card" ref={card}>
      {children}
    </div>
  );
}
