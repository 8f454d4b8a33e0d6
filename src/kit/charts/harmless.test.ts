import { expect, test } from "vitest";
import { withHarmlessTexts } from "./harmless";

test.each([
  ["m<sup>3</sup>", "m<sup>3</sup>"],
  ['<a href="https://else.example">L</a><img src="https://else.example/x">', "L"],
  ['<b style="position:fixed">kW</b>', "<b>kW</b>"],
  ["<i>&lt;img src=x&gt;</i>", "<i>&lt;img src=x&gt;</i>"],
])("the unit %s", (unit, shown) => {
  const optionsOf = (text: string) => ({
    title: { text },
    subtitle: { text },
    // Things and customers stand on it by their names.
    xAxis: { categories: [text, "DG 1"], plotBands: [{ from: 0, to: 1, label: { text } }] },
    yAxis: [{ title: { text }, min: 0, plotLines: [{ value: 1, label: { text } }] }],
    tooltip: { valuePrefix: text, valueSuffix: text },
    series: [
      { type: "line" as const, name: text, tooltip: { valueSuffix: text }, data: [[1, 2], null] },
      { type: "pie" as const, data: [{ name: text, y: 1 }, null] },
      { type: "pie" as const, data: [[text, 1] as [string, number]] },
    ],
  });
  expect(withHarmlessTexts(optionsOf(unit))).toEqual(optionsOf(shown));
});
