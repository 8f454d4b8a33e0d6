import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { LastRun } from "./LastRun";

const ofPlan = ["enrg", "calculated_runhour", "load_percentage", "fuel_consumption"];
const trip = {
  heading: "Last DG Run Details",
  date: "",
  paramDetails: ofPlan.map((key) => ({ key, name: key, value: `${key} 1` })),
  tripLoad: false,
};

it.each([
  ["with all sensors", {}, ofPlan],
  ["with fuel alone", { isPanelOnlyFuel: true }, ["calculated_runhour", "fuel_consumption"]],
  ["without any", { isPanelMechanical: true }, ["calculated_runhour"]],
  ["without fuel", { isWithoutFuel: true }, ["enrg", "calculated_runhour", "load_percentage"]],
])("the last run of a set %s, in the order of the plan", (_name, flags, expected) => {
  render(<LastRun trip={trip} {...flags} />);
  expect(screen.getAllByText(/ 1$/).map(({ textContent }) => textContent)).toEqual(
    expected.map((key) => `${key} 1`),
  );
});
