import { type PointerEvent, useMemo, useState } from "react";
import MinusOutlined from "@ant-design/icons/MinusOutlined";
import PlusOutlined from "@ant-design/icons/PlusOutlined";
import { clamp } from "es-toolkit";
import { placeOfCountry, WORLD_SIZE, worldPath } from "./world";
import "./WorldBubbles.css";

interface Props {
  /** What is counted. */
  name: string;
  /** By the two-letter code of a country. */
  counts: Readonly<Record<string, number>>;
}

const { width, height } = WORLD_SIZE;
const DEEPEST = 16;
const [LEAST_RADIUS, MOST_RADIUS] = [4, 0.06 * height];

/** Their areas follow their counts; the small ones lie on top. */
function bubblesOf(counts: Props["counts"]) {
  const counted = Object.entries(counts)
    .filter(([, count]) => count > 0)
    .sort(([, one], [, other]) => other - one);
  return counted.flatMap(([code, count]) => {
    const at = placeOfCountry(code);
    const radius = LEAST_RADIUS + (MOST_RADIUS - LEAST_RADIUS) * Math.sqrt(count / counted[0]![1]);
    return at ? [{ text: `${code}: ${count}`, at, radius }] : [];
  });
}

/** The view never leaves the world. */
const viewAt = (zoom: number, x: number, y: number) => ({
  zoom,
  x: clamp(x, width / 2 / zoom, width - width / 2 / zoom),
  y: clamp(y, height / 2 / zoom, height - height / 2 / zoom),
});

/** A plain map of the world with a bubble on each counted country. It needs no map service. */
export function WorldBubbles({ name, counts }: Props) {
  const bubbles = useMemo(() => bubblesOf(counts), [counts]);
  const [{ zoom, x, y }, setView] = useState(viewAt(1, 0, 0));
  const [hovered, setHovered] = useState<string>();
  const drag = ({ buttons, movementX, movementY, currentTarget }: PointerEvent<SVGSVGElement>) => {
    if (buttons !== 1) return;
    const perPixel = width / zoom / currentTarget.clientWidth;
    setView((view) => viewAt(zoom, view.x - movementX * perPixel, view.y - movementY * perPixel));
  };
  // The first step leads to where most of it is.
  const [towardsX, towardsY] = (zoom === 1 && bubbles[0]?.at) || [x, y];
  return (
    <figure className="world-bubbles" aria-label={name} data-zoomed={zoom > 1 || undefined}>
      <svg
        viewBox={[x - width / 2 / zoom, y - height / 2 / zoom, width / zoom, height / zoom].join(" ")}
        onPointerMove={drag}
      >
        <path d={worldPath} />
        {bubbles.map(({ text, at, radius }) => (
          <circle
            key={text}
            cx={at[0]}
            cy={at[1]}
            r={radius / Math.sqrt(zoom)}
            onPointerEnter={() => setHovered(text)}
          >
            <title>{text}</title>
          </circle>
        ))}
      </svg>
      <figcaption>
        <button
          type="button"
          className="klvr-button"
          aria-label="Zoom in"
          disabled={zoom === DEEPEST}
          onClick={() => setView(viewAt(zoom * 2, towardsX, towardsY))}
        >
          <PlusOutlined aria-hidden />
        </button>
        <button
          type="button"
          className="klvr-button"
          aria-label="Zoom out"
          disabled={zoom === 1}
          onClick={() => setView(viewAt(zoom / 2, x, y))}
        >
          <MinusOutlined aria-hidden />
        </button>
        <output>{hovered}</output>
      </figcaption>
    </figure>
  );
}
