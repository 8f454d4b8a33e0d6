import { expect, it } from "vitest";
import type { Mission } from "@/data/records";
import { getPanelData, type PanelOptions } from "./panel-record";

const options: PanelOptions = {
  level: "smoothed",
  estimate: "never",
  lastRun: ["rnhr", "fuel_consumption", "enrg"],
};

const idle: Mission = {
  Id: 1,
  StartDate: "2026-03-10T09:00:00Z",
  EndDate: "2026-03-10T10:00:00Z",
  Devices: [1],
  Details: {
    aggregate_data: { calculated_runhour: { sum: 3600 }, fuel_consumption: { sum: 0 }, enrg: { sum: 0 } },
  },
};

it.each<[string, Partial<PanelOptions>, Mission[], string[]]>([
  ["a run of no time, if it never ran", {}, [], ["00 : 00 Hrs", "NA", "NA"]],
  ["nothing then, where the page wants it so", { hidesMissingRun: true }, [], []],
  ["a run's zeros", {}, [idle], ["01 : 00 Hrs", "0.00", "0.00 kWh"]],
  [
    "litres where no machine tells its unit",
    { fuelUnit: "L" },
    [idle],
    ["01 : 00 Hrs", "0.00 L", "0.00 kWh"],
  ],
  ["NA for no litres, if it should", { hidesZeroFuel: true }, [idle], ["01 : 00 Hrs", "NA", "0.00 kWh"]],
  ["NA for no energy, if it should", { hidesZeroEnergy: true }, [idle], ["01 : 00 Hrs", "0.00", "NA"]],
])("the card of a machine shows %s", (_name, choice, missions, expected) => {
  const { lastTripDetails } = getPanelData({
    thing: { id: 1, name: "DG 1", category: 18 },
    row: { thing_id: 1, time: 0, data: {} },
    digest: { param_data: [] },
    missions,
    options: { ...options, ...choice },
  });
  expect(lastTripDetails?.paramDetails?.map(({ value }) => value)).toEqual(expected);
});

it("a fuel tank of unknown size tells its level in per cent", () => {
  const { tankFigures } = getPanelData({
    thing: { id: 1, name: "Tank", category: 71, parameters: [{ key: "fuel", name: "Fuel", unit: "%" }] },
    row: { thing_id: 1, time: 1, data: { fuel: 54 } },
    digest: { param_data: [] },
    options: { ...options, lastRun: [] },
  });
  expect(tankFigures[0]!.value).toBe("54.00 %");
});
