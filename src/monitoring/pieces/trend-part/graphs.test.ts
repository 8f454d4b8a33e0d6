import { expect, test } from "vitest";
import { levelChart } from "./description";
import { trendGraph } from "./graphs";

test.each([
  [0, "Down"],
  [1, "Up"],
  // Of a day with an outage of two hours.
  [0.917, "91.70 %"],
])("an availability of %d reads %s", (value, text) => {
  const chart = levelChart("Availability", "avl_st", { name: "Availability", words: ["Down", "Up"] });
  const thing = { id: 7, name: "Meter", category: 77 };
  const { series_data } = trendGraph(thing, chart, { avl_st: [[0, value]] }, { title: "Date", height: 150 });
  const [{ tooltip }] = series_data as [{ tooltip: { pointFormatter(this: { y: number }): string } }];
  expect(tooltip.pointFormatter.call({ y: value })).toContain(`Availability: </td><td><b>&nbsp;${text}<`);
});
