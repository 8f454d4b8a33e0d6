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
    yAxis: [{ title: { text }, min: 0 }],
    series: [
      { type: "line" as const, name: text, tooltip: { valueSuffix: text }, data: [[1, 2], null] },
      { type: "pie" as const, data: [{ name: text, y: 1 }, null] },
      { type: "pie" as const, data: [[text, 1] as [string, number]] },
    ],
  });
  expect(withHarmlessTexts(optionsOf(unit))).toEqual(optionsOf(shown));
});
