import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { Highcharts } from "@/kit/charts/library";
import { textsOf } from "@/kit/fake-user";
import { Dial } from "./Dial";
import { GeneratorGauges } from "./GeneratorGauges";
import { shownValue } from "./shown";

test("the needle follows what the machine says, on a scale that ends where its own does", () => {
  const dialOf = (value: number, max: number) => {
    const main = { name: "Voltage", value, unit: "V", min: 0, max };
    return <Dial main={main} shown={shownValue(main)} isLarge />;
  };
  const drawn = () => {
    const { series, yAxis } = Highcharts.charts.at(-1)!;
    const { min, max } = yAxis[0]!.getExtremes();
    return [screen.getByText(/\d\.\d\d$/).textContent, series[0]!.points[0]!.y, min, max];
  };
  const { rerender } = render(dialOf(180, 270));
  expect(drawn()).toEqual(["180.00", 180, 0, 270]);
  rerender(dialOf(231.5, 270));
  expect(drawn()).toEqual(["231.50", 231.5, 0, 270]);
  // Another machine has another scale.
  rerender(dialOf(400, 515));
  expect(drawn()).toEqual(["400.00", 400, 0, 515]);
});

test("the scale of a power factor has 1 at its top, and falls to 0 on both sides", () => {
  const pf = { name: "Power Factor", value: 1.8, unit: "", min: 0, max: 2, on_off_status: "1" };
  const { container } = render(
    <GeneratorGauges generator_obj={{ main: { pf }, phase: {}, minorParams: [] }} />,
  );
  const marks = textsOf(".highcharts-yaxis-labels text", container).filter(Boolean);
  expect([marks, textsOf(".gauge-reading", container)]).toEqual([["0", "1", "0"], ["Leading0.80Lagging"]]);
});
