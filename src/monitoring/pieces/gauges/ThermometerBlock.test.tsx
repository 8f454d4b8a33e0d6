import { render, screen } from "@testing-library/react";
import { expect, test } from "vitest";
import { ThermometerBlock } from "./ThermometerBlock";

test.each([
  [32, "32"],
  [140, "140"],
  [248, "248"],
  // Beyond the scale the column ends with it.
  [300, "248"],
])("the column of %d °F ends at the mark %s", (value, mark) => {
  const { container } = render(
    <ThermometerBlock main={{ name: "Coolant", value, unit: "°F", min: 32, max: 248 }} />,
  );
  const heightOf = (part: Element) => Number(part.getAttribute("y"));
  const toMark = heightOf(screen.getByText(mark)) - heightOf(container.querySelector("rect")!);
  // A text stands with its middle at its mark.
  expect(toMark).toBeCloseTo(4);
  expect(heightOf(screen.getByText("248"))).toBeLessThan(heightOf(screen.getByText("32")));
});
