import { render } from "@testing-library/react";
import { expect, test } from "vitest";
import { setUserZone } from "@/data/time";
import { textOf } from "../text-of";
import { TrendSummary } from "./TrendSummary";

test("a graph is summed up by its mean and its extremes with their times; none is told before it is there", () => {
  setUserZone("UTC");
  const at = Date.parse("2026-03-10T10:07Z");
  const trend = {
    average: "4.25",
    minimum: { value: "0.00", time: at },
    maximum: { value: "NA", time: 0 },
  };
  const { container, rerender } = render(<TrendSummary trend={trend} />);
  expect(textOf(container)).toBe("Average 4.25 Minimum 0.00 (On 10 Mar, 10:07) Maximum NA");
  rerender(<TrendSummary trend={{ ...trend, per: "hour" }} />);
  expect(textOf(container)).toBe(
    "Average per hour 4.25 Minimum per hour 0.00 (On 10 Mar, 10:07) Maximum per hour NA",
  );
  const none = { value: "NA", time: 0 };
  rerender(<TrendSummary trend={{ average: "NA", minimum: none, maximum: none, isLoading: true }} />);
  expect(textOf(container)).toBe("Average … Minimum … Maximum …");
});
