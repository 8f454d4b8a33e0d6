import { expect, test } from "vitest";
import type { Thing } from "@/data/records";
import { arrangeTrends } from "./arrange";
import { kindsOf } from "./kinds";

const plan = ["rnhr", "fuel_consumption", "enrg", "enrg_per_fuel_consumption", "fuel_consumption_per_rnhr"];
const machine = (dg_parameter_type: "normal" | "mechanical" | "fuel_only", ...keys: string[]): Thing => ({
  id: 1,
  name: "DG",
  category: 18,
  thing_details: { dg_parameter_type },
  parameters: keys.map((key) => ({ key, name: key })),
});
const tank: Thing = { id: 2, name: "Tank", category: 71, parameters: [{ key: "fuel", name: "fuel" }] };

test.each([
  [
    "ordinary machines",
    [machine("normal", "fuel")],
    false,
    false,
    "rnhr",
    "fuel_consumption enrg enrg_per_fuel_consumption fuel_consumption_per_rnhr",
  ],
  [
    "machines that haven't said yet what they measure",
    [machine("normal")],
    false,
    false,
    "rnhr",
    "fuel_consumption enrg enrg_per_fuel_consumption fuel_consumption_per_rnhr",
  ],
  [
    "ordinary machines on a wide window",
    [machine("normal", "fuel")],
    false,
    true,
    "rnhr fuel_consumption",
    "enrg enrg_per_fuel_consumption fuel_consumption_per_rnhr",
  ],
  [
    "mechanical machines with a fuel sensor",
    [machine("mechanical", "fuel")],
    false,
    false,
    "rnhr fuel_consumption",
    "",
  ],
  ["mechanical machines without one", [machine("mechanical", "rpm")], false, false, "rnhr", ""],
  [
    "machines without fuel",
    [machine("normal", "rpm")],
    false,
    false,
    "rnhr enrg",
    "enrg_per_fuel_consumption fuel_consumption_per_rnhr",
  ],
  [
    "a mixed fleet",
    [machine("mechanical", "fuel"), machine("normal", "fuel")],
    false,
    true,
    "rnhr fuel_consumption",
    "enrg enrg_per_fuel_consumption fuel_consumption_per_rnhr",
  ],
  ["an open tank", [tank], true, false, "fuel_consumption", ""],
])("trends of %s", (_name, shown, isCardOpen, isWide, upper, lower) => {
  const arranged = arrangeTrends(plan, kindsOf(shown, isCardOpen), isWide);
  expect(arranged.upper.join(" ")).toBe(upper);
  expect(arranged.lower.join(" ")).toBe(lower);
});
