import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, expect, test, vi } from "vitest";
import { setUserZone } from "@/data/time";
import { HourlyHeatmap } from "./HourlyHeatmap";
import { colourOf, hourBoxes } from "./hours";

setUserZone("Asia/Kolkata");
afterEach(() => setUserZone("Asia/Kolkata"));

const noon = Date.parse("2026-03-01T12:00:00+05:30") / 1000;

test.each([
  ["#50D99E", [100, 100.5, "100.00"]],
  ["#FC941D", [90.01, "97.50"]],
  ["#EE492F", [90, 60]],
  ["#781D0F", [59.99, -1, "NA"]],
])("%s stands for %j", (colour, values) => {
  for (const value of values) expect(colourOf(value)).toBe(colour);
});

test("the first entry of an hour decides; an hour without one has no colour", () => {
  const data = [
    { time: noon + 60, value: 100, tooltip_text: "first" },
    { time: noon + 30, value: 10, tooltip_text: "second" },
    // At its very start. The hour before has none.
    { time: noon + 2 * 3600, value: 95, tooltip_text: "third" },
  ];
  const boxes = hourBoxes(noon, data, "No Data");
  expect(boxes.slice(11, 15)).toEqual([
    { hour: noon - 3600, text: "11:00 No Data", colour: undefined, isAfternoon: false },
    { hour: noon, text: "12:00 first", colour: "#50D99E", isAfternoon: true },
    { hour: noon + 3600, text: "13:00 No Data", colour: undefined, isAfternoon: true },
    { hour: noon + 2 * 3600, text: "14:00 third", colour: "#FC941D", isAfternoon: true },
  ]);
  // A page that keeps a clock of its own: noon in India is 06:30 there.
  expect(hourBoxes(noon, data, "No Data", "UTC").flatMap(({ colour, text }) => (colour ? text : []))).toEqual(
    ["06:00 first", "08:00 third"],
  );
});

test.each([
  ["2026-03-29", 23],
  ["2026-10-25", 25],
])("%s has %i hours in London", (date, hours) => {
  setUserZone("Europe/London");
  expect(hourBoxes(Date.parse(`${date}T12:00:00Z`) / 1000, [], "")).toHaveLength(hours);
});

test("an hour stays chosen until another day is shown", () => {
  const onHourClick = vi.fn();
  const props = {
    ...{ data: [{ time: noon, value: 70 }], colors: [], defaultTooltipText: "No Data", onHourClick },
    avgDataAvailabilityPercent: "97.50 %",
  };
  const { rerender } = render(<HourlyHeatmap {...props} day={noon} />);
  const pressed = () => screen.queryAllByRole("button", { pressed: true }).map((box) => box.ariaLabel);

  screen.getByText("01 March, 2026");
  screen.getByText("(Avg Data Availability : 97.50 %)");
  fireEvent.click(screen.getByRole("button", { name: "13:00 No Data" }));
  fireEvent.click(screen.getByRole("button", { name: "15:00 No Data" }));
  expect(onHourClick.mock.calls).toEqual([[noon + 3600], [noon + 3 * 3600]]);
  // From there the keyboard goes on.
  const box = screen.getByRole("button", { name: "13:00 No Data" });
  for (const key of ["ArrowRight", "ArrowRight", "ArrowLeft"])
    fireEvent.keyDown(document.activeElement === document.body ? box : document.activeElement!, { key });
  expect(document.activeElement?.ariaLabel).toBe("14:00 No Data");
  rerender(<HourlyHeatmap {...props} day={noon} footerText="Availability" />);
  expect(pressed()).toHaveLength(1);
  for (const day of [noon + 86_400, noon]) {
    rerender(<HourlyHeatmap {...props} day={day} />);
    expect(pressed()).toHaveLength(0);
  }
});
