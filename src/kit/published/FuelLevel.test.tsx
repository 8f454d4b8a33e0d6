import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { FuelLevel } from "./FuelLevel";

test.each([
  [{}, "70L35.00L", "50px"],
  [{ tankLevel: 120 }, "70L70.00L", "120px"],
  [{ tankCapacity: 0 }, "", "0px"],
])("a tank tells its litres, and none where it has no room for any: %o", (quantities, texts, fill) => {
  const { container } = render(<FuelLevel {...quantities} />);
  expect(container.textContent).toBe(texts);
  expect(container.querySelector<HTMLElement>(".tank-fill")?.style.height).toBe(fill);
});
