import type { ComponentProps } from "react";
import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { textsOf } from "@/kit/fake-user";
import { FuelBlock } from "./gauges/FuelBlock";
import { Tank } from "./generator-view/Tank";
import { CardTank } from "./panel-card/CardTank";

const view = {
  thing: { id: 7, name: "DG 7", category: 18 },
  row: { thing_id: 7, time: 0, data: { fuel: 40 } },
  options: { level: "sensor" },
  units: {},
} as unknown as ComponentProps<typeof Tank>;
const data = { tankData: { tank_level: 40 }, tankFigures: [] } as unknown as ComponentProps<
  typeof CardTank
>["data"];

test("a generator whose tank's size nobody knows tells its level on its page and on its card", () => {
  const { container } = render(
    <>
      <Tank {...view} />
      <CardTank data={data} />
    </>,
  );
  const drawn = [...container.querySelectorAll(".tank-drawing")].map(({ textContent }) => textContent);
  expect(drawn).toEqual(["40.00 %", "40.00 %"]);
  const heightOf = (part: Element) => Number.parseFloat((part as HTMLElement).style.height);
  for (const tank of container.querySelectorAll(".tank")) {
    expect(heightOf(tank.querySelector(".tank-fill")!) / heightOf(tank)).toBeCloseTo(0.4);
  }
});

test("runs that could not be loaded are only missed where the tank says how long its fuel lasts", () => {
  const missions = { kind: "failed", message: "Unable to load data!" } as const;
  const { container, rerender } = render(<Tank {...view} missions={missions} />);
  expect(textsOf("[role=alert], dt", container)).toEqual(["Last Fuel Filled"]);
  rerender(<Tank {...view} missions={missions} options={{ level: "sensor", estimate: "all runs" }} />);
  expect(textsOf("[role=alert]", container).join()).toContain("The estimated runhour could not be loaded.");
});

test("a tank of known size tells its litres and per cent, and where it is drawn plainly its litres alone", () => {
  const tank = { ...view, thing: { ...view.thing, thing_details: { capacity: 1000 } } };
  const { container } = render(
    <>
      <Tank {...tank} />
      <Tank {...tank} options={{ level: "sensor", isPlain: true }} />
    </>,
  );
  expect(textsOf(".tank-drawing", container)).toEqual(["1000L400.00L(40.00 %)", "1000L400.00L"]);
});

test.each([
  ["an empty tank has no level beside it, or 0 L where it is drawn plainly", 0, ["1000L", "1000L0 L"]],
  ["a tank whose level nobody knows doesn't pass for empty", "", ["1000LNA", "1000LNA"]],
])("%s", (_name, fuel, drawn) => {
  const thing = { ...view.thing, thing_details: { capacity: 1000 } };
  const tank = { ...view, thing, row: { ...view.row, data: { fuel } } };
  const { container } = render(
    <>
      <Tank {...tank} />
      <Tank {...tank} options={{ level: "sensor", isPlain: true }} />
    </>,
  );
  expect(textsOf(".tank-drawing", container)).toEqual(drawn);
});

test.each([
  [200, 40, 4, "80.00 L / 200.00 L"],
  [200, undefined, 0, "NA / 200.00 L"],
  ["", 100, 10, "100.00 %"],
])(
  "beside the dials, a tank for %j litres with %j per cent in it has %d of ten bars filled, and reads %s",
  (capacity, percent, bars, text) => {
    const fuel = { capacity, percent, last_fuel_filled: { value: "", date: "" } };
    const { container } = render(<FuelBlock fuel={fuel} />);
    expect(container.querySelectorAll(".fuel-bars .filled")).toHaveLength(bars);
    expect(container.querySelector("strong")!.textContent).toBe(text);
  },
);
