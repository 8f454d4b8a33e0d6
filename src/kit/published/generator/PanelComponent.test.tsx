import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { PanelComponent } from "./PanelComponent";

const panelOf = (readings: [name: string, data: string][]) => (
  <PanelComponent
    icons={readings.map(([name]) => name)}
    data={{
      parameterValues: readings.map(([name, data]) => ({ icon: name, value: { name, data } })),
      lastTripDetails: { paramDetails: readings.map(([icon, value]) => ({ icon, value })) },
    }}
  />
);

test("of cells that share a name or a picture, none of the generator before stays", () => {
  const before = panelOf([
    ["volt", "230 V"],
    ["volt", "231 V"],
    ["current", "5 A"],
  ]);
  const { container, rerender } = render(before);
  rerender(panelOf([["current", "6 A"]]));
  const cells = [...container.querySelectorAll(".panel-cell")].map((cell) => cell.textContent.trim());
  expect(cells).toEqual(["6 A", "6 A"]);
  expect(container.querySelectorAll(".panel-icons img")).toHaveLength(1);
});
