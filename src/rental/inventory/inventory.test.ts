import { expect, test } from "vitest";
import { addTime, startOf } from "@/data/time";
import { amountOf, isAdjustmentText, isValidAdjustment } from "./adjustment";
import { changeText, logDaysOf } from "./log-days";

test("the counter takes only what may become a number, with the marks between its digits", () => {
  const typed = ["", "-", "0", "-5", "2.", "2.7", "1 2", "12,34,", "05", "-0", "1e3", "a"];
  expect(typed.filter(isAdjustmentText)).toEqual(typed.slice(0, 8));
});

test("an adjustment loses its fraction, and leaves the stock at 0 or more", () => {
  const typed = ["2.7", "-2.7", "-3.9", "-4", "0", "-", ""];
  const valid = typed.filter((text) => isValidAdjustment(text, 3));
  expect(valid.map((text) => [text, amountOf(text)])).toEqual([
    ["2.7", 2],
    ["-2.7", -2],
    ["-3.9", -3],
  ]);
});

test.each([
  [7, 19, "+12"],
  [10, 7, "-03"],
  [7, 7, "-00"],
])("from %i to %i reads %s", (stock_before_adjust, stock_after_adjust, difference) =>
  expect(changeText({ time: 0, stock_before_adjust, stock_after_adjust }, "kgs")).toBe(
    `Item adjusted to ${difference} | Stock in hand after adjustment : ${stock_after_adjust} kgs`,
  ),
);

test("the log is grouped by day, the newest first", () => {
  const times = [-7, 0, -1, 0].map((days) => ({ time: addTime(startOf("day"), days, "day") + 60 }));
  const days = logDaysOf(times).map(({ header, changes }) => [/^(\w+) - /.exec(header)?.[1], changes.length]);
  expect(days).toEqual([
    ["Today", 2],
    ["Yesterday", 1],
    [undefined, 1],
  ]);
});
