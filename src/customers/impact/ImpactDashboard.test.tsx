import { act, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { fakeAnswers } from "@/data/requests/fake-answers";
import { press, textsOf } from "@/kit/fake-user";
import { figuresOf } from "./figures";
import { ImpactDashboard } from "./ImpactDashboard";

afterEach(() => vi.unstubAllGlobals());

test("anybody reads how many things there are in each country, and what they have brought", async () => {
  const statistics = {
    machines_connected: 12_000,
    operational_monitored: 5400,
    triggers: 77,
    operational_reduced: 36_060,
    things_location_data: { AE: 40, IN: 900 },
  };
  const answers = { "/customers/1/statistics": { status: "failure", message: "Too busy." } };
  vi.stubGlobal("fetch", fakeAnswers(answers).fetch);
  await act(async () => render(<ImpactDashboard />));
  await screen.findByText(/Too busy/);
  expect(textsOf("li")).toEqual([]);
  Object.assign(answers["/customers/1/statistics"], { ...statistics, status: "success" });
  await press("Try again");
  await vi.waitFor(() => expect(textsOf("circle")).toEqual(["IN: 900", "AE: 40"]));
  expect(textsOf("li")).toEqual([
    "12000Connected Machines",
    "01 : 30 HrsOperational Hours Monitored",
    "77Actionable Triggers",
    "10 : 01 HrsOperational Man Hour Reduced",
  ]);
  // Before there is any, each figure is none.
  expect(figuresOf({}).map(({ value }) => value)).toEqual([0, "00:00", 0, "00:00"]);
});
