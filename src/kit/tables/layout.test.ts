import { expect, test } from "vitest";
import type { TableListProps } from "./columns";
import { layoutFor } from "./layout";

const cards = { horizontalScroll: false };

test.each<[width: number, columns: number, props: TableListProps, layout: string]>([
  [300, 9, {}, "large"],
  [1001, 5, cards, "large"],
  [1000, 5, cards, "medium"],
  [501, 5, cards, "medium"],
  [500, 5, cards, "small"],
  [300, 3, cards, "large"],
  [300, 5, { ...cards, breakPoint: 200 }, "large"],
  [300, 5, { ...cards, smallTable: false }, "medium"],
  [300, 5, { ...cards, smallTable: false, mediumTable: false }, "large"],
  [800, 5, { ...cards, mediumTable: false }, "small"],
  [1200, 5, { ...cards, largeTable: false, isGrouped: true }, "grouped"],
  [800, 5, { ...cards, isGrouped: true }, "grouped"],
  [800, 5, { ...cards, isGrouped: true, smallTable: false }, "large"],
])("%i px, %i columns, %o: %s", (width, count, props, layout) => {
  const columns = Array.from({ length: count }, () => ({}));
  expect(layoutFor(width, { ...props, columns })).toBe(layout);
});
