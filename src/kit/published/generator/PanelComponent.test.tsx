import { render } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { press } from "@/kit/fake-user";
import type { PanelData } from "./panel-data";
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

test("the card of a generator tells all that its holder knows of it, and hands on a confirmed command", async () => {
  const executeCommand = vi.fn();
  const data: PanelData = {
    thingValue: { thing_name: "Khed DG 1", date: "01 Mar 2026, 10:00" },
    dgStatus: "1",
    commandStatus: { dg_stop: { status: "allowed" } },
    runningStatus: "Running",
    tankData: { tank_capacity: 200, tank_level: 40 },
    estimatedRunhourLastFuelFilledValue: [{ name: "Last Fuel Filled", value: "45 L" }],
    lastFuelFilledTime: "27 Feb 2026, 09:30",
    lifetimeRunhourDataValue: [{ name: "Lifetime Runhour", value: "1234 Hrs" }],
    lastTripDetails: { heading: "Last Run", date: Date.parse("2026-02-28T07:00Z") / 1000 },
  };
  const { container, rerender } = render(<PanelComponent data={data} executeCommand={executeCommand} />);
  const texts = () => container.textContent.replace(/\s+/g, " ");
  expect(texts()).toBe(
    "Khed DG 1 01 Mar 2026, 10:00Running200L80.00L" +
      "45 LLast Fuel Filled(Filled on 27 Feb 2026, 09:30 )1234 HrsLifetime Runhour" +
      "Last Run 28 Feb 2026, 07:00No Trip Found",
  );
  await press("Start and stop the DG");
  await press("Apply Changes");
  expect(executeCommand.mock.calls).toEqual([["dg_stop", ""]]);
  const lastTripDetails = { ...data.lastTripDetails, paramDetails: [{ icon: "clock", value: "2 Hrs" }] };
  rerender(<PanelComponent data={{ ...data, lastFuelFilledTime: "NA", lastTripDetails }} />);
  expect(texts()).not.toContain("Filled on");
  expect(texts()).toMatch(/Last Run 28 Feb 2026, 07:00 2 Hrs$/);
});
