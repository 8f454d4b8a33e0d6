import { expect, test } from "vitest";
import { cellsOf, sampleContext, sampleRow, sampleThing, summaryValuesOf } from "../../framework/samples";
import { vehicleDays } from "./vehicle-days";

const truck = sampleThing(1, ["fuel_consumption"], { category: 67, thing_details: { capacity: "200" } });
const electric = sampleThing(2, [], { category: 76 });
const rows = {
  sums: [
    sampleRow(1, "2026-03-01", {
      distance_travelled: 60,
      calculated_runhour: 7140,
      fuel_consumption: 9,
      speed: { avg: 31 },
    }),
    sampleRow(1, "2026-03-02", { distance_travelled: 0, calculated_runhour: 0, fuel_consumption: -4 }),
    sampleRow(1, "2026-03-03", { distance_travelled: 5, calculated_runhour: 600 }),
  ],
  levels: [
    sampleRow(1, "2026-03-01", { fuel: { initial: "50", snapshot: 45.5 } }),
    sampleRow(1, "2026-03-02", { fuel: { initial: 0, snapshot: 0 } }),
  ],
};

test("a truck has its fuel beside an electric vehicle, and its speed by the exact time", () => {
  const [ofTruck, ofElectric] = vehicleDays.build(rows, [truck, electric], sampleContext());
  expect(cellsOf(ofTruck!)).toEqual([
    ["03 Mar 2026", "5.00", "00:10:00", "-", "-", "-", "-"],
    ["02 Mar 2026", "0.00", "00:00:00", "-", "-", "0.00", "-"],
    ["01 Mar 2026", "60.00", "01:59:00", "100.00", "9.00", "91.00", "31.00"],
  ]);
  expect(summaryValuesOf(ofTruck!)).toEqual(["65.00 Km", "02:09:00 Hrs", "9.00 L", "30.23 km/Hr"]);
  expect(ofElectric!.columns).toHaveLength(4);
  expect(summaryValuesOf(ofElectric!)).toEqual(["0.00 Km", "00:00:00 Hrs", "0 km/Hr"]);
});

test("a file writes a dash for a zero", () => {
  const [section] = vehicleDays.build(rows, [truck], sampleContext({ isFile: true }));
  expect(section!.rows[1]).toMatchObject({ distance: "-", rnhr: "-", fuel_cons: "-", remaining_fuel: "-" });
});

test("the run switch takes days without run time out of the totals, too", () => {
  const towed = { sums: [sampleRow(1, "2026-03-01", { distance_travelled: 60, fuel_consumption: 9 })] };
  const [section] = vehicleDays.build(towed, [truck], sampleContext({ onlyRunDays: true }));
  expect(section!.rows).toEqual([]);
  expect(summaryValuesOf(section!)).toEqual(["0.00 Km", "00:00:00 Hrs", "0.00 L", "0 km/Hr"]);
});
